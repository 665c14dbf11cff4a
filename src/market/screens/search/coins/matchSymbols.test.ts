import { expect, test } from 'vitest';
import { pairForTests as pair } from '@/market/catalogue/pairForTests';
import type { Ticker } from '@/market/ticker/Ticker';
import { matchSymbols } from './matchSymbols';

const stock = { tags: ['us_token_spot'] };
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
const knowledge = {
  keywords: 'us stock, xstock',
  tokenInfoMap: new Map([['AAPLX', { short_name: 'Better Apple' }]]),
  names: new Map([['BTC', 'Bitcoin']]),
  tickerMap: new Map(Object.entries(volumes).map(([symbol, volume]) => [symbol, ticker(symbol, volume)])),
};

test.each([
  ['what begins so, by volume, then what contains it', 'bt', 'BTC/USDT BTC/ETH BTT/USDT WBTC/USDT'],
  ['a stock by the words of its name', 'apple', 'AAPLX/USDT'],
  ['a name and a word together, each once', 'be', 'AAPLX/USDT'],
  ['all stocks', 'us sto', 'TSLAX/USDT AAPLX/USDT'],
  ['a quote coin too', ' btc/e', 'BTC/ETH'],
  ['a pair written in one word', 'btceth', 'BTC/ETH'],
  ['a pair written in one word', 'btcet', 'BTC/ETH'],
  ['a coin by its full name', 'bitc', 'BTC/USDT BTC/ETH'],
  ['a coin-margined pair by the coin that it is about', 'sol', 'USDT.PERP/SOL'],
  ['nothing for no text', ' ', ''],
  ['nothing for an unknown one', 'nosuch', ''],
])('finds %s', (_name, text, found) => {
  expect(
    matchSymbols(text, symbols, knowledge)
      .map(({ symbol }) => symbol)
      .join(' '),
  ).toBe(found);
});
