/*
 * Checks the account gate, the rule for restricted leveraged tokens and the starting values of a
 * quick order. All are called as plain functions without rendering, which works for
 * `useUserParams` because it calls no React hooks.
 */
import { expect, test, vi } from 'vitest';
import * as account from '@/account/state/accountInfo';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { checkTraderAccountEnable } from './futuresGate';
import { isRestrictedToken } from './useLeverageStuck';
import { useUserParams } from './useUserParams';

// The last column is matched against the dispatched actions as JSON, so `[]` means that the user
// stays on the page.
test.each([
  ['a guest', {}, 'PERP', false, /Sign/],
  ['no futures account', { userId: '1' }, 'PERP', false, /CreateUnifiedPage/],
  ['no futures account, but a spot order', { userId: '1' }, 'SPOT', true, /^\[\]$/],
  ['a futures account', { userId: '1', isEnableManualAccount: true }, 'PERP', true, /^\[\]$/],
])('%s', (_name, info, type, mayGoOn, page) => {
  vi.spyOn(account.accountInfo, 'read').mockReturnValue(info);
  const dispatch = vi.fn();
  const navigation = { dispatch, getState: () => undefined };
  expect(checkTraderAccountEnable(navigation, type)).toBe(mayGoOn);
  expect(JSON.stringify(dispatch.mock.calls)).toMatch(page);
  vi.restoreAllMocks();
});

// GALA3P is restricted because `GALA2P/USDT` is listed. GALA3M would need `GALA2M/USDT`, GALA2P is
// excluded by its ending, and BTC is unlimited by default.
test.each([
  ['GALA3P', true],
  ['GALA3M', false],
  ['GALA2P', false],
  ['BTC3P', false],
])('%s is restricted: %s', (base, isRestricted) => {
  const listed = new Set(['GALA2P/USDT', 'BTC2P/USDT']);
  expect(isRestrictedToken({ base, isLeverage: true }, listed)).toBe(isRestricted);
  // An empty list exempts no coin, so BTC3P now finds `BTC2P/USDT` and is restricted, too.
  expect(isRestrictedToken({ base, isLeverage: true }, listed, [])).toBe(isRestricted || base === 'BTC3P');
});

test('where there are no market orders, a limit goes through at once', () => {
  const form = {
    symbol: pairForTests('BTC/USDT', { precisionCost: 4 }),
    side: 'buy' as const,
    quantity: '',
    baseBalance: '1.239',
    quoteBalance: '10.12345',
    baseTotalBalance: '2',
    price: 100,
  };
  // A buying limit is 100 × 1.05 = 105, and the quote balance follows the pair's `precision`.
  expect(useUserParams({ ...form, market: 'unknown' })).toMatchObject({
    orderType: ExchangeOrderType.limit,
    tradeType: 'buy',
    curPrice: '105',
    quoteBalance: '10.12',
  });
  // Here the price stays 100, and `precisionCost` of 4 turns 10.12345 into 10.1234, not 10.1235.
  expect(useUserParams({ ...form, market: 'velkor.v2' })).toMatchObject({
    orderType: ExchangeOrderType.market,
    tradeType: 'cost',
    curPrice: '100',
    quoteBalance: '10.1234',
  });
});
