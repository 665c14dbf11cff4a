import type { EarnProduct } from '@/earn/terms';
import type { BonusCoupon } from './bonusCoupon';

/** Raises the rate of a product by a fifth: 10% becomes 12%. */
export const coupon = (changedFields: Partial<BonusCoupon> = {}): BonusCoupon => ({
  txid: 'c1',
  bonus_rate: '0.2',
  effective_days: 7,
  state: 'using',
  ...changedFields,
});

/** `rate` is in percent, as servers send it. The app's rates are fractions. */
export const part = (id: string, rate: string, changedFields: object = {}) => ({
  product_id: id,
  product_name: id,
  coin: 'USDT',
  lock_days: 0,
  twenty_four_hour_apr: rate,
  product_funding_rate: { expected_apr: rate },
  ...changedFields,
});
/** A portfolio whose own rate is 14%. */
export const portfolio = (...parts: ReturnType<typeof part>[]): EarnProduct =>
  part('all', '14', { composite_products: parts });
