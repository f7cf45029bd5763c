import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActionButton } from '@/components/bars/BottomBar';
import { usePress } from '@/components/calls';
import { DialogField } from '@/components/enterName';
import { Portal } from '@/core/overlay';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { DialogBox } from '@/kit/base/DialogBox';
import { KeyboardSpace } from '@/kit/base/KeyboardSpace';
import { white_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
import type { PayOrder } from '../api';
import { type Card, payByCard } from './steps';

interface Props {
  payment: PayOrder;
  onClose(): void;
  onDone(now: PayOrder): void;
  /** Somebody else has moved the payment on: what is shown of it is old. */
  onChanged(): void;
}
/** From whose card the money comes. It stays open until the service has taken it. */
export function PayerCard({ payment, onClose, onDone, onChanged }: Props) {
  const [card, setCard] = useState<Card>({ pay_card_name: '', pay_card_no: '' });
  const [fault, setFault] = useState<string>();
  const [press, working] = usePress<true>();
  const enter = (part: Partial<Card>) => setCard((now) => ({ ...now, ...part }));
  const close = () => {
    if (!working) onClose();
  };
  const send = () => {
    const { pay_card_name, pay_card_no } = card;
    const sent = { pay_card_name: pay_card_name.trim(), pay_card_no: pay_card_no.replaceAll(/\s/g, '') };
    const missing = !sent.pay_card_no ? 'payer_card_name' : !sent.pay_card_name ? 'payer_name' : undefined;
    setFault(missing && `${t(missing)}${t('required')}`);
    if (!missing) void press(true, () => payByCard(payment, sent, { done: onDone, changed: onChanged }));
  };
  return (
    <Portal back={close}>
      <KeyboardSpace style={{ flex: 1 }}>
        <DialogBox label={t('pay_order')} onMask={close} boxStyle={look.box}>
          <Text role="heading" size="sm" color="dark" fontWeight="700" textAlign="center">
            {t('pay_order')}
          </Text>
          <DialogField
            title={t('payer_name')}
            placeholder={t('payer_name')}
            max={60}
            onText={(pay_card_name) => enter({ pay_card_name })}
          />
          <DialogField
            title={t('payer_card_name')}
            placeholder={t('payer_card_name')}
            max={40}
            keys="number-pad"
            focus={false}
            errors={fault}
            onText={(pay_card_no) => enter({ pay_card_no })}
          />
          <View style={look.buttons}>
            <ActionButton kind="quiet" flex={1} text={t('cancel')} disabled={working} onPress={close} />
            <ActionButton flex={1} text={t('confirm')} busy={working} onPress={send} />
          </View>
        </DialogBox>
      </KeyboardSpace>
    </Portal>
  );
}
const look = StyleSheet.create({
  box: { width: scaleSize(310), padding: scaleSize(20), borderRadius: scaleSize(12), backgroundColor: white_color },
  buttons: { flexDirection: 'row', gap: scaleSize(10), marginTop: scaleSize(20) },
});
