import { map } from 'rxjs';
import { LineIntervalType } from '@/earn/dual/products/priceLine';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import type { DualProductRecord } from '@/earn/dual/terms';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import type { Inputs } from './fields';

// Risk levels, for users who don't want to enter percentages.

/** Distance at which a bot buys or sells, as a multiple of the usual daily move. */
const moveFactors = { prudent: 3, balanced: 2, aggressive: 1 } as const;
export type AIParamsRiskType = keyof typeof moveFactors;
export const riskTypes = ['prudent', 'balanced', 'aggressive'] as const satisfies readonly AIParamsRiskType[];

/** Median daily move, as a fraction. Undefined with less than a week of data. */
export const usualMove = (closes: readonly number[]): number | undefined => {
  const moves = closes.slice(1).map((close, i) => Math.abs(close / (closes[i] ?? close) - 1));
  return moves.length < 7 ? undefined : moves.toSorted((a, b) => a - b)[Math.floor(moves.length / 2)];
};

/** Usual daily move of a coin in the last 30 days. */
export const dailyMove = ({
  base,
  quote,
}: Pick<DualProductRecord, 'base' | 'quote'>): ServerQuery<{ move?: number }> => ({
  key: ['earnDual', 'dailyMove', base, quote],
  queryFn: () => {
    const end = now();
    return requestCandles({
      market: getDefaultExchange(),
      base,
      quote: getAppropriateQuote(quote),
      interval: LineIntervalType._1d,
      start: end - 30 * day,
      end,
    }).pipe(map((candles) => ({ move: usualMove(candles.map(({ close }) => close)) })));
  },
});

/**
 * Parameters of a cycle bot for a risk level. `move`: usual daily move as a fraction. The distances are in percent, in steps of
 * 0.5, and the longest period is in days.
 */
export const proposalFor = (risk: AIParamsRiskType, move: number): Inputs => {
  const halfPercents = Math.max(1, Math.round(move * 200 * moveFactors[risk]));
  const distance = new SafeDecimal(halfPercents).div(2).toFixed();
  return { buyDistance: distance, sellDistance: distance, longestPeriod: '7' };
};
