/** What is reported of the manual futures page. */
export const FutureManualAnalytics = {
  EventName: {
    TradeMiniKline: 'trade_mini_kline',
    TradeKlineClick: 'trade_kline_click',
    TradeMultiMoreClick: 'trade_multi_more_click',
    TradeMultiMoreMarginClick: 'trade_multi_more_margin_click',
    TradeMultiMoreSlClick: 'trade_multi_more_sl_click',
    TradeMultiMoreTpClick: 'trade_multi_more_tp_click',
    TradeMultiMoreReverseClick: 'trade_multi_more_reverse_click',
    TradeMultiMoreReduceClick: 'trade_multi_more_reduce_click',
  },
} as const;

export const AnalyticsEventKeys = {
  TRADE_LIMIT_VIOLATION: 'futures_create_limit',
  TRADE_LIMIT_VIOLATION_V2: 'futures_create_limit_v2',
} as const;
