import { GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { triggerEntry } from '@/bot/change/stops/triggerEntry';
import { ChangeTriggerPriceType, type StopSellModel } from '@/bot/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { toNumberOrZero } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';

/** Result of the sheet for a take-profit or stop-loss, in displayed prices. An empty `price` removes the stop. */
export interface StopResult {
  stop_type: GridStopType;
  /**
   * Level of the stop. Its meaning depends on `stop_type`:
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
 * Returns a function that converts the levels of a stop for the request: from displayed prices to those of the traded pair. Levels
 * that aren't prices stay as they are.
 */
const levelConverter = (name: StopName, stop: StopResult, { base, quote, mode, trend }: TradedPair) => {
  const isTradeCount = name === stopProfit && trend === GridFuturesTrend.no_trend;
  if (isTradeCount || !isPriceStop(stop.stop_type)) return (level?: string) => level ?? '';
  const precision = tradedDecimals(SymbolDataProvider.getSymbol(base, quote));
  return (price?: string) => parseInputPriceToReal(price, precision, mode) ?? '';
};

type LevelConverter = ReturnType<typeof levelConverter>;

/** Levels for a long or short grid. */
const levelsOf = (stop: StopResult, convert: LevelConverter): Fields => ({
  value: convert(stop.price),
  limit_price: convert(stop.limitPrice) || null,
});

/**
 * Levels for a neutral grid, which has a lower and an upper stop-loss price, as the user sees them. For a coin-margined grid with
 * stops at 25,000 and 50,000, the upper one has the lower traded price: `value` is 0.00004, `stop_high_price` 0.00002.
 */
const neutralLevelsOf = (name: StopName, stop: StopResult, convert: LevelConverter): Fields => ({
  value: convert(stop.price),
  // The take-profit is a single number of trades.
  ...(name === stopLoss && { stop_high_price: convert(stop.stopLossHigh) }),
  limit_price: convert(stop.limitPrice) || null,
  limit_high_price: convert(stop.limitHighPrice) || null,
});

/**
 * Request entry that sets or removes a stop. The server removes levels that are empty, limit prices that are `null`, and a delay of
 * 0. Fields that the entry omits keep their current value.
 */
export const stopEntry = (name: StopName, stop: StopResult, pair: TradedPair): Fields => {
  const convert = levelConverter(name, stop, pair);
  return triggerEntry(
    {
      ...stop,
      type: name,
      stopType: stop.stop_type,
      direction: directionOf(stop, pair),
      delay: toNumberOrZero(stop.delay),
    },
    pair.trend === GridFuturesTrend.no_trend ? neutralLevelsOf(name, stop, convert) : levelsOf(stop, convert),
  );
};
