import { start } from '@/earn/dual/products/productForTests';
import { day } from '@/network/clock/spans';
import type { DualOrderRecord } from './orderTerms';

/** 100 USDT, invested for ten days. The interest for the whole term is 1% (`currency_settle_ratio`). */
export const currencyOrder: DualOrderRecord = {
  client_dual_id: '7',
  base: 'BTC',
  currency: 'USDT',
  dual_type: 'DUAL_CURRENCY',
  product_id: '1',
  strike: '100',
  create_time: start,
  expire_time: start + 10 * day,
  base_profit: '0.001',
  base_settle_ratio: '0.01',
  currency_settle_ratio: '0.01',
  dual_filled: '1',
  currency_filled: '100',
  investment_state: 'FILLED',
  settlement_state: 'UNSETTLED',
};
/** 2 BTC, invested on the same terms. */
export const baseOrder: DualOrderRecord = {
  ...currencyOrder,
  dual_type: 'DUAL_BASE',
  dual_filled: '2',
  base_filled: '2',
};
