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
  /**
   * The chart covers the whole running time of the bot. The return is then measured from the investment, which includes the costs
   * of the initial trades. For shorter periods, it is measured from the first point of the chart.
   */
  isWholeLife: boolean;
  /** Includes price changes of the quote coin. */
  inDollars: boolean;
}

/** Points of the chart that shows the return of a published bot to users who may copy it. */
export const returnCurve = (
  chart: BalanceChart,
  order: ExchangeOrder,
  { isWholeLife, inDollars }: Choice,
): readonly ReturnPoint[] => {
  if (!chart.sequence.length) return [];
  // `balancePercent` is a fraction, despite its name. Published bots have one point for each entry of `chart.sequence`.
  const points = profitCurve(chart, order);
  const initialReturn = isWholeLife ? 0 : (points[0]?.balancePercent ?? Number.NaN);
  const priceAt = (index: number) => (inDollars ? toNumberOrNaN(chart.sequence[index]?.quote_price) : 1);
  return points
    .map(({ time_block, balancePercent }, i) => ({
      time: time_block * second,
      // 1 stands for the investment. In dollars, it also gains or loses value with the quote coin.
      gain: ((1 + balancePercent - initialReturn) * priceAt(i)) / priceAt(0) - 1,
    }))
    .filter(({ gain }) => Number.isFinite(gain));
};
