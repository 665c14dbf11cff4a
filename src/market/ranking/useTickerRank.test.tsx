import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { futureSymbolFormatter, spotSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { type Ticker, toTicker } from '@/market/ticker/Ticker';
import { useTickerRank } from './useTickerRank';

/** `b`: base coin. `c`: price change as a fraction. `WireTicker` explains the other names. */
const tickerOf = (b: string, c?: number): Ticker =>
  toTicker({ b, q: 'USDT', p: 1, u: 1, c, h: 1, l: 1, v: 1, w: 1 }, undefined, {
    // The user has selected no time zone for daily changes.
    isDisplayed: false,
    changeFor: () => undefined,
  });
const mapOf = (tickers: Ticker[]) => new Map(tickers.map((ticker) => [ticker.symbol, ticker]));
const catalogueOf = (coins: string[]) => {
  const decimals = { price_precision: 2, amount_precision: 2, cost_precision: 2 };
  const records = coins.map((base) => ({ symbol: `${base}/USDT`, base, quote: 'USDT', ...decimals }));
  const perpetuals = records.filter(({ base }) => base.endsWith('.PERP'));
  const pairs = [...spotSymbolFormatter.format(records), ...futureSymbolFormatter.format(perpetuals)];
  return { symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])) };
};

test('ranks listed spot pairs by price change, and keeps the list while its tickers are unchanged', () => {
  const coins = Array.from({ length: 25 }, (_, index) => tickerOf(`C${index}`, (index + 1) / 100));
  // `unchanged` has no price change, which counts as 0. The others must never be ranked, in spite of their change of 900%.
  const [unchanged, leveraged, unlisted] = [tickerOf('STILL'), tickerOf('BTC3M', 9), tickerOf('GONE', 9)];
  const perpetual = tickerOf('C0.PERP', 9);
  const data = catalogueOf([...coins, unchanged, leveraged, perpetual].map(({ base }) => base));
  const all = [...coins, unchanged, leveraged, unlisted, perpetual];
  const { result, rerender } = renderHook(
    ({ descending, tickers }) => useTickerRank(descending, tickers, data),
    { initialProps: { descending: true, tickers: mapOf(all) } },
  );
  const gainers = result.current;
  // The ranking has 20 pairs.
  expect(gainers).toEqual(coins.toReversed().slice(0, 20));

  // C0 isn't in the ranking, but C24 is.
  rerender({ descending: true, tickers: mapOf([...all.slice(1), tickerOf('C0', 0.001)]) });
  expect(result.current).toBe(gainers);
  rerender({ descending: true, tickers: mapOf([...all, tickerOf('C24', 0.3)]) });
  expect(result.current).not.toBe(gainers);

  rerender({ descending: false, tickers: mapOf(all) });
  expect(result.current.slice(0, 2)).toEqual([unchanged, coins[0]]);
  rerender({ descending: false, tickers: mapOf([unchanged, leveraged]) });
  expect(result.current).toEqual([unchanged]);
});
