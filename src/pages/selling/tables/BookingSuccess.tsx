import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { ResultIcon } from '@/components/feedback/ResultIcon';
import { TitledPage } from '@/components/page/TitledPage';
import { useAppNavigation, useBackHandler } from '@/core/navigation';
import { store } from '@/core/store';
import { recoverOverBooking, refreshBillDetailOverBooking } from '@/core/store/carts';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import type { RestaurantTable, TableOrder } from './api';
import type { Sitting } from './tableOrReservation';

interface Props extends Pick<Sitting, 'table' | 'order'> {
  title: string;
  content: string;
}
/** The kitchen has the dishes. */
export function BookingSuccess({ title, content, order, table }: Props) {
  const { navigate } = useAppNavigation();
  const handleBackToTable = () => navigate('overBookingMain');
  useBackHandler(handleBackToTable);
  const selectOrder = () => {
    store.dispatch(recoverOverBooking({ id: order.id }));
    store.dispatch(refreshBillDetailOverBooking());
  };
  const handleContinueAdd = () => {
    selectOrder();
    navigate('overBooking/shoppingCart', { order, table });
  };
  const handleToBillDetail = () => {
    selectOrder();
    navigate('overBookingMain'); // from the bill, back leads there: "sent" once more would look like a second order
    navigate('overBooking/BillDetail', { order: order as TableOrder, table: table as RestaurantTable });
  };
  return (
    <TitledPage title={t('order_success')} onBack={handleBackToTable}>
      <View role="status" style={styles.page}>
        <ResultIcon />
        <Text size="h4" color="dark" fontWeight="700" style={{ marginTop: scaleSize(10) }}>
          {title}
        </Text>
        <Text size="sm" color="grey" textAlign="center">
          {content}
        </Text>
        <View style={styles.ways}>
          <Button text={t('continue_add_dishes')} onPress={handleContinueAdd} />
          <Button kind="second" text={t('账单详情')} onPress={handleToBillDetail} />
          <Button kind="second" text={t('return_to_table_list')} onPress={handleBackToTable} />
        </View>
      </View>
    </TitledPage>
  );
}
const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    gap: scaleSize(10),
    paddingTop: scaleSize(70),
    paddingHorizontal: scaleSize(30),
    backgroundColor: white_color,
  },
  ways: { alignSelf: 'stretch', marginTop: scaleSize(30), gap: scaleSize(12) },
});
