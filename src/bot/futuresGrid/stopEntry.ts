import { GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { triggerEntry } from '@/bot/change/stops/triggerEntry';
import { ChangeTriggerPriceType, type StopSellModel } from '@/bot/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { numberOf } from '@/network/answer/fields';
import type { Fields } from '@/network/request/ask';

/** A take-profit or stop-loss as its sheet hands it on. Prices are shown ones; an empty one takes the stop off. */
export interface StopResult {
  stop_type: GridStopType;
  /** The price, the profit in the quote coin or as a ratio (less than 0 is a loss), or the trades of a neutral grid. */
  price: string;
  /** The upper stop-loss of a neutral grid. */
  stopLossHigh?: string;
  /** Seconds. */
  delay?: string;
  /** From where the shown price gets there: "1" is from below. */
  direction?: string;
  limitPrice?: string;
  limitHighPrice?: string;
  lossStopSellModel?: StopSellModel;
  profitStopSellModel?: StopSellModel;
}

const { stopLoss, stopProfit } = ChangeTriggerPriceType;
export type StopName = typeof stopLoss | typeof stopProfit;

interface Subject {
  base: string;
  quote: string;
  mode?: GridFuturesMode;
  trend: GridFuturesTrend;
}

/** From where the traded pair's price gets to a stop: one that is shown turned over moves the other way. */
const directionOf = ({ direction }: StopResult, { mode, trend }: Subject) => {
  if (!direction) return undefined;
  const isTurned = mode === GridFuturesMode.coin_m && trend !== GridFuturesTrend.no_trend;
  return Number(direction) * (isTurned ? -1 : 1);
};

/** What a stop says to the servers, who know the traded pair's prices only. */
export const stopEntry = (name: StopName, stop: StopResult, subject: Subject): Fields => {
  const { base, quote, mode, trend } = subject;
  const isPrice = isPriceStop(stop.stop_type);
  const countsTrades = name === stopProfit && trend === GridFuturesTrend.no_trend;
  const hasUpper = name === stopLoss && trend === GridFuturesTrend.no_trend;
  const precision = tradedDecimals(SymbolDataProvider.getSymbol(base, quote));
  const real = (price?: string) =>
    isPrice && !countsTrades ? (parseInputPriceToReal(price, precision, mode) ?? '') : (price ?? '');
  return triggerEntry(
    {
      ...stop,
      type: name,
      stopType: stop.stop_type,
      direction: directionOf(stop, subject),
      // Without a delay an older one would stay.
      delay: numberOf(stop.delay),
    },
    {
      value: real(stop.price),
      // Without an empty one an older upper stop would stay.
      ...(hasUpper && { stop_high_price: real(stop.stopLossHigh) }),
      // Without a null an older limit would stay.
      limit_price: real(stop.limitPrice) || null,
      ...(trend === GridFuturesTrend.no_trend && { limit_high_price: real(stop.limitHighPrice) || null }),
    },
  );
};
