import { type ApiResult, rowsIn, success } from '@/core/server/http';
import { GoodsPage } from '@/machines/documents/goods/GoodsPage';
import { type Documents, documentsOf } from '@/machines/documents/open/documentsOf';
import { screensOf } from '@/machines/documents/screensOf';
import type { GoodsCategory } from '@/machines/pickers/chainProducts';
import { getProductTypes, type LossLine, type LossOrder } from './api';
import { loss } from './loss';

const losses: Documents<LossOrder, LossLine> = documentsOf(loss);
export const { List, Form, Page, Search, Line } = screensOf(losses);
async function categories(): Promise<ApiResult<GoodsCategory[]>> {
  const response = await getProductTypes();
  if (response.isFail()) return response;
  const types = rowsIn(response).map(({ id, name, parent_id }, index) => ({
    item_type_id: id,
    item_type_name: name,
    parent_id,
    item_type_position: index,
  }));
  return success({ data: types });
}
export const Goods = ({ id }: { id?: string }) => (
  <GoodsPage
    of={losses}
    id={id}
    categories={categories}
    sources={{
      field: 'mode',
      options: [
        ['standard_products', 'NORMAL'],
        ['mall_products', 'SHOP'],
      ],
    }}
  />
);
