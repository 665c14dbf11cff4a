import type { MarketTickers } from '@/market/ticker/MarketTickers';
import type { Ticker } from '@/market/ticker/Ticker';
import type { OpenPrice } from './OpenPrice';

/** The change of a price since the day's open, as a fraction; nothing while the open is not known. */
export const getTzChangePercent = (latest: number, open: number | undefined): number | undefined =>
  open ? (latest - open) / open : undefined;

const withTzChange = (ticker: Ticker, tzChangePercent: number | undefined): Ticker => ({
  ...ticker,
  tzChangePercent,
  changePercent: tzChangePercent ?? ticker.ntChangePercent,
});

/** Works out the day's change anew where there are entries, or takes it back everywhere. */
export const updateTzChangePercent = (
  tickers: MarketTickers,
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
