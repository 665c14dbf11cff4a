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
 * Direction for the traded pair. It is reversed if the displayed prices are inverted, except for neutral grids, which have a stop
 * on both sides.
 */
const directionOf = ({ direction }: StopResult, { mode, trend }: TradedPair) => {
  if (!direction) return undefined;
  const isReversed = mode === GridFuturesMode.coin_m && trend !== GridFuturesTrend.no_trend;
  return Number(direction) * (isReversed ? -1 : 1);
};

/** Request entry for a stop, with prices of the traded pair. */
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
      // 0 removes the current delay; an omitted one stays.
      delay: toNumberOrZero(stop.delay),
    },
    {
      value: toTradedPrice(stop.price),
      // An empty price removes the current one; an omitted one stays. "High" refers to the displayed price: for coin-margined
      // pairs, this is the lower price of the traded pair.
      ...(hasUpper && { stop_high_price: toTradedPrice(stop.stopLossHigh) }),
      // `null` removes the current limit; an omitted one stays.
      limit_price: toTradedPrice(stop.limitPrice) || null,
      // Always `null` for the take-profit, which has no upper price.
      ...(trend === GridFuturesTrend.no_trend && {
        limit_high_price: toTradedPrice(stop.limitHighPrice) || null,
      }),
    },
  );
};
