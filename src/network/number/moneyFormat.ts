import { isDollar } from '@/network/edition/dollarCoins';
import type { NumOptions } from './formatNumber';
import { getPnlPrecision } from './pnlPrecision';
import { type Numeric, SafeDecimal } from './SafeDecimal';

/** How `num` writes money that moves while one looks: it keeps its zeros, so that it doesn't jump. */
export const steadyFormat = (amount: Numeric | null | undefined, decimals = 2): NumOptions => {
  const sum = new SafeDecimal(amount ?? Number.NaN);
  const own = sum.isFinite() ? sum.decimalPlaces() : 0;
  return { precision: Math.max(decimals, Math.min(own, getPnlPrecision(sum, decimals))), pad: true };
};

/**
 * How `num` writes what somebody has of a coin, on whichever page: dollars to the cent, other coins with eight decimals, and of
 * less than one the digits that tell it from nothing. Never more than there is.
 */
export const balanceFormat = (amount: Numeric | null | undefined, coin: string): NumOptions =>
  isDollar(coin)
    ? steadyFormat(amount)
    : { precision: Math.max(8, getPnlPrecision(amount ?? Number.NaN, 8)) };

/** How `num` writes what was gained or lost. */
export const gainFormat = (gain: Numeric | null | undefined, decimals?: number): NumOptions => ({
  ...steadyFormat(gain, decimals),
  rounding: 'floor',
  sign: 'always',
});
