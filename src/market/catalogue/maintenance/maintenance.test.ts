/*
 * Tests the maintenance poller and the texts that explain a stopped pair, using mocked answers to
 * the status request. The poller is a single instance for all tests here, created on first use, so
 * the polling test has to come first, while no instance exists and its timer can still be faked.
 * Later tests call `poll`, which sets the next response and requests it at once. Each of them
 * starts from the full `statuses`, so the sets left by an earlier test don't matter.
 */
import { type Observable, of, throwError } from 'rxjs';
import { beforeAll, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { pairForTests as pair } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import * as crashReport from '@/network/report/crashReport';
import { Network } from '@/network/request/Network';
import { loadTexts } from '../../../../scripts/vitest/loadTexts';
import type { MaintenanceQuery } from './maintainDetail';
import { SymbolMaintainUtils } from './SymbolMaintainUtils';

const perpetual = pair('BTC.PERP/USDT', { symbolType: 'future_perpetual' });
/**
 * The key has USDT first and the coin second, yet the text expected below names the pair by the
 * coin: "BTC Coin-M Perp".
 */
const coinMargined = pair('USDT.PERP/BTC', {
  symbolType: 'future_perpetual',
  options: { futuresMode: GridFuturesMode.coin_m },
});
/**
 * Its tag is the key of the rule in `tagRules` below. Without that rule, the general text for
 * closed markets is expected.
 */
const stock = pair('AAPLX.PERP/USDT', { tags: ['us_token_contract'] });
const closedOnly = pair('TSLAX/USDT');
const [maintained, running] = [pair('DOT/BTC'), pair('ETH/USDT')];

/** `state` 2: trading is stopped. `stock_state` 2: the underlying market is closed, which alone doesn't stop trading. */
const statuses = [
  ...[maintained, perpetual, coinMargined].map(({ symbol }) => ({ symbol, state: 2, stock_state: 1 })),
  { symbol: stock.symbol, state: 2, stock_state: 2 },
  { symbol: closedOnly.symbol, state: 1, stock_state: 2 },
  { symbol: running.symbol, state: 1 },
  // Invalid entries are ignored.
  null,
];
const { isMaintain, isCloseMarket, getDetail, fetchMaintainSymbol } = SymbolMaintainUtils;
/**
 * `of` and `throwError` deliver as soon as they are subscribed to, so callers can check the result
 * on the next line without waiting.
 */
const poll = (response: Observable<unknown>) => {
  vi.spyOn(Network, 'get').mockReturnValue(response);
  fetchMaintainSymbol();
};

// The patterns below match real sentences, so the texts must be loaded before any of them is
// looked up.
beforeAll(async () => {
  setDependenciesForTests('http://127.0.0.1');
  await loadTexts();
});

test('starts polling every 30 seconds with the first call', () => {
  // The clock must be faked before the first call, because the constructor starts its interval
  // then.
  vi.useFakeTimers();
  const get = vi.spyOn(Network, 'get').mockReturnValue(of(statuses));
  expect(isMaintain()).toBe(false);
  expect(get).toHaveBeenCalledTimes(1);
  // A minute holds two periods of 30 seconds: one poll at the start and two by the timer make
  // three.
  vi.advanceTimersByTime(minute);
  expect(get).toHaveBeenCalledTimes(3);
  // The interval belongs to the fake clock, so it doesn't disturb the later tests.
  vi.useRealTimers();
  expect([maintained, stock, closedOnly, running].map(isMaintain)).toEqual([true, true, false, false]);
  expect([maintained, stock, closedOnly, running].map(isCloseMarket)).toEqual([false, true, true, false]);
});

const tagRules = { us_token_contract: { non_trading_i18n_key: 'us_stock_market_closed' } };
test.each<[string, Omit<MaintenanceQuery, '$st'>, RegExp]>([
  ['a running pair', { symbol: running }, /^$/],
  ['a pair whose market alone is closed', { symbol: closedOnly }, /^$/],
  ['no pair', { symbol: undefined }, /^$/],
  [
    'a futures grid, which can wait',
    { symbol: stock, botType: 'future_grid_v4', trend: 'short' },
    /bot can't start before it opens/,
  ],
  [
    'a spot grid, which can not wait',
    { symbol: stock, botType: 'grid', tagRules },
    /^The US stock market is closed/,
  ],
  ['a stock without a text for its tag', { symbol: stock }, /^This market is closed/],
  [
    'a stock among other pairs',
    { symbol: [running, stock], isManualTrade: true },
    /^AAPLX\/USDT: This market is closed/,
  ],
  ['a futures grid', { symbol: perpetual, botType: 'future_grid_v4' }, /^This pair is under maintenance/],
  ['a group', { symbol: [running, maintained], isGroup: true, isManualTrade: true }, /^A pair of this group/],
  [
    'the second of three',
    { symbol: [running, maintained, perpetual], isManualTrade: true },
    /^DOT\/BTC can't/,
  ],
  ['a perpetual', { symbol: perpetual, isManualTrade: true }, /^BTC\/USDT Perp can't/],
  ['a coin-margined perpetual', { symbol: coinMargined, isManualTrade: true }, /^BTC Coin-M Perp can't/],
])('explains why trading is stopped: %s', (_, query, expected) => {
  // The order of checks in `getDetail` decides these cases: waiting for the market comes before
  // the closed market, and `isGroup` before the name of the pair.
  poll(of(statuses));
  expect(getDetail({ ...query, $st })).toMatch(expected);
});

// The response, and the number of crash reports: only invalid responses are reported.
test.each([
  ['a failed poll', throwError(() => ({ code: 500 })), 0],
  ['an invalid response', of({ list: [] }), 1],
])('after %s, no pair is blocked, but the lists keep their pairs', (_, response, reports) => {
  const report = vi.spyOn(crashReport, 'customReport').mockReturnValue();
  // Fills the sets and lists before the listener subscribes, so this poll isn't counted.
  poll(of(statuses));
  const listener = vi.fn();
  const unsubscribe = SymbolMaintainUtils.subscribeMaintain(listener);
  poll(response);
  expect(isMaintain(maintained) || isCloseMarket(stock)).toBe(false);
  // Emptying the sets calls no listeners, since the published lists haven't changed.
  expect(listener).not.toHaveBeenCalled();
  // Forms mark the pairs of this list. It keeps all pairs with `state` 2, so that the marks don't flicker.
  expect(SymbolMaintainUtils.getMaintainSymbol()).toHaveLength(4);
  expect(report).toHaveBeenCalledTimes(reports);

  // The next valid answer replaces the kept list of four pairs and reaches the listener again.
  poll(of([{ symbol: 'X/Y', state: 2 }]));
  expect(listener).toHaveBeenCalledExactlyOnceWith(['X/Y']);
  unsubscribe();
  poll(of(statuses));
  expect(listener).toHaveBeenCalledTimes(1);
});
