/*
 * Renders the hook at a public and at a private address while the account is unknown, then makes
 * it known.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { useArePagesReady } from './useArePagesReady';

test("a private page waits for the account after a reload, other pages don't", () => {
  const readyAt = (path: string) => {
    // The hook reads the address only in its first render, so it must be set before.
    globalThis.history.replaceState(null, '', path);
    return renderHook(useArePagesReady).result;
  };
  expect(readyAt('/market').current).toBe(true);
  const wallet = readyAt('/MyWalletPage');
  expect(wallet.current).toBe(false);
  act(() => dispatch(AccountAction.init, { userId: '1' }));
  expect(wallet.current).toBe(true);
});
