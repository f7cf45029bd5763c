// Rows in an order that the user makes. The code behind it is large, and comes with the first page that sorts.
import { Loaded } from '@/components/page/Loaded';
import { success } from '@/core/server/http';
import type { SortableRowsProps, SortableListProps } from './sortable';

type Sorting = typeof import('./sortable');
let sorting: Sorting | undefined;
export const loadSorting = async (): Promise<Sorting> => (sorting ??= await import('./sortable'));
const load = async () => success({ data: await loadSorting() });

/** Rows to drag by their handles, or to move by their buttons. */
export const SortableList = <T,>(props: SortableListProps<T>) => (
  <Loaded id="sorting" initialData={sorting} load={load}>
    {(components) => <components.SortableList {...props} />}
  </Loaded>
);
/** Only the rows, for use within a row of another sorted list. */
export const SortableRows = <T,>(props: SortableRowsProps<T>) => (
  <Loaded id="sorting" initialData={sorting} load={load}>
    {(components) => <components.SortableRows {...props} />}
  </Loaded>
);
