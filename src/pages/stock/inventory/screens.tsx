import { useState } from 'react';
import { ScrollView } from 'react-native';
import { TitledPage } from '@/components';
import { Card } from '@/components/cards/Card';
import { figureText } from '@/components/figures';
import { DetailRow } from '@/components/rows/DetailRow';
import type { Choice } from '@/components/types';
import { useAppNavigation } from '@/core/navigation';
import { mapData } from '@/core/server/http';
import { t } from '@/core/texts';
import { scaleSize } from '@/kit/units';
import { pickOneOrNone, pickSeveral } from '@/machines/pickers/choicePage';
import { ReportPage } from '@/machines/reports';
import {
  getListInoutCatagoryType,
  getStockSearchTemplate,
  type ItemStock,
  type GoodsMovement,
  type ProductStock,
} from './api';
import { stockChanges } from './changes';
import { stockMovements } from './movements';
import { itemStock, productStock, StockDetail, StockPage } from './StockList';
import { type OneItem, stockOfItem, stockQuery } from './stockQuery';

interface ListParams {
  listFilter?: string;
}
export const ChainInventory = ({ listFilter }: ListParams) => <StockPage kind={productStock} listFilter={listFilter} />;
export const InventoryDetail = ({ inventory }: { inventory: ProductStock }) => (
  <StockDetail kind={productStock} inventory={inventory} />
);
export const GoodsInventory = ({ listFilter }: ListParams) => <StockPage kind={itemStock} listFilter={listFilter} />;
export const GoodsInventoryDetail = ({ inventory }: { inventory: ItemStock }) => (
  <StockDetail kind={itemStock} inventory={inventory} />
);

export const StockQueryAnalysis = () => <ReportPage report={stockQuery} />;
export function StockQueryAnalysisDetail(item: OneItem) {
  const [report] = useState(() => stockOfItem(item));
  return <ReportPage report={report} />;
}
/** A second tap takes the choice back. */
export const ChooseStockSearchTemplate = pickOneOrNone<Choice, Choice>({
  title: 'saved_search',
  load: getStockSearchTemplate,
  text: ({ name }) => name,
  toChoice: ({ id, name }) => ({ id, name }),
  id: ({ id }) => id,
});

export const StockInOutAnalysis = () => <ReportPage report={stockMovements} />;

export function StockInOutAnalysisDetail({ item }: { item: GoodsMovement }) {
  const { goBack } = useAppNavigation();
  const amount = (value: string) => `${figureText(value)} ${item.use_unit}`;
  return (
    <TitledPage title={t('inventory_in_out_detail')} onBack={goBack}>
      <ScrollView contentContainerStyle={{ padding: scaleSize(10) }}>
        <Card title={item.product_title} cardFlex={false}>
          <DetailRow label="in_out_types" value={t(item.in_out_type)} />
          {item.order_no !== undefined && <DetailRow label="order_no" value={item.order_no} />}
          <DetailRow label="warehouse" value={item.storehouse_name} />
          <DetailRow label="operated_on" value={item.order_operate_date} />
          <DetailRow label="quantity" value={amount(item.use_unit_qty)} />
          <DetailRow label="stock_after" value={amount(item.after_available_inventory_qty)} />
        </Card>
      </ScrollView>
    </TitledPage>
  );
}

const Kinds = pickSeveral<string, string>({
  title: 'choose_in_out_types',
  async load() {
    return mapData(await getListInoutCatagoryType({}), (kinds) => [...new Set(Object.values(kinds).flat())]);
  },
  text: (name) => t(name),
  toChoice: (name) => name,
  id: (name) => name,
});
interface KindsProps {
  selectedOperateItem?: readonly string[];
  onComplete: (names: string[]) => void;
}
export const ChooseStockOperateItemList = ({ selectedOperateItem = [], onComplete }: KindsProps) => (
  <Kinds selected={[...selectedOperateItem]} onComplete={onComplete} />
);
export const StockChangeAnalysis = () => <ReportPage report={stockChanges} />;
