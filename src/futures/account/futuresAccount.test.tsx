/*
 * Tests the futures account from an order to what the hooks return, mostly against a sandbox
 * server that is started anew for each test. Orders lead to pushes and new responses, and several
 * tests force an awkward order of the two. The tests of merging call the parsing functions
 * directly with small records instead, so that they control exactly which fields a push or
 * response contains.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import * as requests from '@/futures/requests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { isWebSocketPosition } from './customAsset';
import { refreshAccountDetail, useCustomAssets, usePosition } from './futuresAccount';
import { mergeAccountPush, toCustomAsset } from './parseAccount';

let sandbox: Sandbox;
/**
 * The functions below read this variable when called, so a test can sign out by changing it and
 * then calling `notifyUserChange`.
 */
let userId: string | undefined;
beforeEach(async () => {
  sandbox = await startSandbox();
  userId = '10000001';
  setDependenciesForTests(sandbox.origin, {
    ...signedIn,
    getUserId: () => of(userId),
    registerUserId: () => of(userId),
  });
});
afterEach(() => {
  // The account is kept outside of the components, so without this the next test could start with
  // the positions of this one.
  notifyUserChange();
  return sandbox.close();
});

const buy = (symbol: string, spending: string) =>
  firstValueFrom(postCustomOrder({ symbol, spending, side: 'BUY', type: 'MARKET', position_side: 'BOTH' }));

test('shows a new position immediately, re-renders only its subscribers, and is empty for the next user', async () => {
  await buy('BTC.PERP/USDT', '500');
  const { result } = renderHook(() => useCustomAssets());
  await waitFor(() => expect(result.current?.positions).toHaveLength(1));
  const [btc] = result.current?.positions ?? [];
  if (!btc) throw new Error('There is no position');

  // Counts the renders of this hook alone: the other one has to render when the second position
  // arrives.
  let renderCount = 0;
  const position = renderHook(() => {
    renderCount += 1;
    return usePosition(btc.position_id);
  });
  await act(() => buy('ETH.PERP/USDT', '500'));
  await waitFor(() => expect(result.current?.positions).toHaveLength(2));
  expect(result.current?.balanceMap.USDT?.assets).toMatch(/^\d/);
  const known = position.result.current;
  expect(known?.symbol).toBe('BTC.PERP/USDT');
  // A few renders while the position loads, but none for the other position.
  expect(renderCount).toBeLessThanOrEqual(3);

  // The id has to change before the notification, so that whoever then asks for the user gets
  // none.
  userId = undefined;
  act(notifyUserChange);
  // Deliberately without `waitFor`: the previous user's account has to disappear at once, not
  // after the next response.
  expect(result.current).toBeUndefined();
  expect(position.result.current).toBeUndefined();
});

test('keeps a position that was pushed while an older response was pending', async () => {
  const { result } = renderHook(() => useCustomAssets());
  await waitFor(() => expect(result.current?.positions).toEqual([]));
  // After the first push, the stream is connected.
  await buy('ETH.PERP/USDT', '500');
  await waitFor(() => expect(result.current?.positions).toHaveLength(1));

  // Creates the race step by step: the response is held back, a purchase is pushed meanwhile, and
  // only then does the older response arrive.
  const releaseResponse = holdResponse('/futureApiHostV2/account');
  refreshAccountDetail();
  await releaseResponse.held;
  await buy('BTC.PERP/USDT', '500');
  await waitFor(() => expect(result.current?.positions).toHaveLength(2));
  await act(async () => releaseResponse());
  // The older response only knows the ETH position. The count stays at 2 because `readAccount`
  // applies the pushes of that time again after it.
  expect(result.current?.positions).toHaveLength(2);
});

test('a push updates the positions that it contains: the leverage stays, other derived values become undefined', () => {
  // Pushes contain only the fields of `row`, responses also the derived ones.
  const row = { symbol: 'BTC.PERP/USDT', position_side: 'LONG', qty: '1', avg_price: '68234' };
  const derived = { leverage: '10', margin_rate: '0', init_margin: '1', value: '1', unrealized_pnl: '0' };
  const read = { ...row, ...derived, unrealized_pnl_rate: '0', maint_price: '62000' };
  // The ids say what the push below does to each position. It doesn't mention `other`, which
  // therefore keeps its derived values.
  const account = toCustomAsset({
    positions: ['grown', 'closed', 'other'].map((position_id) => ({ ...read, position_id })),
  });
  // A quantity of 0 removes `closed`. `grown` goes from 1 to 2 and loses its liquidation price,
  // although the push repeats the old 62000. `new` is added at the end.
  const after = mergeAccountPush(
    {
      positions: [
        { ...row, position_id: 'grown', qty: '2', maint_price: '62000' },
        { ...row, position_id: 'closed', qty: '0' },
        { ...row, position_id: 'new' },
        // Ignored until the next response, as its pair is missing.
        { position_id: 'nowhere', qty: '1' },
      ],
    },
    account,
  );
  // After a change of its size, a position has no liquidation price until the next response, even if the push contains one.
  expect(after.positions).toMatchObject([
    { position_id: 'grown', positionQuantity: '2', leverage: '10', maint_price: undefined },
    { position_id: 'other' },
    { position_id: 'new', leverage: undefined },
  ]);
  // `true` for positions that lack derived values.
  expect(after.positions.map(isWebSocketPosition)).toEqual([true, false, true]);
});

