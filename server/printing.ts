import { getPosParams, readBillConfig, readLabelConfig } from '../src/printing/api';
import { on } from './core/answer';

on(readLabelConfig, () => ({ width: 40, height: 30 }));
on(readBillConfig, () => []);
on(getPosParams, () => ({
  show_client_list: true,
  temporary_product_enable: true,
  take_no_enable: true,
  order_fulfillment_process_contains_ready: true,
  order_fulfillment_pos_default_status: 'SHIPPED',
}));
