/*
 * Checks the paging of the cashflow hook against a sandbox server, by opening and closing a small
 * position and loading the resulting records page by page.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { useTradeCashflow } from './CashflowList';

/**
 * `more` is spread last, so a test can also override the defaults.
 */
const order = (more: Data) =>
  firstValueFrom(postCustomOrder({ symbol: 'BTC.PERP/USDT', type: 'MARKET_QTY', amount: '0.01', ...more }));

test('lists all profits and fees over several pages', async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1, 12) });
  onTestFinished(() => sandbox.close());
  // Has to run before the first order, which would otherwise not be sent to the sandbox.
  setDependenciesForTests(sandbox.origin, signedIn);
  // Stops the clock, so that the price doesn't change between the orders.
  sandbox.clock.set(sandbox.clock.now(), true);
  await order({ side: 'BUY', position_side: 'BOTH' });
  // Closes the long position. In one-way mode, only such orders name its side.
  await order({ side: 'SELL', position_side: 'LONG' });
  // Two orders leave three records, so a limit of 2 forces a second page: 2 records first, then 1.
  const { result } = renderHook(() => useTradeCashflow({ limit: 2 }));
  await waitFor(() => expect(result.current.listData).toHaveLength(2));
  act(() => result.current.loadMore());
  await waitFor(() => expect(result.current.hasMore).toBe(false));
  // Closing at once loses the spread.
  expect(result.current.listData?.map(({ type }) => type).toSorted()).toEqual(['fee', 'fee', 'profit']);
  // Fees are negative amounts, and so is the result of the trade here.
  expect(result.current.listData?.every(({ amount }) => Number(amount) < 0)).toBe(true);
});
