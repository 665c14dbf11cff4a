import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { requireList } from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import { notifyUserChange } from '@/network/user/userChange';
import { likeStateOf, useLike } from './likes';

const server = exchangeForTests();

/** The first post about a bot of the sandbox. The user hasn't liked it yet. */
const firstPost = async () => {
  const response = await firstValueFrom(
    sendQuery(`${hosts().kolFApi}/order_discuss_list`, { hm_order_id: '1001' }),
  );
  const [post = {}] = requireList(response, 'list');
  return { target: { kind: 'feed', id: String(post.feed_id) } as const, liked: likeStateOf(post) };
};

test('after several taps, the last state is sent; likes are reset for the next user', async () => {
  const { target, liked } = await firstPost();
  const { result } = renderHook(() => useLike(target, liked));
  const press = () => act(() => result.current.onPressLike());
  const displayedLike = () => [result.current.isLike, result.current.likeCount];

  press();
  expect(displayedLike()).toEqual([true, liked.count + 1]);
  press();
  press();
  expect(displayedLike()).toEqual([true, liked.count + 1]);
  await waitFor(async () =>
    expect((await firstPost()).liked).toEqual({ isLiked: true, count: liked.count + 1 }),
  );
  // A list loaded meanwhile already includes the user's like.
  const later = renderHook(() => useLike(target, { isLiked: true, count: liked.count + 1 }));
  expect(later.result.current.likeCount).toBe(liked.count + 1);

  act(notifyUserChange);
  expect(displayedLike()).toEqual([liked.isLiked, liked.count]);
});

test.each([
  ['reverts a like if the user is banned', 40300922, false],
  ['keeps a like if the post was deleted', 50001300, true],
])('%s', async (_, code, isLikeKept) => {
  // Pending likes are stored by id, so each case has its own. The server has no such post, and sends the simulated error.
  const target = { kind: 'feed', id: `any${code}` } as const;
  const { result } = renderHook(() => useLike(target, { isLiked: false, count: 0 }));
  await server.simulate('faults', { path: '/kolFApi/order_feed_like', kind: 'errorCode', code, times: 1 });
  act(() => result.current.onPressLike());
  expect(result.current.likeCount).toBe(1);
  // Waits for the rejection: before it, a like that will be kept looks the same.
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  await waitFor(() =>
    expect([result.current.isLike, result.current.likeCount]).toEqual([isLikeKept, Number(isLikeKept)]),
  );
});
