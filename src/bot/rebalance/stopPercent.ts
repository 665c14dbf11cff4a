import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { feesProblemText } from '@/bot/feesProblemText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Users can set a take-profit and a stop-loss for a bot: the returns in percent at which it closes automatically. These functions
// return an error text for stops that would close the bot immediately, or never. `earned` is the current return of a running bot, in
// percent. New bots have a return of 0.

const percentOf = (earned: Numeric) => $stn(new SafeDecimal(earned).toDecimalPlaces(2).toFixed());

export const checkTakeProfit = (percent: Numeric, earned: Numeric = 0): string | undefined => {
  // Even while the bot has a loss, its take-profit has to be a profit.
  const minProfit = SafeDecimal.max(0, earned);
  return new SafeDecimal(percent).lessThanOrEqualTo(minProfit)
    ? $st('sr_take_profit_passed', { earned: percentOf(minProfit) })
    : undefined;
};

/** `level`: -5 closes the bot at a loss of 5%. A running bot can also close at 5, which secures a part of its profit. */
export const checkStopLoss = (level: Numeric, earned: Numeric = 0): string | undefined => {
  const stopLevel = new SafeDecimal(level);
  if (stopLevel.lessThanOrEqualTo(-100)) return $st('sr_stop_loss_all');
  return stopLevel.greaterThanOrEqualTo(earned)
    ? $st('sr_stop_loss_passed', { earned: percentOf(earned) })
    : undefined;
};

/** Checks the stops of a new bot, as typed. Its stop-loss is always a loss: "5" and "-5" both mean -5%. */
export const checkNewStops = ({
  takeProfit,
  stopLoss,
}: {
  takeProfit?: string;
  stopLoss?: string;
}): string | undefined => {
  const takeProfitProblem = takeProfit ? checkTakeProfit(takeProfit) : undefined;
  if (takeProfitProblem !== undefined) return takeProfitProblem;
  // A loss of 0% means that there is no stop-loss.
  if (!stopLoss || !Number(stopLoss)) return undefined;
  return checkStopLoss(new SafeDecimal(stopLoss).abs().negated());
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
