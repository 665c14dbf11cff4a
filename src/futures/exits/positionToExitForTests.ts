/*
 * Builds fixture positions and exits for tests; `more` is spread last in a position, so a test can
 * override any field, including both price conversions.
 */
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Exit } from './exit';
import type { PositionToExit } from './PositionToExit';
import { priceAtReturn, returnAtPrice } from './returnAtPrice';

/** Position of half a coin, opened at 100 with a leverage of 10. */
export const positionOf = (
  isLong: boolean,
  more: Partial<PositionToExit> = {},
  fee = '0',
): PositionToExit => ({
  symbol: pairForTests('BTC.PERP/USDT', { amount: 3, precision: 1 }),
  coin: 'USDT',
  margin: 5,
  isLong,
  openQuantity: 0.5,
  prices: { LASTPRICE: 100, MARKPRICE: 104 },
  // The margin of 5 is 0.5 × 100 ÷ 10. Both conversions hold the opening price and leverage
  // themselves, so overriding `margin` or `openQuantity` doesn't change their results.
  returnAt: (price) => returnAtPrice({ isLong, price: 100, leverage: 10, fee }, price),
  priceAt: (rate) => priceAtReturn({ isLong, price: 100, leverage: 10, fee }, rate),
  ...more,
});
export const [long, short] = [positionOf(true), positionOf(false)];
export const tp = (value: string, more: Partial<Exit> = {}): Exit => ({
  mode: 'tp',
  by: 'price',
  value,
  ...more,
});
/**
 * `mode` comes after the spread, so `more` can't turn this into a take-profit.
 */
export const sl = (value: string, more: Partial<Exit> = {}): Exit => ({ ...tp(value, more), mode: 'sl' });

/** Position with an unknown leverage. */
export const withoutLeverage = {
  margin: Number.NaN,
  returnAt: () => new SafeDecimal(Number.NaN),
  priceAt: () => new SafeDecimal(Number.NaN),
};
