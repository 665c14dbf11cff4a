import type { BalanceChart } from '@/bot/detail/balanceChart';
import { profitCurve } from '@/bot/detail/profitCurve';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toNumberOrNaN } from '@/network/answer/fields';
import { second } from '@/network/clock/spans';

export interface ReturnPoint {
  /** Milliseconds. */
  time: number;
  /** Return so far, as a fraction: 0.05 is 5%. */
  gain: number;
}

interface Choice {
  /** Measures the return from the investment instead of the first point, and so includes the costs of the initial trades. */
  isWholeLife: boolean;
  /** Includes price changes of the quote coin. */
  inDollars: boolean;
}

/** Return of a published bot since the start of its chart. */
export const returnCurve = (
  chart: BalanceChart,
  order: ExchangeOrder,
  { isWholeLife, inDollars }: Choice,
): readonly ReturnPoint[] => {
  if (!chart.sequence.length) return [];
  // `balancePercent` is a fraction, despite its name. Published bots have one point for each entry of `chart.sequence`.
  const points = profitCurve(chart, order);
  const first = isWholeLife ? 0 : (points[0]?.balancePercent ?? Number.NaN);
  const priceAt = (index: number) => (inDollars ? toNumberOrNaN(chart.sequence[index]?.quote_price) : 1);
  return points
    .map(({ time_block, balancePercent }, i) => ({
      time: time_block * second,
      gain: ((1 + balancePercent - first) * priceAt(i)) / priceAt(0) - 1,
    }))
    .filter(({ gain }) => Number.isFinite(gain));
};
