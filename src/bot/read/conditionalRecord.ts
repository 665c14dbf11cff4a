import {
  booleanFields,
  calculatedLaterFields,
  defineRecord,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  text,
  texts,
} from '@/network/answer/fields';

// Parses the server's records of bots that wait for a price, split a large order (TWAP), or buy at regular intervals (AIP). The
// `calculatedLaterFields` depend on the current price: they are 0 until `calcGridOrderProfit` sets them.

/**
 * Sells when the price has fallen by a percentage from its highest value. Some of these bots buy the coins first, others sell
 * existing ones.
 */
export const convertTrailingStop = defineRecord({
  state: text('status'),
  /** Price at which the bot buys. 0 if it sells existing coins. */
  buy: numberOrZero(),
  // The first two are the result of the purchase, 0 without one. `latestPrice` is live while the bot runs.
  ...numbersOrZero('average_buy_price', 'buy_amount', 'latestPrice'),
  // From the price `trigger` on, the bot follows the highest price. `trailing_percentage` is a fraction, despite its name.
  // `trailing_stop_profit` is the final profit of a closed bot.
  ...numbersOrNaN('trigger', 'amount', 'trailing_percentage', 'trailing_stop_profit'),
  ...calculatedLaterFields('investment', 'profit'),
});
export type TrailingStopOrder = ReturnType<typeof convertTrailingStop>;

/** Stop-limit orders that are listed among the bots. */
export const convertStopLimit = defineRecord({
  ...numbersOrNaN('stop', 'limit', 'amount', 'filled_value'),
});

/** Stop-limit orders that are listed on the spot page. */
export const convertStopLimitPro = defineRecord({
  ...texts('type', 'side'),
  // Market purchases have a `quantity` in the quote coin, all other orders an `amount` in the base coin.
  ...numbersOrNaN('quantity', 'amount'),
});

/** `totalVolume` is in the quote coin for purchases, and in the base coin for sales. */
export const convertTwap = defineRecord({
  side: text(),
  /** Seconds. */
  interval: numberOrNaN(),
  ...numbersOrNaN('totalTimes', 'totalVolume'),
  // An error has stopped the bot, and the user can restart it.
  ...booleanFields('canRetry'),
});

/** `totalInvest`: amount spent so far, in the quote coin. */
export const convertAip = defineRecord({
  ...numbersOrNaN('totalInvest'),
  ...booleanFields('canRetry'),
});

export const convertSmartTrade = defineRecord({
  /** A `SmartTradeType`, or "smart_trade" for bots that buy and then sell. */
  smartType: text(),
  // Result of the purchase. 0 until it is filled, and for bots that only sell.
  ...numbersOrZero('average_buy_price', 'buy_amount'),
  /** 0 for bots that buy and then sell. */
  trigger: numberOrZero(),
  amount: numberOrNaN(),
  ...numbersOrNaN('trailing_stop_profit'),
  ...calculatedLaterFields('profitPercent'),
});
export type SmartTradeOrder = ReturnType<typeof convertSmartTrade>;
