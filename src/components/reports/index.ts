export type { ColumnDef, ReportRow } from './columns';
export { ToviTable } from './ToviTable';
export { useSortedRows } from './useSortedRows';
