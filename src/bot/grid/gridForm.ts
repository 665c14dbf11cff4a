import type { GridStopType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Settings of a new grid. Prices and amounts are decimal texts, empty or undefined if not set. */
export interface GridForm {
  /** Type as sent to the server, such as "grid_v5". */
  botType: string;
  symbol: ExchangeSymbol;
  top: string;
  bottom: string;
  /** Number of price levels. */
  count: string;
  /** Maximum number of levels for the user's VIP level. */
  maxLines?: number;
  /** "arithmetic" or "geometric" spacing of the levels. */
  gridType: string;
  /** See `GridFuturesTrend`. A grid with "no_trend" is called neutral. */
  trend: string;
  /** Coin of the investment and the profit. */
  earnCoin: string;
  /**
   * Whether the grid invests both coins of the pair. It then starts without a trade, and its investment follows from the size of its
   * orders.
   */
  useAllCoins?: boolean;
  /** The entered amount: the investment in `earnCoin`, or with `useAllCoins` the size of each order in the base coin. */
  invest: string;
  /** Available balances of the pair's coins. Undefined if unknown. */
  baseAvailable?: Numeric;
  quoteAvailable?: Numeric;
  currentPrice: Numeric;
  triggerPrice?: string;
  /** "1": the price must rise to the trigger price. "-1": it must fall. */
  conditionDirection?: string | number;
  /** For closed markets: the bot waits until the price is at least as good as now. */
  enableCloseMarketPreset?: boolean;
  /**
   * Maximum deviation from the start price for the trade with which the grid starts, as a fraction. Ignored unless `useAllCoins` is
   * false, not undefined: grids that invest both coins start without a trade.
   */
  openPriceLimit?: string;
  /** Maximum slippage of market orders, as a fraction. Empty for no limit. */
  slippage?: string;
  /**
   * Neutral grids have two stop-losses: `stopLostPrice` is the lower, `stopLostHighPrice` the upper one. Limit prices are for
   * closing with limit orders.
   */
  stopLostPrice?: string;
  stopLostLimitPrice?: string;
  stopLostHighPrice?: string;
  stopLostLimitHighPrice?: string;
  /** Whether a stop is a price or a profit, and the order type for closing. A price with market orders if undefined. */
  slStopType?: GridStopType;
  takeProfitPrice?: string;
  takeProfitLimitPrice?: string;
  tpStopType?: GridStopType;
  /** Payout coins after the take-profit and the stop-loss, see `StopSellModel`. */
  closeSellModelProfitStop?: string;
  closeSellModelLossStop?: string;
  /** Profit-sharing option of a shared bot. No form sets it. */
  shareProfitType?: string;
  /** Fee rate per trade. Empty while loading. */
  fee?: Numeric;
  /** Seconds after which a reached stop closes the grid, unless the price has recovered by then. */
  takeProfitDelay?: Numeric;
  stopLostDelay?: Numeric;
  /** Settings of a trailing range, see `TrailingSettings`. */
  movingIndicatorType?: string;
  movingIndicatorInterval?: string;
  movingIndicatorParam?: string;
  movingTrailingUpParam?: Numeric;
  /** Category of the grid, see `CateType`. */
  cat_type?: string;
}

/** Expected start price: the trigger price, if there is one. */
export const startPriceOf = ({
  triggerPrice,
  currentPrice,
}: Pick<GridForm, 'triggerPrice' | 'currentPrice'>) =>
  triggerPrice !== undefined && Number(triggerPrice) ? triggerPrice : currentPrice;
