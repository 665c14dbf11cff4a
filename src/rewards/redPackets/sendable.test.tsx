/*
 * Tests the hooks for limits and sendable coins with mocked responses, waiting until each hook
 * settles on the expected value.
 */
import { act, renderHook } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { Network } from '@/network/request/Network';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { useLimitAmount, useSendableCoins } from './sendable';

shareExchangeForTests();

test('a maximum of 0 means no limit', async () => {
  vi.spyOn(Network, 'getCDN').mockReturnValue(of({ default: { min: '1', max: '0' } }) as never);
  const { result } = renderHook(useLimitAmount);
  // `toEqual` ignores keys that are undefined, so `max` may be absent or undefined, but not "0".
  await vi.waitFor(() => expect(result.current.default).toEqual({ min: '1' }));
});

test('the list of coins to send is unknown, not empty, until the server has returned all balances', async () => {
  const respondWith = (has_more: boolean) =>
    vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(
      of({
        // All coins of the first page are in orders.
        bot_account: {
          detail: [{ type: 'spot', timestamp: 1, list: [{ coin: 'BTC', assets: '1', free: '0' }], has_more }],
        },
      }),
    );
  // With `has_more` set, the remaining balances can't be loaded, so the list stays incomplete.
  vi.spyOn(AssetAPILib, 'getBalancesFullDetail').mockReturnValue(throwError(() => new Error('offline')));
  respondWith(true);
  // The hook returns whether the balances are loading, and the coins.
  const { result } = renderHook(useSendableCoins);
  // BTC has nothing free and is filtered out. The empty result of an incomplete list is reported
  // as undefined.
  await vi.waitFor(() => expect(result.current).toEqual([false, undefined]));
  respondWith(false);
  // The new mock only matters for a new request, which this refresh triggers.
  act(RefreshBalancesFull);
  await vi.waitFor(() => expect(result.current).toEqual([false, []]));
});
