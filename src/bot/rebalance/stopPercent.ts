import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { feesProblemText } from '@/bot/feesProblemText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Stops that refer to the return of a bot. */
interface Stops {
  /** Percentages as typed. The loss can have a sign or not. */
  takeProfit?: string;
  stopLoss?: string;
  /** Current return in percent, for the take-profit of a running bot. */
  earned?: Numeric;
}

const percentOf = (earned: Numeric) => $stn(new SafeDecimal(earned).toDecimalPlaces(2).toFixed());

/**
 * Error text if a stop would close the bot immediately, or never. A stop-loss counts as a loss, whatever its sign. For the
 * stop-loss of a running bot, which can also secure a part of the profit, call `checkStopLoss` instead.
 */
export const checkStopPercents = ({ takeProfit, stopLoss, earned = 0 }: Stops): string | undefined => {
  const minProfit = SafeDecimal.max(0, earned);
  if (takeProfit && new SafeDecimal(takeProfit).lessThanOrEqualTo(minProfit))
    return $st('sr_take_profit_passed', { earned: percentOf(minProfit) });
  // A loss of 0% is no stop-loss: see `optionalLoss`.
  return stopLoss && Number(stopLoss)
    ? checkStopLoss(new SafeDecimal(stopLoss).abs().negated(), SafeDecimal.min(0, earned))
    : undefined;
};

/** Error text for the stop-loss of a running bot. `level`: -5 closes it at a loss of 5%, 5 at a profit of 5%. */
export const checkStopLoss = (level: Numeric, earned: Numeric = 0): string | undefined => {
  const stopLevel = new SafeDecimal(level);
  if (stopLevel.lessThanOrEqualTo(-100)) return $st('sr_stop_loss_all');
  return stopLevel.greaterThanOrEqualTo(earned)
    ? $st('sr_stop_loss_passed', { earned: percentOf(earned) })
    : undefined;
};

/**
 * Error text if a stop of a new bot is within the fees for buying and selling. `fee`: fraction per trade. Empty while loading,
 * which skips the check. `leverage` multiplies the fees, as the percentage refers to the investment.
 */
export const feesExceedingStop = (
  side: 'takeProfit' | 'stopLoss',
  percent: string,
  fee: Numeric,
  leverage = 1,
): string | undefined => {
  const problem = fee !== '' ? feesProblemText(new SafeDecimal(percent).abs(), fee, 1 / leverage) : undefined;
  return problem && side === 'stopLoss' ? $st('sr_stop_loss_within_fees') : problem;
};
