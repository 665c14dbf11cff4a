import { isDollar } from '@/network/edition/dollarCoins';
import type { NumOptions } from './formatNumber';
import { getPnlPrecision } from './pnlPrecision';
import { type Numeric, SafeDecimal } from './SafeDecimal';

// Formats for `num` by the meaning of a number: `num(fee, { ...costFormat(fee, coin), coin })`. `num` rounds down by default.
// For prices, see `priceFormat`.

/**
 * For amounts that change while they are visible: trailing zeros keep their width constant. Amounts below 1 can have more than
 * `decimals`.
 */
export const fixedWidthFormat = (amount: Numeric | null | undefined, decimals = 2): NumOptions => {
  const sum = new SafeDecimal(amount ?? Number.NaN);
  const actualDecimals = sum.isFinite() ? sum.decimalPlaces() : 0;
  return {
    precision: Math.max(decimals, Math.min(actualDecimals, getPnlPrecision(sum, decimals))),
    pad: true,
  };
};

/**
 * For balances and payouts. Rounded down: dollars to cents, other coins to eight decimals. Small amounts keep enough decimals not
 * to read 0.
 */
export const balanceFormat = (amount: Numeric | null | undefined, coin: string): NumOptions =>
  isDollar(coin) ? fixedWidthFormat(amount) : { precision: fixedWidthFormat(amount, 8).precision };

/** For fees and other costs. Rounded up. */
export const costFormat = (cost: Numeric | null | undefined, coin: string): NumOptions => ({
  ...balanceFormat(cost, coin),
  rounding: 'up',
});

/** Rounds down, so that gains never look higher, and losses never look lower than they are. */
export const gainRounding = { sign: 'always', rounding: 'floor' } as const;

/** For profits and losses. */
export const gainFormat = (gain: Numeric | null | undefined, decimals?: number): NumOptions => ({
  ...fixedWidthFormat(gain, decimals),
  ...gainRounding,
});

/** For interest and fee rates: 0.125 is "12.50%". */
export const rateFormat = { style: 'percent', precision: 2, pad: true } as const;

/** For profit relative to the investment: -0.025 is "-2.50%". */
export const returnFormat = { ...rateFormat, ...gainRounding } as const;

/** For shares of a total, rounded to the nearest value: 0.125 is "12.50%". */
export const shareFormat = { ...rateFormat, rounding: 'half_up' } as const;
