/*
 * Checks which pairs a search text finds and in which order, using fixed pairs, volumes and names.
 * Each case joins the found symbols into one string, so a wrong order fails as well as a wrong
 * match.
 */
import { expect, test } from 'vitest';
import { pairForTests as pair } from '@/market/catalogue/pairForTests';
import type { Ticker } from '@/market/ticker/Ticker';
import { matchSymbols } from './matchSymbols';

const stock = { tags: ['us_token_spot'] };
/**
 * `WBTC/USDT` comes first here but last for `bt`, as it contains the text at position 1, so the
 * list's own order can't make that case pass.
 */
const symbols = [
  pair('WBTC/USDT'),
  pair('AAPLX/USDT', stock),
  pair('BTC/USDT'),
  pair('BTC/ETH'),
  pair('BTT/USDT'),
  pair('USDT.PERP/SOL', { options: { futuresMode: 'coin_margin' } }),
  pair('TSLAX/USDT', stock),
];
const volumes: Record<string, number> = {
  'BTC/USDT': 9,
  'BTC/ETH': 2,
  'BTT/USDT': 1,
  'AAPLX/USDT': 5,
  'TSLAX/USDT': 6,
};
/**
 * Both volumes get the same number, so the order doesn't depend on which of them is compared.
 */
const ticker = (symbol: string, quoteVol: number): Ticker => ({
  symbol,
  base: '',
  quote: '',
  latest: 1,
  fiat: 1,
  changePercent: 0,
  ntChangePercent: 0,
  high: 1,
  low: 1,
  baseVol: quoteVol,
  quoteVol,
});
const searchData = {
  // Texts that find all stocks.
  keywords: 'us stock, xstock',
  tokenInfoMap: new Map([['AAPLX', { short_name: 'Better Apple' }]]),
  names: new Map([['BTC', 'Bitcoin']]),
  tickerMap: new Map(Object.entries(volumes).map(([symbol, volume]) => [symbol, ticker(symbol, volume)])),
};

// For `btcet`, no coin contains the whole text, but it is longer than `BTC`, and `BTCETH` starts
// with it. For `us sto`, the text starts a keyword, and the volumes 6 and 5 put TSLAX before
// AAPLX.
test.each([
  ['matches at the start by volume, then others', 'bt', 'BTC/USDT BTC/ETH BTT/USDT WBTC/USDT'],
  ['a stock by a word of its name', 'apple', 'AAPLX/USDT'],
  ['a stock by two letters of its name', 'be', 'AAPLX/USDT'],
  ['all stocks', 'us sto', 'TSLAX/USDT AAPLX/USDT'],
  ['a pair by coin and quote coin', ' btc/e', 'BTC/ETH'],
  ['a pair without separator', 'btceth', 'BTC/ETH'],
  ['a pair without separator and with a partial quote coin', 'btcet', 'BTC/ETH'],
  ['a coin by its full name', 'bitc', 'BTC/USDT BTC/ETH'],
  ['a coin-margined pair by its coin', 'sol', 'USDT.PERP/SOL'],
  ['nothing for an empty text', ' ', ''],
  ['nothing for an unknown text', 'nosuch', ''],
])('finds %s', (_name, text, found) => {
  expect(
    matchSymbols(text, symbols, searchData)
      .map(({ symbol }) => symbol)
      .join(' '),
  ).toBe(found);
});
