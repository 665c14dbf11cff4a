import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { newCoinsOf } from './newCoins';

const listed = (symbol: string, online_at: number, more = {}) => pairForTests(symbol, { online_at, ...more });

test('lists a coin and its perpetual once each, with the first pair that was listed or announced', () => {
  const symbols = [
    listed('OLD/USDT', 10),
    listed('OLD/BTC', 90),
    listed('NEW/ETH', 60),
    listed('NEW/USDT', 50),
    listed('NEW.PERP/USDT', 55),
    // Leveraged tokens and coin-margined perpetuals are omitted.
    listed('NEW3L/USDT', 70, { isLeverage: true }),
    listed('USDT.PERP/NEW', 80, { options: { futuresMode: GridFuturesMode.coin_m } }),
    listed('HERE/USDT', 1),
  ];
  const pending = [
    { base: 'SOMETIME', quote: 'USDT', online_at: Number.NaN },
    { base: 'LATER', quote: 'USDT', online_at: 300 },
    { base: 'SOON', quote: 'USDT', online_at: 200 },
    // Already listed. The announced time replaces that of the catalogue.
    { base: 'HERE', quote: 'USDT', online_at: 99 },
  ];
  // The current time is 100. Coming coins are sorted by the earliest listing, listed ones by the latest.
  const { coming, listed: listedCoins } = newCoinsOf(symbols, pending, 100);
  const symbolsOf = (coins: typeof listedCoins) => coins.map(({ base, quote }) => `${base}/${quote}`);
  expect(symbolsOf(coming)).toEqual(['SOON/USDT', 'LATER/USDT', 'SOMETIME/USDT']);
  expect(symbolsOf(listedCoins)).toEqual(['HERE/USDT', 'NEW.PERP/USDT', 'NEW/USDT', 'OLD/USDT']);
});
