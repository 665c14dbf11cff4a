import { map } from 'rxjs';
import { LineIntervalType } from '@/earn/dual/products/priceLine';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import type { DualProductRecord } from '@/earn/dual/terms';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import type { Inputs } from './fields';

// Settings for those who would rather say how much they dare than how many percent.

/** How many usual days the price has to move before the bot buys or sells. */
const reach = { prudent: 3, balanced: 2, aggressive: 1 } as const;
export type AIParamsRiskType = keyof typeof reach;
export const riskTypes = ['prudent', 'balanced', 'aggressive'] as const satisfies readonly AIParamsRiskType[];

/** The move that half of all days don't reach, as a fraction; nothing where too little is known. */
export const usualMove = (closes: readonly number[]): number | undefined => {
  const moves = closes.slice(1).map((close, i) => Math.abs(close / (closes[i] ?? close) - 1));
  return moves.length < 7 ? undefined : moves.toSorted((a, b) => a - b)[Math.floor(moves.length / 2)];
};

/** By how much a coin moves in a day, from its last month. */
export const dailyMove = ({
  base,
  quote,
}: Pick<DualProductRecord, 'base' | 'quote'>): Question<{ move?: number }> => ({
  key: ['earnDual', 'dailyMove', base, quote],
  ask: () => {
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

/** What a bot that buys and sells in turns is told, in steps of half a percent. */
export const proposalFor = (risk: AIParamsRiskType, move: number): Inputs => {
  const halves = Math.max(1, Math.round(move * 200 * reach[risk]));
  const distance = new SafeDecimal(halves).div(2).toFixed();
  return { buyDistance: distance, sellDistance: distance, longestPeriod: '7' };
};
