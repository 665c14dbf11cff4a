import { GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { triggerEntry } from '@/bot/change/stops/triggerEntry';
import { ChangeTriggerPriceType, type StopSellModel } from '@/bot/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { toNumberOrZero } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';

/** Result of the sheet for a take-profit or stop-loss, in displayed prices. An empty price removes the stop. */
export interface StopResult {
  stop_type: GridStopType;
  /**
   * Depends on `stop_type`:
   * - `price` and `price_limit`: a price, or for the take-profit of a neutral grid a number of trades.
   * - `profit_amount`: profit in the quote coin, negative for a loss.
   * - `profit_ratio`: the same as a fraction of the investment.
   */
  price: string;
  /** Upper stop-loss price of a neutral grid. */
  stopLossHigh?: string;
  /** Seconds for which the price must stay beyond the stop. */
  delay?: string;
  /** Direction in which the displayed price must pass the stop: "1" is upwards. */
  direction?: string;
  /** Limit prices of the closing orders: at `price`, and at `stopLossHigh`. Without them, the grid closes at the market price. */
  limitPrice?: string;
  limitHighPrice?: string;
  /** Coin in which the grid is paid out after a stop-loss, and after a take-profit. */
  lossStopSellModel?: StopSellModel;
  profitStopSellModel?: StopSellModel;
}

const { stopLoss, stopProfit } = ChangeTriggerPriceType;
export type StopName = typeof stopLoss | typeof stopProfit;

interface TradedPair {
  base: string;
  quote: string;
  mode?: GridFuturesMode;
  trend: GridFuturesTrend;
}

/**
 * Direction for the traded pair. Coin-margined pairs are traded at 1 ÷ the displayed price, so it is reversed there. Neutral grids
 * have stops on both sides: their direction has no meaning, and is sent as it is.
 */
const directionOf = ({ direction }: StopResult, { mode, trend }: TradedPair) => {
  if (!direction) return undefined;
  const isReversed = mode === GridFuturesMode.coin_m && trend !== GridFuturesTrend.no_trend;
  return Number(direction) * (isReversed ? -1 : 1);
};

/**
 * Request entry for a stop, with prices of the traded pair. Fields that the entry omits keep their current value on the server. An
 * empty text, `null`, or 0 for the delay removes it.
 */
export const stopEntry = (name: StopName, stop: StopResult, pair: TradedPair): Fields => {
  const { base, quote, mode, trend } = pair;
  const isPrice = isPriceStop(stop.stop_type);
  // A neutral grid takes profit after a number of trades, and has a lower and an upper stop-loss price.
  const countsTrades = name === stopProfit && trend === GridFuturesTrend.no_trend;
  const hasUpper = name === stopLoss && trend === GridFuturesTrend.no_trend;
  const precision = tradedDecimals(SymbolDataProvider.getSymbol(base, quote));
  const toTradedPrice = (price?: string) =>
    isPrice && !countsTrades ? (parseInputPriceToReal(price, precision, mode) ?? '') : (price ?? '');
  return triggerEntry(
    {
      ...stop,
      type: name,
      stopType: stop.stop_type,
      direction: directionOf(stop, pair),
      delay: toNumberOrZero(stop.delay),
    },
    {
      value: toTradedPrice(stop.price),
      // The upper price as the user sees it. Coin-margined pairs are displayed inverted, so it is the lower traded price there.
      ...(hasUpper && { stop_high_price: toTradedPrice(stop.stopLossHigh) }),
      limit_price: toTradedPrice(stop.limitPrice) || null,
      // Only neutral grids have this field. For their take-profit, which has no upper price, it is always `null`.
      ...(trend === GridFuturesTrend.no_trend && {
        limit_high_price: toTradedPrice(stop.limitHighPrice) || null,
      }),
    },
  );
};
