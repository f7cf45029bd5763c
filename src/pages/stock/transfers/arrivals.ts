import type { Options } from '@/components/types';
import { t } from '@/core/texts';
import type { Labelled } from '@/machines/documents/description';
import type { TransferOut } from './api';

/** How much of a transfer out has arrived. */
export const ARRIVALS: Options = [
  ['not_transferred_in', 'NOT_TRANSFER_IN'],
  ['partial_transfer_in', 'PART_TRANSFER_IN'],
  ['all_transfer_in', 'ALL_TRANSFER_IN'],
];
export function arrivalState({
  transfer_in_state = 'NOT_TRANSFER_IN',
}: Pick<TransferOut, 'transfer_in_state'>): Labelled {
  const state = ARRIVALS.find(([, code]) => code === transfer_in_state);
  return ['transfer_in_state', state && t(state[0])];
}
