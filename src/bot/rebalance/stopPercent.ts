import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { feesProblemText } from '@/bot/feesProblemText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Users can set a take-profit and a stop-loss for a bot: the returns in percent at which it closes automatically. These functions
// return an error text for useless values.

interface Stops {
  /** Percentages as typed. The loss can have a sign or not. */
  takeProfit?: string;
  stopLoss?: string;
  /** Current return in percent, for the take-profit of a running bot. */
  earned?: Numeric;
}

const percentOf = (earned: Numeric) => $stn(new SafeDecimal(earned).toDecimalPlaces(2).toFixed());

/**
 * Error text if the bot would close immediately, because its return has already passed a stop, or if the stop-loss can't be
 * reached, because it is the whole investment. The stop-loss is a loss with or without a sign: "5" and "-5" both mean -5%.
 *
 * A running bot can also have a stop-loss above 0, which secures a part of its profit. For that, call `checkStopLoss` instead.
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
 * Error text if a stop of a new bot is lower than the fees for buying and selling. `fee`: fraction per trade. Empty while loading,
 * which skips the check.
 */
export const feesExceedingStop = (
  side: 'takeProfit' | 'stopLoss',
  percent: string,
  fee: Numeric,
  leverage = 1,
): string | undefined => {
  if (fee === '') return undefined;
  // Stops are a percentage of the investment, but fees one of the traded amount. With a leverage of 10, a stop at 20% is reached
  // when the price has changed by 2%, and only these 2% can cover the fees.
  const priceChangePerReturn = 1 / leverage;
  const problem = feesProblemText(new SafeDecimal(percent).abs(), fee, priceChangePerReturn);
  return problem && side === 'stopLoss' ? $st('sr_stop_loss_within_fees') : problem;
};
