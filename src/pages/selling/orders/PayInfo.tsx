import { ScrollView, StyleSheet, View } from 'react-native';
import { TitledPage } from '@/components/page/TitledPage';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { serverName } from '@/core/texts/serverNames';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';
import type { SalesOrder } from './api';
import { Box } from './cards';
import { type PaidFigure, paidFigures, signerOf } from './paidInfo';

export const FigureRow = ({ label, value }: { label?: string; value: string }) => (
  <View style={styles.row}>
    <Text size="sm" color="gray_label" style={{ flexShrink: 1 }}>
      {label}
    </Text>
    <Text size="sm" color="dark" style={styles.value}>
      {value}
    </Text>
  </View>
);
interface Props {
  orderDetail: SalesOrder;
  figure: PaidFigure;
}
/** What one figure of an order is made of. */
export function OrderDetailPayInfo({ orderDetail, figure }: Props) {
  const { goBack } = useAppNavigation();
  const { title, parts } = paidFigures[figure];
  const signer = figure === 'paySum' ? signerOf(orderDetail) : undefined;
  return (
    <TitledPage title={t(title)} onBack={goBack}>
      <ScrollView style={{ flex: 1 }} contentContainerStyle={{ paddingVertical: scaleSize(10) }}>
        <Box>
          {parts(orderDetail).map(([label, money], index) => (
            <FigureRow key={`${index} ${label}`} label={serverName(label)} value={money} />
          ))}
        </Box>
        {signer !== undefined && (
          <Box>
            <FigureRow label={t('signed_by')} value={signer} />
          </Box>
        )}
      </ScrollView>
    </TitledPage>
  );
}
const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12, paddingVertical: scaleSize(5) },
  value: { flexShrink: 0, maxWidth: '70%', textAlign: 'right', fontVariant: ['tabular-nums'] },
});
