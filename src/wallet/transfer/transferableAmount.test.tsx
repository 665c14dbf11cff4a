import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { trialBalanceKey } from '@/futures/trialFund/trialBalance';
import { queryClient, sessionQueryKey } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { transferCoin } from './transfer';
import { useIsSharedMargin, useTransferableAmount } from './transferableAmount';

test('transfers the whole available balance, although another order has reserved margin meanwhile', async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  // Stops the sandbox's clock, so that prices stay the same.
  sandbox.clock.set(sandbox.clock.now(), true);
  signInForTests(sandbox.origin, signedIn);
  const order = { symbol: 'BTC.PERP/USDT', side: 'BUY', position_side: 'BOTH', amount: '0.01' };
  const limitOrder = { ...order, type: 'LIMIT', price: '20000' };
  // A position and an open order, which both need margin.
  await firstValueFrom(postCustomOrder({ ...order, type: 'MARKET_QTY' }));
  await firstValueFrom(postCustomOrder(limitOrder));
  const { result, unmount } = renderHook(() => useTransferableAmount('TRADER_ACCOUNT', 'USDT'));
  await waitFor(() => expect(Number(result.current)).toBeGreaterThan(0));
  // The position has cross margin, and shares the USDT of the account.
  const margins = renderHook(() => [
    useIsSharedMargin('TRADER_ACCOUNT', 'USDT'),
    useIsSharedMargin('TRADER_ACCOUNT', 'BTC'),
    // Transfers from the spot account add margin.
    useIsSharedMargin('BOT_ACCOUNT', 'USDT'),
  ]);
  await waitFor(() => expect(margins.result.current).toEqual([true, false, false]));
  margins.unmount();
  const displayedAmount = result.current ?? '';
  // The displayed amount is cut off after 8 decimals.
  expect(customAssets.read()?.balanceMap.USDT?.available).toContain(displayedAmount);
  // A server that counts trial funds as available.
  const balance = { coin: 'USDT', trial_amount: '10', transferable: '5' };
  act(() => void queryClient.setQueryData(sessionQueryKey(trialBalanceKey), { answer: [balance] }));
  await waitFor(() => expect(result.current).toBe('5'));
  await act(() => queries.refresh(trialBalanceKey));
  await waitFor(() => expect(result.current).toBe(displayedAmount));
  // Reserves more margin after the amount was displayed.
  await firstValueFrom(postCustomOrder(limitOrder));
  const wholeBalance = {
    from: 'TRADER_ACCOUNT',
    to: 'BOT_ACCOUNT',
    coin: 'USDT',
    amount: displayedAmount,
    // Transfers the current balance if it is lower than `amount`.
    isAll: true,
  } as const;
  // The callback reports the outcome to the user, which this test doesn't need.
  const outcome = await transferCoin(wholeBalance, () => {});
  const transferredAmount = outcome.status === 'accepted' ? Number(outcome.reply.amount) : 0;
  // The second limit order needs at most its value of 200 USDT as margin.
  expect(transferredAmount).toBeGreaterThan(Number(displayedAmount) - 200);
  expect(transferredAmount).toBeLessThan(Number(displayedAmount));
  await waitFor(() => expect(Number(result.current)).toBeLessThan(0.000_001));
  unmount();
  await sandbox.close();
});

test.each([
  ['a missing amount', { type: 'spot', list: [{ coin: 'USDT', free: Number.NaN }] }],
  ['a renamed spot account', { type: 'new_spot', list: [{ coin: 'USDT', free: '5' }] }],
])('returns NaN instead of loading forever with %s', async (_, group) => {
  // No server is needed: the balances come from the spy.
  signInForTests('http://127.0.0.1:9', signedIn);
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of({ bot_account: { detail: [group] } }));
  const { result, unmount } = renderHook(() => useTransferableAmount('BOT_ACCOUNT', 'USDT'));
  expect(result.current).toBeUndefined();
  await waitFor(() => expect(result.current).toBe('NaN'));
  unmount();
});
