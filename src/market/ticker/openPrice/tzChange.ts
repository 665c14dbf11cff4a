import type { ExchangeTickers } from '@/market/ticker/ExchangeTickers';
import type { Ticker } from '@/market/ticker/Ticker';
import type { OpenPrice } from './OpenPrice';

/** Price change since midnight in the selected time zone ("tz"), as a fraction. Undefined if the opening price is unknown. */
export const getTzChangePercent = (latest: number, open: number | undefined): number | undefined =>
  open ? (latest - open) / open : undefined;

const withTzChange = (ticker: Ticker, tzChangePercent: number | undefined): Ticker => ({
  ...ticker,
  tzChangePercent,
  // Falls back to the change in the last 24 hours.
  changePercent: tzChangePercent ?? ticker.ntChangePercent,
});

/** Updates the daily change of the given pairs, or removes it from all tickers if `isCleared` is set. */
export const updateTzChangePercent = (
  tickers: ExchangeTickers,
  entries: ReadonlyMap<string, OpenPrice>,
  isCleared: boolean,
) => {
  if (isCleared) {
    for (const ticker of tickers.copy().values()) tickers.set(withTzChange(ticker, undefined));
    return;
  }
  for (const [symbol, { price }] of entries) {
    const ticker = tickers.get(symbol);
    if (ticker) tickers.set(withTzChange(ticker, getTzChangePercent(ticker.latest, price)));
  }
};
