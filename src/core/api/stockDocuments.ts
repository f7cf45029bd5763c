import { api, withArguments } from '../server/http';
import { serverChainPath } from '../server/paths';

/** The id of one of the chain's own stock documents, of whatever kind, by its number. */
export const readIdByOrder = withArguments(
  api.get<{ no: string }, string>(`${serverChainPath}/chain_stock_orders/read_id_by_order_no/{no}.json`),
  (no: string) => ({ no }),
);
