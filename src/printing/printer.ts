import type { PrinterAddress } from './printQueue';

/** What printing reads of a saved printer. */
export interface Printer extends PrinterAddress {
  id?: string;
  name?: string;
  width?: number | string;
  print_instruction?: string;
  brand?: string;
  is_flip?: boolean | 0 | 1;
}
