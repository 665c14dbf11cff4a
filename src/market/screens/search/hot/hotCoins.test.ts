/*
 * Checks when `hotGroups` shows its groups and in which order, using hand-made tickers whose
 * traded value is the only figure that varies.
 */
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { Ticker } from '@/market/ticker/Ticker';
import { hotGroups } from './hotCoins';

const pair = (base: string) => pairForTests(`${base}/USDT`);
/**
 * An entry for the ticker map. Its key must equal the pair's `symbol`, by which `hotGroups` looks
 * it up.
 */
const ticker = (base: string, quoteVol: number): [string, Ticker] => [
  `${base}/USDT`,
  {
    ...pair(base),
    latest: 1,
    fiat: 1,
    quoteVol,
    baseVol: 1,
    high: 1,
    low: 1,
    changePercent: 0,
    ntChangePercent: 0,
  },
];

test('waits until each group has prices, sorts by traded value, and leaves out stocks without trades', () => {
  const candidates = { spot_list: [pair('BTC'), pair('ETH')], future_list: [], us_stocks: [pair('AAPLX')] };
  // `isLate` ends the wait for groups without prices.
  const visibleGroups = (tickers: [string, Ticker][], isLate = false) =>
    hotGroups(candidates, new Map(tickers), isLate).map(({ symbols }) => symbols.map(({ base }) => base));
  const coins = [ticker('BTC', 5), ticker('ETH', 7)];
  // AAPLX has no ticker yet, which holds back the coins too. The empty `future_list` doesn't count
  // as waiting.
  expect(visibleGroups(coins)).toEqual([]);
  expect(visibleGroups(coins, true)).toEqual([['ETH', 'BTC']]);
  // A ticker with volume 0 ends the wait, but its pair is dropped.
  expect(visibleGroups([...coins, ticker('AAPLX', 0)])).toEqual([['ETH', 'BTC']]);
  expect(visibleGroups([...coins, ticker('AAPLX', 1)])).toEqual([['ETH', 'BTC'], ['AAPLX']]);
});
