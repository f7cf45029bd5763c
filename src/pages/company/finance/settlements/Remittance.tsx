import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { moneyText } from '@/components/figures';
import { CopyRow, DetailRow } from '@/components/rows/DetailRow';
import { Portal } from '@/core/overlay';
import { t } from '@/core/texts';
import { DialogBox, Text } from '@/kit';
import { white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import type { PayOrder } from './api';

interface Props {
  payment: PayOrder;
  onGuide(): void;
  onClose(): void;
}
/** Where the money has to be sent, and what its remark has to say. */
export const Remittance = ({ payment, onGuide, onClose }: Props) => (
  <Portal onBack={onClose}>
    <DialogBox label={t('remittance_transfer')} boxStyle={styles.box}>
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
        <Button kind="quiet" flex={1} text={t('cancel')} onPress={onClose} />
        <Button flex={1} text={t('transferred')} onPress={onClose} />
      </View>
    </DialogBox>
  </Portal>
);
export const RemittanceRows = ({ payment, onGuide }: Pick<Props, 'payment' | 'onGuide'>) => (
  <>
    <DetailRow label="pay_money_01" value={moneyText(payment.money)} />
    <DetailRow label="payee">
      <Text size="xs" color="dark" style={{ flexShrink: 1 }}>
        {payment.collect_card_name || '-'}
      </Text>
      {Boolean(payment.collect_card_name) && (
        <Text role="link" size="xs" color="primary" style={{ flexShrink: 0 }} onPress={onGuide}>
          {t('edit_document')}
        </Text>
      )}
    </DetailRow>
    <DetailRow label="payment_no" value={payment.pay_order_id} />
    <CopyRow label="entry_identification" value={payment.in_acct_flag} />
    <Text size="xxs" color="error">
      {t('entry_identification_tips')}
    </Text>
    <DetailRow label="bank_name" value={payment.collect_bank_name} lines={3} />
    <DetailRow label="bank_no" value={payment.collect_bank_no} />
    <CopyRow label="account_name_02" value={payment.collect_card_name} />
    <CopyRow label="account_number" value={payment.collect_card_no} />
  </>
);
const styles = StyleSheet.create({
  box: {
    width: scaleSize(330),
    maxHeight: '85%',
    padding: scaleSize(18),
    gap: scaleSize(10),
    borderRadius: scaleSize(12),
    backgroundColor: white_color,
  },
});
