/*
 * Runs the offer and permission hooks against a sandbox server, signed in because both load
 * nothing for guests. The coin is switched first; the fault is set up afterwards, before the
 * permission hook mounts and sends its request.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { useSLendPermission, useSLendProducts } from './loanOffers';

test('never shows the offers of another coin, and returns the error if the permission fails to load', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  const { result, rerender } = renderHook(({ base }) => useSLendProducts(true, base), {
    initialProps: { base: 'BTC' },
  });
  // A function, so that each call reads the latest render; a stored array would keep the first
  // one.
  const names = () => result.current.products.map(({ product_id }) => product_id);
  await waitFor(() => expect(names()).toEqual(['BTC-7', 'BTC-30', 'BTC-90']));
  // The two loan-to-value ratios that users can choose from.
  expect(result.current.modeRules).toHaveLength(2);
  rerender({ base: 'ETH' });
  // Checked without waiting: the coin is part of the query key, so the BTC rows must be gone in
  // the very first ETH render.
  expect(names()).toEqual([]);
  await waitFor(() => expect(names()).toEqual(['ETH-7', 'ETH-30', 'ETH-90']));

  await sandbox.simulate('faults', {
    path: '/FM_HOST/structured_lend/application/',
    kind: 'errorCode',
    code: 7,
    times: 1,
  });
  const permission = renderHook(() => useSLendPermission(true)).result;
  // Empty while loading, later the error's text.
  expect(permission.current).toBe('');
  await waitFor(() => expect(permission.current).toMatch(/Code: 7/));
});
