/*
 * Follows one mounted hook from guest to signed-in user and back, with the account changed by
 * dispatched actions and the lists answered by the sandbox.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { dispatch } from '@/base/store/store';
import { AccountAction } from './accountInfo';
import { accountServersForTests } from './accountServersForTests';
import { useAppWhiteListInfo } from './useAppWhiteListInfo';

accountServersForTests();

test('features are available to signed-in users only, and disabled after a sign-out', async () => {
  dispatch(AccountAction.init, {});
  const { result } = renderHook(() => useAppWhiteListInfo());
  expect(result.current).toEqual({});
  act(() => void dispatch(AccountAction.signIn, { userId: '1' }));
  // One of the features that the sandbox unlocks.
  await waitFor(() => expect(result.current.futures_lite_bbo_white_list).toBe(true));
  act(() => void dispatch(AccountAction.signOut));
  // Checked without waiting: the lists must be gone as soon as the sign-out has rendered.
  expect(result.current).toEqual({});
});