test('a response restores the margin rate after pushes, even if it equals the last response', () => {
  const row = { position_id: '1', symbol: 'BTC.PERP/USDT', position_side: 'LONG', avg_price: '68234' };
  const derived = { leverage: '10', margin_rate: '0.05', init_margin: '1', value: '1', unrealized_pnl: '0' };
  // The quantity is 3 here, then 2 and 3 in the pushes, so the account ends at the size of the
  // response, but without its margin rate.
  const response = { positions: [{ ...row, ...derived, qty: '3', unrealized_pnl_rate: '0' }] };
  // Pushes that arrive during a request are applied again after its response, which can already contain these trades.
  const account = ['2', '3'].reduce(
    (last, qty) => mergeAccountPush({ positions: [{ ...row, qty }] }, last),
    toCustomAsset(response),
  );
  expect(account.positions).toMatchObject([{ positionQuantity: '3', marginRate: undefined }]);
  // Applies the same response a second time. If it were skipped as unchanged, the rate of 0.05
  // would stay undefined.
  expect(toCustomAsset(response, account).positions).toMatchObject([{ marginRate: '0.05', leverage: '10' }]);
});

test('has complete data of a new position right after the order, so that exits can be set', async () => {
  const { result } = renderHook(() => useCustomAssets());
  await waitFor(() => expect(result.current?.positions).toEqual([]));
  // The position may first appear as `[true]`, from the push. `waitFor` gives up after a second by
  // default, long before the poll at 10 seconds, so the complete response has to come from a
  // request that the order caused.
  await buy('BTC.PERP/USDT', '500');
  // `false`: the position isn't only known from a push, but from a complete response.
  await waitFor(() => expect(result.current?.positions.map(isWebSocketPosition)).toEqual([false]));
});

test('does not show an empty account after a response without positions', async () => {
  await buy('BTC.PERP/USDT', '500');
  // Code 0 means success, but the response contains no data.
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/account',
    kind: 'errorCode',
    code: 0,
    times: 1,
  });
  // Records the count of each render, as an empty account that is shown only briefly would escape
  // a check of the final state. Undefined is allowed, as it means loading.
  const positionCounts: (number | undefined)[] = [];
  renderHook(() => positionCounts.push(useCustomAssets()?.positions.length));
  // Enough time for the faulty response to arrive.
  await new Promise((resolve) => setTimeout(resolve, 300));
  // The fault applies to one request only, so this one succeeds, without waiting for the next
  // poll.
  act(refreshAccountDetail);
  await waitFor(() => expect(positionCounts.at(-1)).toBe(1));
  expect(positionCounts).not.toContain(0);
});

// Each of these replies has a sign of an account: a position mode, or a list that is null. The
// reply in the test above has none and is ignored.
test.each([{ position_mode: 'BUYSELL' }, { balances: null }, { positions: null }])(
  'shows an empty account for new users whose response is %o',
  async (reply) => {
    vi.spyOn(requests, 'queryFutures').mockReturnValue(of(reply));
    const { result } = renderHook(() => useCustomAssets());
    await waitFor(() => expect(result.current).toMatchObject({ positions: [], balances: [] }));
  },
);

test('calculates size and average price from the orders if the account response omits them', async () => {
  const symbol = 'BTC.PERP/USDT';
  const read = async () => {
    const { result, unmount } = renderHook(() => useCustomAssets());
    act(refreshAccountDetail);
    // A size that is undefined or "NaN" contains no digit, so this waits for a real number.
    await waitFor(() => expect(result.current?.positions[0]?.positionQuantity).toMatch(/\d/));
    unmount();
    const { positionQuantity, avgPrice } = result.current?.positions[0] ?? {};
    return [positionQuantity, avgPrice].map(Number);
  };
  // Two purchases with a price change by the factor 1.1 in between, then a partial sale: neither
  // the last order nor the sum of the purchases gives the right size.
  await buy(symbol, '500');
  await sandbox.simulate('price', { coin: 'BTC', factor: 1.1 });
  await buy(symbol, '300');
  const part = { symbol, amount: '0.003', side: 'SELL', type: 'MARKET_QTY', position_side: 'BOTH' } as const;
  await firstValueFrom(postCustomOrder(part));
  const [quantity = 0, price = 0] = await read();
  // Drops the account of the first reading, so that the second can't take the size from it.
  act(notifyUserChange);
  // From now on, responses omit uncertain fields such as the position's size.
  await sandbox.simulate('responses', { kind: 'noAssumedFields' });
  const [calculatedQuantity, calculatedPrice] = await read();
  // Allows for rounding: the sizes may differ by less than 0.000000005, the prices by less than
  // 0.00005.
  expect(calculatedQuantity).toBeCloseTo(quantity, 8);
  expect(calculatedPrice).toBeCloseTo(price, 4);
});
