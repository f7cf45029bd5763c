// A document of the bridge while it is written. On the wire each kind has names of its own: see the api files.
import type { Doc, Line } from '@/machines/documents/kind';
import type { Picture } from '@/machines/forms/kind';
import type { Decimal } from '@/core/numbers';
import type { VeskoLine } from './lineApi';

export interface BridgeLine extends Line {
  /** As the server told it: what nobody changes goes back as it came. */
  held?: VeskoLine;
  lot?: string;
  /** What customers pay for it. */
  regular_price?: Decimal;
  pictures?: Picture[];
}
export interface BridgeOrder extends Doc {
  /** Who receives the goods, and who sends them. */
  in_branch_num: string;
  in_branch_name: string;
  out_branch_num: string;
  out_branch_name: string;
  storehouse_num: string;
  storehouse_name: string;
  /** The unit in which new lines begin: any other value is the base unit. */
  use_unit_type: string;
  details: BridgeLine[];
}
export const TRANSFER_UNIT = 'item_transfer_unit';
/** A new one, before anybody has said whom it is about. */
export const emptyOrder = (): BridgeOrder => ({
  in_branch_num: '',
  in_branch_name: '',
  out_branch_num: '',
  out_branch_name: '',
  storehouse_num: '',
  storehouse_name: '',
  use_unit_type: TRANSFER_UNIT,
  memo: '',
  details: [],
});
