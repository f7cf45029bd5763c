import { api } from '../server/http';
import { serverCorePath } from '../server/paths';

export const getOrderJumpType = api.get<{ id: string }, { order_list_type?: string }>(
  `${serverCorePath}/orders/{id}/jump_type.json`,
);
