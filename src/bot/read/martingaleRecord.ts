import { MTGFuturesOpenManualStatus } from '@/bot/terms';
import {
  type Data,
  defineRecord,
  flag,
  id,
  list,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  rawValue,
  text,
  texts,
} from '@/network/answer/fields';
import { isWaitingForTrigger } from './gridFields';
import { coinFields, profits, withNames } from './portfolioFields';

// Records of martingales: bots that buy more each time the price falls by a step, and sell everything once it has risen enough. Then
// the next round begins. The "signal" of a coin is what starts that round, such as a delay or the user.

/** A coin of a martingale, with its price steps. Ratios and percentages are fractions: 0.05 is 5%. */
const convertMartingaleCoin = defineRecord({
  ...coinFields,
  ...texts('priceScaleType', 'signal_type'),
  priceScaleParam: rawValue,
  ...numbersOrZero(
    'takeProfitRatio',
    'takeProfitTrailingPercent',
    'priceScaleTrailingPercent',
    'safetyOrders',
    'volumeScale',
    'maxActiveSafetyOrders',
    'condition',
    'stopScalingPrice',
    'stopScalingPriceBottom',
  ),
});

const convertMartingaleFields = defineRecord({
  coins: list(withNames(convertMartingaleCoin)),
  isMulti: flag(),
  subType: text(),
  ...numbersOrNaN('totalInvest', 'maxActiveCoins'),
  currentRoundBase: text(),
  ...numbersOrNaN('profit', 'currentQuoteAmount', 'roundCount'),
  // Fractions of the investment, despite their names. The unrealized one limits the loss of the current round only.
  stopLossPercent: numberOrZero('stop_loss_percentage'),
  unrealizedStopLossPercent: numberOrZero('unrealized_stop_loss_percentage'),
  stopProfitPercent: numberOrZero('stop_profit_percentage'),
  ...profits,
});
export const convertMartingale = (data: Data) => ({
  ...convertMartingaleFields(data),
  isConditionAndNotTriggered: isWaitingForTrigger(data),
});
export type MartingaleOrder = ReturnType<typeof convertMartingale>;

const convertFuturesMartingaleFields = defineRecord({
  portfolio: list(
    defineRecord({
      base: id(),
      ...texts('signal_type', 'condition_direction'),
      trend: text(),
      condition: numberOrZero(),
      signal_param: rawValue,
    }),
  ),
  trend: text(),
  ...numbersOrNaN('profit', 'trx_24h', 'averageDailyRounds', 'round_count'),
  ...texts('risk_status', 'margin_status', 'open_manual_status'),
});
export const convertFuturesMartingale = (data: Data) => {
  const fields = convertFuturesMartingaleFields(data);
  return {
    ...fields,
    /** "long" or "short". Some servers store it in the bot's only coin. */
    trend: fields.trend ?? fields.portfolio[0]?.trend,
    isConditionAndNotTriggered: isWaitingForTrigger(data),
    /**
     * The next round waits for the user to start it. The status can be outdated after the user has chosen another signal, so the
     * signal must be "manual", too.
     */
    isWaitingForUser:
      fields.open_manual_status === MTGFuturesOpenManualStatus.openWaiting &&
      (fields.portfolio[0]?.signal_type ?? 'manual') === 'manual',
  };
};
