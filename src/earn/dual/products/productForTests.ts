import type { DualProductRecord } from '@/earn/dual/terms';
import { day } from '@/network/clock/spans';

export const start = Date.UTC(2026, 0, 1);

/**
 * Invests BTC. Yields 1% in ten days: `base_profit` × `profit_cos_ratio`. If the price reaches the strike, `currency` is paid out
 * instead. The strike is in `quote`, an index currency.
 */
export const product: DualProductRecord = {
  product_id: '1',
  base: 'BTC',
  quote: 'USDXO',
  currency: 'USDT',
  dual_type: 'DUAL_BASE',
  strike: '20000',
  expire_time: start + 10 * day,
  base_profit: '0.01',
  profit_cos_ratio: '1',
  currency_precision: 2,
};
