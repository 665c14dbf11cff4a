/*
 * Builds the converters for orders that wait or trade in parts. Fields not listed in a converter
 * are dropped from its result.
 */
import { amount, amounts, defineRecord, flags, results, text, texts } from '../fields';

// Bots that wait for a price, or buy and sell in parts.

export const convertTrailingStop = defineRecord({
  state: text('status'),
  ...amounts(
    'buy',
    'average_buy_price',
    'buy_amount',
    'trigger',
    'amount',
    'latestPrice',
    'trailing_stop_profit',
    'trailing_percentage',
  ),
  ...results('investment', 'profit'),
});
export type TrailingStopOrder = ReturnType<typeof convertTrailingStop>;

/**
 * Each of the four is 0 when the server leaves it out.
 */
export const convertStopLimit = defineRecord(amounts('stop', 'limit', 'amount', 'filled_value'));

export const convertStopLimitPro = defineRecord({
  ...texts('type', 'side'),
  ...amounts('quantity', 'amount'),
});

export const convertTwap = defineRecord({
  side: text(),
  /** In seconds. */
  interval: amount(),
  ...amounts('totalTimes', 'totalVolume'),
  ...flags('canRetry'),
});

/**
 * Reads can_retry, which counts as true for true, 1, '1' or 'true' and as false otherwise.
 */
export const convertAip = defineRecord(flags('canRetry'));

/**
 * profitPercent starts at 0 even if the server sends one.
 */
export const convertSmartTrade = defineRecord({
  smartType: text(),
  ...amounts('average_buy_price', 'buy_amount', 'trigger', 'amount', 'trailing_stop_profit'),
  ...results('profitPercent'),
});
export type SmartTradeOrder = ReturnType<typeof convertSmartTrade>;
