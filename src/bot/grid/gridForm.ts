import type { GridStopType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';

/** All that the user has chosen for a grid. Prices and amounts are decimal texts; what isn't set is empty or missing. */
export interface GridForm {
  botType: string;
  symbol: ExchangeSymbol;
  top: string;
  bottom: string;
  count: string;
  /** The most lines that the user's level allows. */
  maxLines?: number;
  gridType: string;
  trend: string;
  /** The coin that is invested, and earned. */
  earnCoin: string;
  /** In the coin that is invested; what each order trades, in the base coin, where both coins are. */
  invest: string;
  useAllCoins?: boolean;
  baseAvailable?: Numeric;
  quoteAvailable?: Numeric;
  currentPrice: Numeric;
  triggerPrice?: string;
  conditionDirection?: string | number;
  /** The bot waits until the price is as good as it is now. */
  enableCloseMarketPreset?: boolean;
  /** How much worse than the price its first coins may be traded, as a fraction. */
  openPriceLimit?: string;
  /** How far from the price it may trade at the market, as a fraction; empty for no limit. */
  slippage?: string;
  stopLostPrice?: string;
  stopLostLimitPrice?: string;
  stopLostHighPrice?: string;
  stopLostLimitHighPrice?: string;
  slStopType?: GridStopType;
  takeProfitPrice?: string;
  takeProfitLimitPrice?: string;
  tpStopType?: GridStopType;
  closeSellModelProfitStop?: string;
  closeSellModelLossStop?: string;
  shareProfitType?: string;
  /** Of each trade; empty while it isn't known. */
  fee?: Numeric;
  takeProfitDelay?: Numeric;
  stopLostDelay?: Numeric;
  movingIndicatorType?: string;
  movingIndicatorInterval?: string;
  movingIndicatorParam?: string;
  movingTrailingUpParam?: Numeric;
  cat_type?: string;
}

/** The price at which the bot will start. */
export const openingPrice = ({
  triggerPrice,
  currentPrice,
}: Pick<GridForm, 'triggerPrice' | 'currentPrice'>) =>
  Number(triggerPrice) ? (triggerPrice ?? currentPrice) : currentPrice;
