import { t } from '@/core/texts';
import type { Table, TableOrder } from './api';

/** Where dishes go: to an order at a table, or to a reservation, which stands in the table's place. */
export interface Sitting {
  table: Pick<Table, 'id' | 'title'> & Partial<Table> & { reserve_id?: string };
  order: Partial<TableOrder>;
  from?: '' | 'reserve';
}
/** A reservation may have no table yet. */
export const titleOf = ({ table: { title } }: Sitting): string => title || t('preorder_dishes');
