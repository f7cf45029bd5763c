import { api } from '../http';
import { serverCorePath } from '../paths';

export const getOrderJumpType = api.get<{ id: string }, { order_list_type?: string }>(
  `${serverCorePath}/orders/{id}/jump_type.json`,
);
