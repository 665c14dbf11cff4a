import {
  amounts,
  computedFields,
  defineRecord,
  figure,
  figures,
  flags,
  text,
  texts,
} from '@/network/answer/fields';

// Bots that wait for a price, or trade in parts.

export const convertTrailingStop = defineRecord({
  state: text('status'),
  // Missing for bots that sell existing coins.
  ...amounts('buy', 'average_buy_price', 'buy_amount', 'latestPrice'),
  ...figures('trigger', 'amount', 'trailing_stop_profit', 'trailing_percentage'),
  ...computedFields('investment', 'profit'),
});
export type TrailingStopOrder = ReturnType<typeof convertTrailingStop>;

export const convertStopLimit = defineRecord(figures('stop', 'limit', 'amount', 'filled_value'));

export const convertStopLimitPro = defineRecord({
  ...texts('type', 'side'),
  ...figures('quantity', 'amount'),
});

export const convertTwap = defineRecord({
  side: text(),
  /** Seconds. */
  interval: figure(),
  ...figures('totalTimes', 'totalVolume'),
  ...flags('canRetry'),
});

export const convertAip = defineRecord({ ...figures('totalInvest'), ...flags('canRetry') });

export const convertSmartTrade = defineRecord({
  smartType: text(),
  // Missing before the purchase, and for bots that only sell.
  ...amounts('average_buy_price', 'buy_amount', 'trigger'),
  ...figures('amount', 'trailing_stop_profit'),
  ...computedFields('profitPercent'),
});
export type SmartTradeOrder = ReturnType<typeof convertSmartTrade>;
