import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { useApplyVirtualCoin } from './useApplyVirtualCoin';

exchangeForTests();

test('updates all pages after the user has applied for the demo currency', async () => {
  // Any key, such as "page", turns on the request. Without one, the hook only returns what another has loaded.
  const asking = renderHook(() => useApplyVirtualCoin('page'));
  const other = renderHook(() => useApplyVirtualCoin());
  await waitFor(() => expect(asking.result.current).toMatchObject({ isApplied: false, loading: false }));
  const outcome = await act(() => asking.result.current.applyVirtualCoin(() => {}));
  expect(outcome.status).toBe('accepted');
  await waitFor(() => expect(asking.result.current.isApplied).toBe(true));
  expect(other.result.current.isApplied).toBe(true);
});
