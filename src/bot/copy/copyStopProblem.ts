import { $st } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { checkNewStops } from '@/bot/rebalance/stopPercent';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CopyChoice } from './copyRequest';

/** Error text for a stop that would close the copy immediately, or never. `unit`: what its level is. */
export const copyStopProblem = (
  side: 'takeProfit' | 'stopLoss',
  choice: Pick<CopyChoice, 'amount' | 'takeProfit' | 'stopLoss'>,
  unit: 'amount' | 'percent',
): string | undefined => {
  const level = choice[side];
  if (!level) return undefined;
  if (unit === 'percent') return checkNewStops({ [side]: level });
  // Profits are unlimited, but a copy can't lose more than its investment. Without an amount, the limit isn't known yet.
  const hasNoLimit = side === 'takeProfit' || !isPositive(choice.amount);
  return isPositive(level) && (hasNoLimit || new SafeDecimal(level).lessThan(choice.amount))
    ? undefined
    : $st('copy_stop_passed');
};
