import { isDollar } from '@/network/edition/dollarCoins';
import type { NumOptions } from './formatNumber';
import { getPnlPrecision } from './pnlPrecision';
import { type Numeric, SafeDecimal } from './SafeDecimal';

// How `num` writes a figure, by what it is: `num(fee, { ...costFormat(fee, coin), coin })`. A price has the decimals of its pair:
// see `priceFormat`.

/** Money that moves while one looks: it keeps its zeros, so that it doesn't jump. */
export const steadyFormat = (amount: Numeric | null | undefined, decimals = 2): NumOptions => {
  const sum = new SafeDecimal(amount ?? Number.NaN);
  const own = sum.isFinite() ? sum.decimalPlaces() : 0;
  return { precision: Math.max(decimals, Math.min(own, getPnlPrecision(sum, decimals))), pad: true };
};

/**
 * What somebody has of a coin, or gets, on whichever page: dollars to the cent, other coins with eight decimals, and of less than
 * one the digits that tell it from nothing. Never more than there is.
 */
export const balanceFormat = (amount: Numeric | null | undefined, coin: string): NumOptions =>
  isDollar(coin)
    ? steadyFormat(amount)
    : { precision: Math.max(8, getPnlPrecision(amount ?? Number.NaN, 8)) };

/** What something costs, such as a fee: never less than is paid. */
export const costFormat = (cost: Numeric | null | undefined, coin: string): NumOptions => ({
  ...balanceFormat(cost, coin),
  rounding: 'up',
});

/** What was gained never reads higher than it is, and no loss smaller. */
export const asGain = { sign: 'always', rounding: 'floor' } as const;

/** What was gained or lost. */
export const gainFormat = (gain: Numeric | null | undefined, decimals?: number): NumOptions => ({
  ...steadyFormat(gain, decimals),
  ...asGain,
});

/** What money earns or costs in some time: "12.50%". */
export const rateFormat = { style: 'percent', precision: 2, pad: true } as const;

/** What a gain or a loss is of the money put up: "-2.50%". */
export const returnFormat = { ...rateFormat, ...asGain } as const;

/** A part of a whole, beside the other parts: "12.50%". */
export const shareFormat = { ...rateFormat, rounding: 'half_up' } as const;
