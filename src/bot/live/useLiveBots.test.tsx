/*
 * Checks which push messages make the lists of bots load again, and what incomplete messages do to
 * a known bot. Most tests render `useLiveBots` next to a query under `botQueryKey` and count the
 * calls of its query function: the first call is the initial load, and further ones are refreshes.
 * Messages enter through a replaced account stream and then take the real path through
 * `useLiveBots` into `botOrders`. The tests wait for the initial load before they push, so that it
 * can't be mistaken for a refresh. The last test covers the log of displayed bots instead.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of, Subject } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { accountStream$, missedUpdates$ } from '@/account/stream/accountStream';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useLoggedPushes } from '@/bot/list/useLoggedPushes';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Log } from '@/network/log/Log';
import { useQuery } from '@/network/query/useQuery';
import { botOrders, botQueryKey } from './botOrders';
import { useLiveBots } from './useLiveBots';

// Vitest moves this call above the imports, so the factory can't use the `Subject` imported at the
// top and loads its own. The imported streams keep their declared types, hence the casts to
// `Subject` where the tests emit.
vi.mock('@/account/stream/accountStream', async () => {
  const { Subject: News } = await import('rxjs');
  return { accountStream$: new News(), missedUpdates$: new News<void>() };
});
// No server runs at this address: the tests emit push messages themselves.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('refreshes the lists once after missed push messages', async () => {
  const ask = vi.fn(() => of(['1']));
  const list = { key: [...botQueryKey, 'running'], queryFn: ask };
  // Two views use the hook at once. They share one subscription to the changes, so a single signal
  // must not refresh once per view.
  const views = [1, 2].map(() =>
    renderHook(() => {
      useLiveBots();
      return useQuery(list).data;
    }),
  );
  await waitFor(() => expect(views[1]?.result.current).toEqual(['1']));
  expect(ask).toHaveBeenCalledTimes(1);
  // A different answer shows that the refresh also reaches the views, and not just the query
  // function.
  ask.mockReturnValue(of(['1', '2']));
  (missedUpdates$ as Subject<void>).next();
  await waitFor(() => expect(views[1]?.result.current).toEqual(['1', '2']));
  expect(ask).toHaveBeenCalledTimes(2);
});

test('refreshes the lists when a bot starts elsewhere or closes, but not when it trades', async () => {
  const ask = vi.fn(() => of(['7']));
  const { result } = renderHook(() => {
    useLiveBots();
    return useQuery({ key: [...botQueryKey, 'ends'], queryFn: ask }).data;
  });
  await waitFor(() => expect(result.current).toEqual(['7']));
  // `status` decides whether the bot is running, and `create_time` whether an unknown bot is the
  // latest one. Only the latest counts as newly started.
  const push = (status: string, profit: string, id = '7', create_time = 2) =>
    (accountStream$ as Subject<unknown>).next({
      channel: 'hm_order',
      data: {
        hm_order_id: id,
        hm_order_type: 'grid_v5',
        create_time,
        base: 'BTC',
        quote: 'USDT',
        status,
        hm_order_data: { grid_profit: profit },
      },
    });
  // `botOrders` doesn't have this bot yet, so it counts as new.
  push('open', '1');
  await waitFor(() => expect(ask).toHaveBeenCalledTimes(2));
  // The bot is known by now and still running, so a new profit doesn't move it to another list.
  push('open', '2');
  // An older bot on a page that isn't loaded.
  push('open', '1', '6', 1);
  // Longer than the delay of a refresh.
  await new Promise((later) => setTimeout(later, 400));
  expect(ask).toHaveBeenCalledTimes(2);
  // The bot goes from running to closed, which is a move and causes the third call.
  push('canceled', '2');
  await waitFor(() => expect(ask).toHaveBeenCalledTimes(3));
});

/**
 * Each row has a label for the test name, and the fields that a message contains besides id and
 * status. The two tests below use the rows for an unknown and for a known bot.
 */
