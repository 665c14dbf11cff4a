import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { feesProblem } from '@/bot/feesProblem';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** What a bot earns, as a fraction of its investment, decides when it stops. */
interface Stops {
  /** In percent, as typed: a gain, and a loss with or without its sign. */
  takeProfit?: string;
  stopLoss?: string;
  /** What a running bot has earned so far, in percent. */
  earned?: Numeric;
}

const percentOf = (earned: Numeric) => $stn(new SafeDecimal(earned).toDecimalPlaces(2).toFixed());

/** Why a bot would stop at once, or never; nothing where both stops are fine. */
export const checkStopPercents = ({ takeProfit, stopLoss, earned = 0 }: Stops): string | undefined => {
  if (takeProfit && new SafeDecimal(takeProfit).lessThanOrEqualTo(SafeDecimal.max(0, earned)))
    return $st('sr_take_profit_passed', { earned: percentOf(earned) });
  return stopLoss
    ? checkStopLoss(new SafeDecimal(stopLoss).abs().negated(), SafeDecimal.min(0, earned))
    : undefined;
};

/** The same for the stop-loss of a running bot, in percent: above 0 it secures a part of what has been gained. */
export const checkStopLoss = (level: Numeric, earned: Numeric = 0): string | undefined => {
  const worst = new SafeDecimal(level);
  if (worst.lessThanOrEqualTo(-100)) return $st('sr_stop_loss_all');
  return worst.greaterThanOrEqualTo(earned)
    ? $st('sr_stop_loss_passed', { earned: percentOf(earned) })
    : undefined;
};

/** Why a stop of a new bot can only bring a loss: buying and selling its coins costs more. An empty fee isn't known yet. */
export const feesBeyondStop = (
  side: 'takeProfit' | 'stopLoss',
  percent: string,
  fee: Numeric,
): string | undefined => {
  const problem = fee !== '' ? feesProblem(new SafeDecimal(percent).abs(), fee) : undefined;
  return problem && side === 'stopLoss' ? $st('sr_stop_loss_within_fees') : problem;
};
