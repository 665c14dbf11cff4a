import { amounts, defineRecord, figure, figures, flags, results, text, texts } from '@/network/answer/fields';

// Bots that wait for a price, or buy and sell in parts.

export const convertTrailingStop = defineRecord({
  state: text('status'),
  // Of what it has bought: nothing where it sells coins that its user has had before.
  ...amounts('buy', 'average_buy_price', 'buy_amount', 'latestPrice'),
  ...figures('trigger', 'amount', 'trailing_stop_profit', 'trailing_percentage'),
  ...results('investment', 'profit'),
});
export type TrailingStopOrder = ReturnType<typeof convertTrailingStop>;

export const convertStopLimit = defineRecord(figures('stop', 'limit', 'amount', 'filled_value'));

export const convertStopLimitPro = defineRecord({
  ...texts('type', 'side'),
  ...figures('quantity', 'amount'),
});

export const convertTwap = defineRecord({
  side: text(),
  /** In seconds. */
  interval: figure(),
  ...figures('totalTimes', 'totalVolume'),
  ...flags('canRetry'),
});

export const convertAip = defineRecord({ ...figures('totalInvest'), ...flags('canRetry') });

export const convertSmartTrade = defineRecord({
  smartType: text(),
  // Nothing before it has bought, and where it only sells.
  ...amounts('average_buy_price', 'buy_amount', 'trigger'),
  ...figures('amount', 'trailing_stop_profit'),
  ...results('profitPercent'),
});
export type SmartTradeOrder = ReturnType<typeof convertSmartTrade>;