const incompletePushes: [string, object][] = [
  ['only the state', {}],
  ['no type', { hm_order_data: { grid_profit: '5' } }],
  ['an empty record', { hm_order_type: 'grid_v5', hm_order_data: {} }],
  ['no record', { hm_order_type: 'grid_v5', hm_order_data: null }],
];

test.each(incompletePushes)(
  'refreshes the lists once for an unknown bot whose push message contains %s',
  async (what, record) => {
    const ask = vi.fn(() => of([what]));
    const { result } = renderHook(() => {
      useLiveBots();
      return useQuery({ key: [...botQueryKey, 'unknown', what], queryFn: ask }).data;
    });
    await waitFor(() => expect(result.current).toBeDefined());
    // The id contains the label because the ids already searched for are remembered. With one id
    // for all rows, the later rows would not refresh anything.
    const push = () =>
      (accountStream$ as Subject<unknown>).next({
        channel: 'hm_order',
        data: { hm_order_id: `new, with ${what}`, status: 'open', ...record },
      });
    push();
    await waitFor(() => expect(ask).toHaveBeenCalledTimes(2));
    // The id has been searched for once, so repeating the message must not cause a third call.
    push();
    // Longer than the delay of a refresh.
    await new Promise((later) => setTimeout(later, 400));
    expect(ask).toHaveBeenCalledTimes(2);
  },
);

test.each(incompletePushes)('marks a bot as closed if the push message contains %s', async (_, record) => {
  const ask = vi.fn(() => of(['9']));
  renderHook(() => {
    useLiveBots();
    // The key differs for each row, so every row starts with a load of its own.
    return useQuery({ key: [...botQueryKey, JSON.stringify(record)], queryFn: ask });
  });
  const push = (data: object) =>
    (accountStream$ as Subject<unknown>).next({ channel: 'hm_order', data: { hm_order_id: '9', ...data } });
  const running = { hm_order_type: 'grid_v5', base: 'BTC', quote: 'USDT', create_time: 9, status: 'open' };
  // Starts bot 9 with the values that the incomplete message must preserve. This start causes the
  // second call.
  push({ ...running, hm_order_data: { top: '70', grid_profit: '5' } });
  await waitFor(() => expect(ask).toHaveBeenCalledTimes(2));
  // The status is applied, whereas an empty type or an empty record is left out before merging. So
  // `high` stays 70 and the profit stays 5.
  push({ status: 'canceled', ...record });
  expect(botOrders.get('9')).toMatchObject({
    isRunning: false,
    exchangeGridV5Order: { high: 70, gridProfitOriginal: 5 },
  });
  // Closing moves the bot, so the lists are loaded again even though the message was incomplete.
  await waitFor(() => expect(ask).toHaveBeenCalledTimes(3));
});

test('logs each change of a displayed bot, also for incomplete push messages', () => {
  const logged = vi.spyOn(Log, 'i').mockImplementation(() => {});
  // Restores the log even if an expectation fails, so later tests don't run with a silenced one.
  onTestFinished(() => logged.mockRestore());
  const order = { hm_order_id: '9', hm_order_type: 'grid_v5', base: 'BTC', quote: 'USDT', hm_order_data: {} };
  const bot = convertToExchangeOrder({ ...order, hm_order_data: { grid_profit: '1' } });
  // The conversion can return nothing, in which case there is no bot to store.
  botOrders.put(bot ? [bot] : []);
  renderHook(() => useLoggedPushes([ExchangeOrderType.gridV5], ['9']));
  // Only bot 9 is displayed. Its push message has no type, and the id as a number.
  for (const data of [{ hm_order_id: 9, status: 'open' }, { hm_order_id: '10' }])
    (accountStream$ as Subject<unknown>).next({ channel: 'hm_order', data });
  // `ignoreOrderUpdated` is true for bots that the filter of the list excludes.
  expect(logged.mock.calls).toEqual([
    ['bot', expect.stringContaining('order: 9, ignoreOrderUpdated: false')],
  ]);
});
