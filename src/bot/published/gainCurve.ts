import type { BalanceChart } from '@/bot/detail/balanceChart';
import { profitCurve } from '@/bot/detail/profitCurve';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toNumberOrNaN } from '@/network/answer/fields';
import { second } from '@/network/clock/spans';

export interface GainPoint {
  /** Milliseconds. */
  time: number;
  /** Since the first point: 0.05 for 5%. */
  gain: number;
}

interface Choice {
  /** From its start on, what it had paid to open counts as well. */
  isWholeLife: boolean;
  /** What its coin is worth counts, too. */
  inDollars: boolean;
}

/** What a published bot has gained since its chart begins. */
export const gainCurve = (
  chart: BalanceChart,
  order: ExchangeOrder,
  { isWholeLife, inDollars }: Choice,
): readonly GainPoint[] => {
  if (!chart.sequence.length) return [];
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
