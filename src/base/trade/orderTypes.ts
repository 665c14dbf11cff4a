import { named } from '@/network/named';

/** The kinds of order and bot, as the servers name them: in records, and in the paths of requests. */
export const ExchangeOrderType = {
  ...named(
    'limit',
    'market',
    'post',
    'market_qty',
    'market_amt',
    'ats',
    'stopLimit',
    'trailingStop',
    'trailingBuy',
    'trailingSell',
    'grid',
    'gridClassic',
    'gridPro',
    'gridV3',
    'gridV4',
    'ig',
    'gridShort',
    'gridLoan',
    'gridLeverage',
    'gridLeverageShort',
    'gridFuture',
    'aip',
    'enhanced_aip',
    'twap',
    'martingale',
    'futures_martingale',
    'smartTrade',
    'futures_smart_trade',
    'fsa',
    'cm_fsa',
    'reverse_fsa',
    'copy_bot',
    'dual_auto',
    'bitfinex_certificate',
    'order_group',
  ),
  SL_Pro: 'stop_limit_pro',
  gridV5: 'grid_v5',
  gridV4Futures: 'future_grid_v4',
  gridV4FuturesHedgeGrid: 'future_hedge_grid',
  SR: 'smart_rebalance',
  SC: 'smart_copy',
  futuresLite: 'futures_lite',
} as const;
/** A bot of a kind that is new to the app is `unknown`: its record can't be read, nor can it be changed. */
export type ExchangeOrderType = (typeof ExchangeOrderType)[keyof typeof ExchangeOrderType] | 'unknown';

export const ExchangeOrderStatus = named('submitted', 'filled', 'canceling', 'canceled', 'closed');
export type ExchangeOrderStatus = keyof typeof ExchangeOrderStatus;

/** Where a bot stands, beside the state of its order. */
export const OrderInnerStatus = named(
  'prepare',
  'running',
  'paused',
  'openPosition',
  'lockCurrency',
  'unlockCurrency',
  'canceled',
);
export type OrderInnerStatus = keyof typeof OrderInnerStatus;

const PriceStop = named('price', 'price_limit');
export type PriceStop = keyof typeof PriceStop;
export const ProfitStop = named('profit_ratio', 'profit_amount');
export type ProfitStop = keyof typeof ProfitStop;
/** What a take-profit or stop-loss level is measured in. `bot/grid/stopKinds` tells them apart. */
export const GridStopType = { ...PriceStop, ...ProfitStop };
export type GridStopType = keyof typeof GridStopType;
export const isPriceStop = (type: GridStopType): type is PriceStop => type in PriceStop;

export const GridFuturesTrend = named('long', 'short', 'no_trend');
export type GridFuturesTrend = keyof typeof GridFuturesTrend;

/** What a spot grid does with its coins when it closes. */
export const BotOrderCloseModel = named('TO_USDT', 'TO_QUOTE', 'NOT_SELL');
export type BotOrderCloseModel = keyof typeof BotOrderCloseModel;

/** What moves into or out of a running bot. */
export const TransferType = named('profit', 'investment', 'margin');
export type TransferType = keyof typeof TransferType;

/** Why the exchange refused a new spot order. */
export const CreateOrderFailedReason = named('lowAmount', 'lowPrice', 'lowQuoteAmount');
