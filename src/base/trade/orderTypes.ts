import { stringEnum } from '@/network/stringEnum';

/**
 * Types of orders and bots. The values are used by the servers, in records and URLs. `bot/kinds/kinds` has full names for
 * abbreviated ones, such as "infinity grid" for `ig`.
 */
export const ExchangeOrderType = {
  ...stringEnum(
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
    // An older type. Current futures grids are `gridV4Futures`.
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
/** `unknown`: a type that this version of the app doesn't support. Such bots are listed, but can't be changed. */
export type ExchangeOrderType = (typeof ExchangeOrderType)[keyof typeof ExchangeOrderType] | 'unknown';

/**
 * Types of orders that aren't bots. `post` is a post-only limit order, `market_qty` has a quantity, `market_amt` a value. `ats`
 * only occurs in records: the app never places such orders.
 */
export type ManualOrderType = 'limit' | 'market' | 'post' | 'market_qty' | 'market_amt' | 'ats';

/**
 * Status of an order or a bot. `submitted` means open, even if partially filled. Orders that ended partially filled are `filled`:
 * see `convertState`.
 */
export const ExchangeOrderStatus = stringEnum('submitted', 'filled', 'canceling', 'canceled', 'closed');
export type ExchangeOrderStatus = keyof typeof ExchangeOrderStatus;

/**
 * State of a bot, in addition to the status of its order. A bot first reserves its funds (`lockCurrency`), then makes its first
 * trades (`openPosition`). When it stops, it returns the funds (`unlockCurrency`).
 */
export const OrderInnerStatus = stringEnum(
  'prepare',
  'running',
  'paused',
  'openPosition',
  'lockCurrency',
  'unlockCurrency',
  'canceled',
);
export type OrderInnerStatus = keyof typeof OrderInnerStatus;

/** Exits at a price, by a market order or a limit order. */
const PriceStop = stringEnum('price', 'price_limit');
export type PriceStop = keyof typeof PriceStop;
/** Exits at a total profit or loss: a fraction of the investment, or an amount. */
export const ProfitStop = stringEnum('profit_ratio', 'profit_amount');
export type ProfitStop = keyof typeof ProfitStop;
/** Unit of a take-profit or stop-loss. Their differences are described in `bot/grid/stopKinds`. */
export const GridStopType = { ...PriceStop, ...ProfitStop };
export type GridStopType = keyof typeof GridStopType;
/** The type of a stop in a record. Its level must not be shown as a price if the type is unknown. */
export type ReceivedStopType = GridStopType | 'unknown';
export const isPriceStop = (type: ReceivedStopType): type is PriceStop => type in PriceStop;

/** Direction of a futures grid. `no_trend` stands for neutral grids. */
export const GridFuturesTrend = stringEnum('long', 'short', 'no_trend');
export type GridFuturesTrend = keyof typeof GridFuturesTrend;

/** What a spot grid does with its coins when it closes: sell them for USDT, for the quote coin, or keep them. */
export const BotOrderCloseModel = stringEnum('TO_USDT', 'TO_QUOTE', 'NOT_SELL');
export type BotOrderCloseModel = keyof typeof BotOrderCloseModel;

/** What is transferred into or out of a running bot. */
export const TransferType = stringEnum('profit', 'investment', 'margin');
export type TransferType = keyof typeof TransferType;

/** Why the exchange has rejected a new spot order: its quantity, price or value is too low. */
export const CreateOrderFailedReason = stringEnum('lowAmount', 'lowPrice', 'lowQuoteAmount');
