/*
 * Checks how much of a coin can leave an account, with the balance requests mocked so that no
 * server has to answer. Futures cases expect a decimal text, bot account cases the text "NaN"
 * where the amount can't be known.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { formatBalanceData } from '@/wallet/balances/balanceRows';
import { signedIn } from '../../../sandbox/core/signedIn';
import { useMovable } from './movable';

// Starting from 1000 free, a margin of 200 leaves 800, and a loss of 100.5 lowers that to 699.5. A
// gain of 50 adds nothing, and a margin of 1200 gives 0, not -200.
test.each([
  ['what positions keep stays', { total_initial_margin: '200' }, '800'],
  ['so does what they have lost', { total_initial_margin: '200', unrealized_pnl: '-100.5' }, '699.5'],
  ['a gain that is not taken cannot leave', { total_initial_margin: '200', unrealized_pnl: '50' }, '800'],
  ['without positions all can leave', {}, '1000'],
  ['more is kept than is there', { total_initial_margin: '1200' }, '0'],
])('from the futures account, %s', async (_, row, expected) => {
  signInForTests('http://127.0.0.1:9', signedIn);
  const balances = [{ coin: 'USDT', free: '1000', ...row }];
  const answer = formatBalanceData({ data: { trader: { balances } } });
  vi.spyOn(AssetAPILib, 'getBalanceV2$').mockReturnValue(of(answer));
  const { result, unmount } = renderHook(() => useMovable('TRADER_ACCOUNT', 'USDT'));
  await waitFor(() => expect(result.current).toBe(expected));
  unmount();
});

// In the second case the 5 USDT must not count, as no group has the type "spot".
test.each([
  ['an amount that is missing', { type: 'spot', list: [{ coin: 'USDT', free: Number.NaN }] }],
  ['a spot account by a new name', { type: 'new_spot', list: [{ coin: 'USDT', free: '5' }] }],
])('what can leave is unknown, but awaited no more, with %s', async (_, group) => {
  signInForTests('http://127.0.0.1:9', signedIn);
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of({ bot_account: { detail: [group] } }));
  const { result, unmount } = renderHook(() => useMovable('BOT_ACCOUNT', 'USDT'));
  // `undefined` means still loading, so it has to give way to "NaN" once the balances have
  // arrived.
  expect(result.current).toBeUndefined();
  await waitFor(() => expect(result.current).toBe('NaN'));
  unmount();
});
