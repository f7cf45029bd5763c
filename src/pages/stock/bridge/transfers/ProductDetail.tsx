import { ScrollView, View } from 'react-native';
import { figureText } from '@/components/figures';
import { TitledPage } from '@/components/page/TitledPage';
import { useAppNavigation } from '@/core/navigation';
import { times } from '@/core/numbers';
import { t, type TextKey } from '@/core/texts';
import { Text } from '@/kit';
import { Card, GoodsView, Money, SubmitFooter, WhiteSpace } from '@/vesko';
import type { BridgeLine } from '../bridgeDocument';
import { labelledText } from '../labelledText';

/** A line that can't be changed any more. */
export function ProductDetail({ line }: { line: BridgeLine }) {
  const { goBack } = useAppNavigation();
  const { use_unit, base_unit, gift_use_unit = '' } = line;
  const rows: readonly (readonly [TextKey, unit: string, value: string | undefined])[] = [
    ['quantity_in', use_unit, line.use_unit_qty],
    ['price_in_yuan', '', line.use_unit_price],
    ['basic_num', base_unit, line.base_unit_qty],
    ['base_price_in_yuan', '', line.base_unit_price],
    ['gift_quantity', gift_use_unit, line.gift_use_unit_qty],
  ];
  return (
    <TitledPage title={t('goods_details')} onBack={goBack}>
      <ScrollView>
        <GoodsView
          itemName={line.product_title}
          itemSpec={line.product_variant_title}
          extra={[labelledText('barcode', line.product_variant_barcode)]}
          showImage={false}
          bordered={false}
        />
        <WhiteSpace size="xs" />
        <Card header={t('line_details')}>
          <View style={{ gap: 12 }}>
            {rows.map(([label, unit, value]) => (
              <View key={label} style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
                <Text size="sm" color="grey">
                  {t(label)}
                  {unit && `(${unit})`}
                </Text>
                <Text size="sm" color="dark">
                  {figureText(value || '0')}
                </Text>
              </View>
            ))}
          </View>
        </Card>
      </ScrollView>
      <SubmitFooter
        disabled
        right={t('confirm')}
        left={<Text size="sm">{t('line_subtotal')}</Text>}
        center={<Money price={figureText(times(line.detail_money, 1, 2))} />}
      />
    </TitledPage>
  );
}
