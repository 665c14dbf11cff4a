import { act, renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as toasts from '@/component/toast/toast';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useWalletDegenLike } from './likes';

beforeEach(() => setDependenciesForTests('http://localhost'));
afterEach(() => vi.restoreAllMocks());

const rejection = (code: number) => throwError(() => ({ code, message: 'no' }));

// Each case has the trade, the error code of the response, the displayed state, and the number of error messages. 40012400 means
// that the server rejects the like. The titles also serve as ids of the trades, as pending likes are kept by id.
test.each([
  [
    'increases the number of likes',
    { user_like: false, like_count: 3 },
    undefined,
    { isLike: true, likeCount: 4 },
    0,
  ],
  [
    'never shows a negative number',
    { user_like: true, like_count: 0 },
    undefined,
    { isLike: false, likeCount: 0 },
    0,
  ],
  [
    'reverts a failed like with a message',
    { user_like: false, like_count: 3 },
    500,
    { isLike: false, likeCount: 3 },
    1,
  ],
  [
    'reverts a rejected like without a message',
    { user_like: false, like_count: 3 },
    40012400,
    { isLike: false, likeCount: 3 },
    0,
  ],
])('%s', async (trade_id, likeState, code, expected, toastCount) => {
  const toast = vi.spyOn(toasts, 'toast');
  const post = vi.spyOn(Network, 'post').mockReturnValue((code ? rejection(code) : of({})) as never);
  const { result } = renderHook(() => useWalletDegenLike({ trade_id, ...likeState }));
  act(() => result.current.onPressLike());
  await waitFor(() => expect(result.current).toMatchObject(expected));
  expect(post.mock.calls.map(([{ data }]) => data)).toEqual([{ trade_id, user_like: !likeState.user_like }]);
  expect(toast).toHaveBeenCalledTimes(toastCount);
});
