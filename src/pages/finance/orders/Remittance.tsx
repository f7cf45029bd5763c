import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ActionButton } from '@/components/bars/BottomBar';
import { CopyButton } from '@/components/blocks/CopyButton';
import { LABEL_WIDTH, ReadRow } from '@/components/blocks/ReadRow';
import { moneyText } from '@/components/figures';
import { Portal } from '@/core/overlay';
import { t, type TextKey } from '@/core/texts';
import { Text } from '@/kit';
import { DialogBox } from '@/kit/base/DialogBox';
import { white_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
import type { PayOrder } from '../api';

/** A value that is needed elsewhere. */
export const CopyRow = ({ label, value = '', children }: { label: TextKey; value?: string; children?: ReactNode }) => (
  <View style={look.copied}>
    <Text size="xs" color="grey" style={{ width: LABEL_WIDTH, flexShrink: 0 }}>
      {t(label)}:
    </Text>
    <Text size="xs" color="dark" style={{ flexShrink: 1 }}>
      {value || '-'}
    </Text>
    {children ?? (value !== '' && <CopyButton value={value} />)}
  </View>
);
interface Props {
  payment: PayOrder;
  onGuide(): void;
  onClose(): void;
}
/** Where the money has to be sent, and what its remark has to say. */
export const Remittance = ({ payment, onGuide, onClose }: Props) => (
  <Portal back={onClose}>
    <DialogBox label={t('remittance_transfer')} boxStyle={look.box}>
      <Text role="heading" size="sm" color="dark" fontWeight="700" textAlign="center">
        {t('remittance_transfer')}
      </Text>
      <ScrollView style={{ flexShrink: 1 }}>
        <RemittanceRows payment={payment} onGuide={onGuide} />
        <Text size="xs" color="dark" fontWeight="700" style={{ marginTop: scaleSize(8) }}>
          {t('attention_actions')}:
        </Text>
        <Text size="xs" color="light_gray">
          {`${t('attention_actions_tips_01')}\n${t('attention_actions_tips_02')}`}
        </Text>
      </ScrollView>
      <View style={{ flexDirection: 'row', gap: scaleSize(10) }}>
        <ActionButton kind="quiet" flex={1} text={t('cancel')} onPress={onClose} />
        <ActionButton flex={1} text={t('transferred')} onPress={onClose} />
      </View>
    </DialogBox>
  </Portal>
);
export const RemittanceRows = ({ payment, onGuide }: Pick<Props, 'payment' | 'onGuide'>) => (
  <>
    <ReadRow row={['pay_money_01', moneyText(payment.money)]} />
    <CopyRow label="payee" value={payment.collect_card_name}>
      {payment.collect_card_name ? (
        <Text role="link" size="xs" color="primary" style={{ flexShrink: 0 }} onPress={onGuide}>
          {t('edit_document')}
        </Text>
      ) : (
        <View />
      )}
    </CopyRow>
    <ReadRow row={['payment_no', payment.pay_order_id]} />
    <CopyRow label="entry_identification" value={payment.in_acct_flag} />
    <Text size="xxs" color="error">
      {t('entry_identification_tips')}
    </Text>
    <ReadRow row={['bank_name', payment.collect_bank_name]} lines={3} />
    <ReadRow row={['bank_no', payment.collect_bank_no]} />
    <CopyRow label="account_name_02" value={payment.collect_card_name} />
    <CopyRow label="account_number" value={payment.collect_card_no} />
  </>
);
const look = StyleSheet.create({
  copied: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: scaleSize(5) },
  box: {
    width: scaleSize(330),
    maxHeight: '85%',
    padding: scaleSize(18),
    gap: scaleSize(10),
    borderRadius: scaleSize(12),
    backgroundColor: white_color,
  },
});
