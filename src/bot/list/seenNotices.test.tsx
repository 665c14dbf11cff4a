/*
 * Checks the race between marking a bot's notices as seen and a request that was already under
 * way. The mocked request hands out subjects, so the test alone decides when each response
 * arrives.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { markAsSeen, useLeaderNotices, useNotices } from './leaderNotices';
import * as leaderNotifications from './leaderNotifications';

test('a transfer that the user has seen during a request does not appear again', async () => {
  setDependenciesForTests('http://127.0.0.1:9');
  const copy = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'grid_v5',
    status: 'open',
    copy_from: '2',
    copy_type: 'copy_trade',
    hm_order_data: { row: 3 },
  });
  botOrders.put(copy ? [copy] : []);
  const responses: Subject<Data>[] = [];
  vi.spyOn(leaderNotifications, 'fetchOrderNotificationList').mockImplementation(() => {
    const response = new Subject<Data>();
    responses.push(response);
    return response;
  });
  // Waits until request number `index` has been made, as its subject doesn't exist before. Both
  // responses carry the same `update_time` of 20, so the second one repeats the transfer that was
  // already seen.
  const respond = async (index: number) => {
    await waitFor(() => expect(responses).toHaveLength(index + 1));
    await act(async () => {
      responses[index]?.next({ 1: { invest_in: { amount: '5', update_time: 20 } } });
      responses[index]?.complete();
    });
  };
  const { result } = renderHook(() => {
    useLeaderNotices(['1']);
    return useNotices()['1'];
  });
  await respond(0);
  expect(result.current).toHaveProperty('invest_in');

  act(() => void queries.refresh(botQueryKey));
  await waitFor(() => expect(responses).toHaveLength(2));
  // Has to come between the second request and its response: that response then brings back a
  // transfer that was unseen when it was requested.
  act(() => markAsSeen('1'));
  expect(result.current).toEqual({});
  await respond(1);
  expect(result.current).toEqual({});
});
