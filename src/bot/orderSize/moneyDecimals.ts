import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

// Decimals to which amounts of money are rounded. In records of pairs, `precision` is the number of decimals of prices, and
// `precisionCost` that of values in the quote coin.

/** Amounts in dollars always have two decimals. */
const COIN_PRECISION_MAP: Partial<Record<string, number>> = { USDT: 2 };
/** Decimals for amounts of a coin. `fallback` applies to all coins except dollars. */
export const getPrecisionCost = (coin: string, fallback = 0): number => COIN_PRECISION_MAP[coin] ?? fallback;

/** Decimals for an investment in a pair, in its quote coin. */
export const investmentDecimals = ({
  quote,
  precision,
  precisionCost = precision,
}: Pick<ExchangeSymbol, 'quote' | 'precision' | 'precisionCost'>): number =>
  getPrecisionCost(quote, precisionCost);

/**
 * Decimals for the value of a single order in the quote coin: those of values or of prices, whichever are more. A coin at
 * 0.000012 USDT has six, although values in USDT usually have two.
 */
export const orderCostDecimals = ({
  precision,
  precisionCost = 0,
}: Pick<ExchangeSymbol, 'precision' | 'precisionCost'>): number => Math.max(precision, precisionCost);
