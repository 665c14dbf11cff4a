import { $st } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { checkStopPercents } from '@/bot/rebalance/stopPercent';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CopyChoice } from './copyRequest';

/** Error text for a stop that would close the copy immediately, or never. `isSum`: copies of lead traders use amounts. */
export const copyStopProblem = (
  side: 'takeProfit' | 'stopLoss',
  choice: Pick<CopyChoice, 'amount' | 'takeProfit' | 'stopLoss'>,
  isSum: boolean,
): string | undefined => {
  const level = choice[side];
  if (!level) return undefined;
  if (!isSum) return checkStopPercents({ [side]: level });
  const canBeAny = side === 'takeProfit' || !isPositive(choice.amount);
  return isPositive(level) && (canBeAny || new SafeDecimal(level).lessThan(choice.amount))
    ? undefined
    : $st('copy_stop_passed');
};
