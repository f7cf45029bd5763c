import { soon } from '@/components/soon';
import type { Table } from '@/pages/tables';

export const Reserve = soon();
export const ReserveDetail = soon<{ id: string }>();
export const EditReserve = soon<{ id?: string; day?: string }>();
export const SearchReserve = soon();
export const ReserveTable = soon<{ day: string; onChoose: (table?: Table) => void }>();
