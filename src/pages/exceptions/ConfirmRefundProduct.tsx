import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { Card } from '@/components';
import { BottomBar } from '@/components/bars/BottomBar';
import { reasonOf, usePress } from '@/components/calls';
import { Money, moneyText } from '@/components/figures';
import { FieldNumber, FieldRow } from '@/components/forms/FieldRow';
import { TitledPage } from '@/components/layout/TitledPage';
import { useAppNavigation } from '@/core/navigation';
import { type Decimal, isPositive, isZero, num } from '@/core/numbers';
import { Toast } from '@/core/overlay';
import { processError } from '@/core/journal/report';
import { useAppInfo } from '@/core/store';
import { t } from '@/core/texts';
import { Switch, Text } from '@/kit';
import { scaleSize } from '@/kit/units';
import { type Amount, calculateForrefundOrrestock, MemoField, payBack } from '@/pages/orders';
import { bodyOf, chosenOf, leftOf, mostOf, type OrderInfo, type RefundOrder } from './refund';

interface Props {
  orderId: string;
  orderInfo: OrderInfo;
  orderDetail: RefundOrder;
}
/** What the server makes of one delivery fee. */
interface Sum {
  fee: Amount;
  /** The most that can go back, or why nobody knows. */
  most?: Decimal;
  why?: string;
}
const LABEL = scaleSize(120);

/** How much of the money goes back, and why. */
export function ConfirmRefundProduct({ orderId, orderInfo, orderDetail }: Props) {
  const { goBack } = useAppNavigation();
  const operator = useAppInfo(({ user }) => user.userDetails?.full_name ?? '');
  const allFee = orderInfo.deliver_fee_refund_money;
  const [typedFee, setTypedFee] = useState('');
  // An emptied field means all of it again; a typed 0 means none.
  const fee = typedFee === '' ? allFee : typedFee;
  const [tries, setTries] = useState(0);
  const [sum, setSum] = useState<Sum>();
  const [money, setMoney] = useState<Decimal>('');
  const [reason, setReason] = useState('');
  const [missing, setMissing] = useState(false);
  const [restocked, setRestocked] = useState(false);
  const [press, sending] = usePress<true>();

  const calculate = useEffectEvent(async (): Promise<Sum & { money?: Decimal }> => {
    try {
      const { detail_list } = orderInfo;
      const result = await calculateForrefundOrrestock({ id: orderId, detail_list, deliver_fee_refund_money: fee });
      if (result.isFail()) return { fee, why: reasonOf(result.fail()) };
      const { order_refund_money, order_can_refund_money } = result.success().data;
      const most = mostOf(orderDetail, order_can_refund_money);
      return { fee, most, money: num(order_refund_money).gt(num(most)) ? most : num(order_refund_money).toFixed() };
    } catch (error) {
      processError(error, t('refund_info'));
      return { fee, why: t('loading_fail') };
    }
  });
  useEffect(() => {
    let newest = true;
    void calculate().then(({ money: now, ...found }) => {
      if (!newest) return;
      setSum(found);
      if (now !== undefined) setMoney(now);
    });
    return () => void (newest = false);
  }, [fee, tries]);
  // What is shown and sent belongs to the fee in its field.
  const known = sum?.fee === fee && sum.most !== undefined ? sum.most : undefined;
  const why = sum?.fee === fee ? sum.why : undefined;

  const upTo = (most: Amount, set: (amount: string) => void) => (amount: string) => {
    if (num(amount).lte(num(most))) set(amount);
    else Toast.fail(t('most_is', { most: String(most) }), 1);
  };
  const send = async () => {
    if (!reason) return setMissing(true);
    const form = { chosen: orderInfo, fee, money, reason, restocked };
    const outcome = await payBack({
      order: orderDetail,
      wanted: {
        goods: chosenOf(orderDetail).map((line) => ({ at: line.order_detail_num, quantity: line.order_detail_qty })),
        fee,
        money,
      },
      left: (order, at) => {
        const line = order.detail_list?.find((one) => one.order_detail_num === at);
        return line && leftOf(line);
      },
      form,
      body: (uuid) => bodyOf(orderDetail, form, uuid, operator),
      said: 'save_success',
      diary: t('confirm_refund_info'),
      crash: '确认退款失败',
    });
    if (outcome === 'done') goBack();
    return undefined;
  };
  return (
    <TitledPage title={t('confirm_refund_info')} onBack={goBack}>
      <ScrollView
        style={{ flex: 1 }}
        contentContainerStyle={{ padding: scaleSize(10) }}
        keyboardShouldPersistTaps="handled"
      >
        <Card title={t('refund_info')} cardFlex={false}>
          {!isZero(orderDetail.deliver_fee?.can_refund_value) && (
            <FieldNumber
              label={t('give_back_freight')}
              labelWidth={LABEL}
              input={{ value: fee, precision: 2, maxLength: 20, onNumber: upTo(allFee, setTypedFee) }}
            />
          )}
          <FieldNumber
            label={t('refund_paid_amount')}
            labelWidth={LABEL}
            input={{
              value: known === undefined ? '' : money,
              placeholder: known === undefined ? t('calculating') : undefined,
              editable: known !== undefined,
              precision: 2,
              maxLength: 20,
              onNumber: upTo(known ?? 0, setMoney),
            }}
          />
          <FieldRow onPress={why ? () => setTries((now) => now + 1) : undefined}>
            {why ? (
              <Text role="alert" size="xs" color="error" textAlign="right">
                {`${why}  ${t('retry')}`}
              </Text>
            ) : (
              <Text size="xs" color="error">
                {`${t('can_be_refunded')} `}
                <Money color="error">{known === undefined ? '-' : moneyText(known)}</Money>
              </Text>
            )}
          </FieldRow>
          <FieldRow label={t('re_input')} labelWidth={LABEL} divider={false}>
            <Switch label={t('re_input')} value={restocked} onChange={setRestocked} />
          </FieldRow>
        </Card>
        <Card showHeader={false} cardFlex={false}>
          <View style={{ gap: scaleSize(10) }}>
            <MemoField
              label={t('refund_reason')}
              titled
              required
              value={reason}
              height={126}
              placeholder={t('enter_refund_reason')}
              error={missing ? t('refund_reason_missing') : undefined}
              onChange={(text) => {
                setReason(text);
                setMissing(false);
              }}
            />
            <Text size="xxs" color="light_gray">
              {t('only_staff_see_reason')}
            </Text>
          </View>
        </Card>
      </ScrollView>
      <BottomBar
        buttons={[
          {
            text: t('confirm_refund'),
            flex: 1,
            busy: sending,
            disabled: known === undefined || !isPositive(money),
            onPress: () => void press(true, send),
          },
        ]}
      />
    </TitledPage>
  );
}
