import { type ReactNode, useCallback, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { Card } from '@/components';
import { ActionButton, BottomBar } from '@/components/bars/BottomBar';
import { ReadRow } from '@/components/blocks/ReadRow';
import { usePress } from '@/components/calls';
import { TitledPage } from '@/components/layout/TitledPage';
import { Loaded } from '@/components/Loaded';
import { useAppNavigation, useReturn } from '@/core/navigation';
import { useUser } from '@/core/rights/user';
import { t } from '@/core/texts';
import { serverName } from '@/core/texts/serverNames';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';
import type { TopUpBankCard } from '../api';
import { applyForLargeTransfers, readTopUp, type TopUp, unbind } from './cardSteps';
import { notForRegions } from './scope';
import { applied, cardTypeName, largeTransfers, maskedCard } from './topUpCard';

interface Props {
  id: string;
}
/** The card from which an account is topped up, and the service that lets it take large amounts. */
export const TopUpBankCardInfo = notForRegions(({ id }: Props) => {
  const { goBack } = useAppNavigation();
  const [round, setRound] = useState(0);
  const again = useCallback(() => setRound((now) => now + 1), []);
  useReturn(again); // a card may have been bound meanwhile
  const frame = (content: ReactNode) => (
    <TitledPage title={t('top_up_card_info')} onBack={goBack}>
      {content}
    </TitledPage>
  );
  return (
    <Loaded id={`${id} ${round}`} load={() => readTopUp(id)} frame={frame}>
      {(found) => frame(<Shown of={found} again={again} />)}
    </Loaded>
  );
});

function Shown({ of, again }: { of: TopUp; again: () => void }) {
  const { account, userId } = of;
  const go = useAppNavigation();
  const { rights } = useUser();
  const [channel, setChannel] = useState(of.atChannel);
  const [press, working] = usePress<'apply' | 'unbind'>();
  const disabled = !rights.financialEntityEditEnable;
  const card = account.top_up_card;
  const { label, apply } = channel ? largeTransfers(channel.found) : {};
  return (
    <>
      <ScrollView contentContainerStyle={{ padding: scaleSize(10) }}>
        <Card
          title={t('large_transfers')}
          cardFlex={false}
          extra={
            apply && (
              <ActionButton
                kind="second"
                text={t('apply_large_transfers')}
                disabled={disabled || !userId}
                busy={working === 'apply'}
                onPress={() =>
                  void press('apply', async () => {
                    const done = () => setChannel({ found: applied(channel?.found) });
                    if ((await applyForLargeTransfers(account, userId, done)) === 'refused') again();
                  })
                }
              />
            )
          }
        >
          <Text size="xs" color={label ? 'dark' : 'light_gray'}>
            {t(label ?? 'large_transfers_note')}
          </Text>
        </Card>
        <Card title={t('top_up_card')} cardFlex={false}>
          {card ? (
            <Rows card={card} />
          ) : (
            <Text size="xs" color="light_gray">
              {t('no_top_up_card')}
            </Text>
          )}
        </Card>
      </ScrollView>
      <BottomBar
        buttons={[
          card
            ? {
                text: t('unbind_card'),
                kind: 'quiet',
                flex: 1,
                disabled,
                busy: working === 'unbind',
                // Refused, a colleague may have been here first.
                onPress: () => void press('unbind', async () => (await unbind(account, card)) && again()),
              }
            : {
                text: t('bind_card'),
                flex: 1,
                disabled,
                onPress: () => go.navigate('bindBankCard', { id: account.id }),
              },
        ]}
      />
    </>
  );
}
const Rows = ({ card }: { card: TopUpBankCard }) => (
  <View>
    <ReadRow row={['card_bank_name', serverName(card.bank_name)]} />
    <ReadRow row={['card_owner', card.card_name]} />
    <ReadRow row={['bank_card_no', maskedCard(card.card_no)]} />
    <ReadRow row={['card_type', cardTypeName(card.card_type)]} />
    <ReadRow row={['binding_state', t(card.status === 'N' ? 'card_bound' : 'large_pending')]} />
  </View>
);
