import { expect, test } from 'vitest';
import { parseTickerForFuturesMode } from './parseTickerForFuturesMode';

test('inverts the price of a coin-margined ticker, and all values that depend on it', () => {
  const ticker = {
    symbol: 'USDT.PERP/BTC',
    base: 'USDT.PERP',
    quote: 'BTC',
    latest: 0.00002,
    fiat: 1,
    high: '0.00004',
    low: '0.00002',
    baseVol: '7',
    quoteVol: '9',
    changePercent: 0.25,
    // In the last 24 hours. The change since midnight would be `tzChangePercent`.
    ntChangePercent: 0.25,
  };
  expect(parseTickerForFuturesMode({ ticker, mode: 'coin_margin' })).toMatchObject({
    latest: 50_000,
    fiat: 50_000,
    high: '50000',
    low: '25000',
    baseVol: '9',
    quoteVol: '7',
    // If a price rises by 25%, its inverse falls by 20%.
    changePercent: -0.2,
    // The ticker has no change since midnight, so none is invented.
    tzChangePercent: undefined,
  });
  // An unknown change must not become 0.00%.
  const withoutChange = { ...ticker, changePercent: Number.NaN };
  expect(parseTickerForFuturesMode({ ticker: withoutChange, mode: 'coin_margin' })?.changePercent).toBeNaN();
  expect(parseTickerForFuturesMode({ ticker, mode: 'normal' })).toBe(ticker);
});
