/*
 * Tests the feed of the home page through its hook, and the cards and grouping of rows separately.
 * `Network.get` is replaced by a function that finds a responder by the last part of the URL, so
 * everything between the request and the resulting rows is the real code. Each test fills in
 * `responses`, renders, and then waits for the keys of the rows. The order of steps matters in
 * many tests, since responders are replaced between two loads to see what is kept.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import { delay, type Observable, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { EventType, HomePageEvent } from '@/base/route/HomePageEvent';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { parseOrderFeedDiscoverData } from '@/community/feed/feedItem';
import { Network } from '@/network/request/Network';
import type { RequestOptions } from '@/network/request/RequestOptions';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { CopyBotCard, CopyBotCardCopedStatusView } from './CopyBotCard';
import { groupIntoTiles } from './feedRows';
import { useHomeFeed } from './useHomeFeed';

/**
 * Entry as the server sends it, with numbers partly as strings. `changedFields` comes last and can
 * override each default.
 */
const bot = (id: string, changedFields: object = {}) => ({
  type: 'trading_bot',
  data: {
    hm_order_id: id,
    hm_order_type: 'grid_v5',
    bot_name: `Bot ${id}`,
    rota: '0.05',
    invest_num: 3,
    invest_num_amount: '900',
    investment_token: 'USDT',
    ...changedFields,
  },
});

type Responder = (query: Record<string, unknown>) => Observable<unknown>;
const rejectRequest = () => throwError(() => ({ code: 1, message: 'No' }));
/**
 * Read anew for each request, so a test can change the answers while a hook is mounted.
 */
let responses: Record<string, Responder> = {};
const onRequest = vi.fn();

/** Signs in, which also clears cached responses, like a restart of the app. */
const start = () => signInForTests('http://localhost', {});

beforeEach(() => {
  start();
  onRequest.mockClear();
  // All other requests are rejected until a test adds a responder for them.
  responses = { binding_kol: () => of({}) };
  StorageUtils.remove(LocalStorageKey.KEY_HOME_FEED_TAB);
  const get = ({ url, data }: RequestOptions): Observable<unknown> => {
    // For example, a URL that ends in "/discover_feed" is answered by `responses.discover_feed`.
    const name = url.split('/').at(-1) ?? '';
    const query = isRecord(data) ? data : {};
    onRequest(name, query);
    // The delay makes answers arrive after the first render, so loading states can be observed.
    // RxJS doesn't delay errors: rejections arrive at once.
    return (responses[name] ?? rejectRequest)(query).pipe(delay(1));
  };
  vi.spyOn(Network, 'get').mockImplementation(get as typeof Network.get);
});

const keysOf = (rows: readonly { key: string }[] | undefined) => rows?.map(({ key }) => key);

test('loads page by page until the end, and starts again on refresh', async () => {
  // The first request has no token and gets "b" for the next page. The 0 on the second page ends
  // the feed.
  responses.discover_feed = ({ page_token }) =>
    of(
      page_token
        ? { list: [bot('1'), bot('2')], next_page_token: 0 }
        : { list: [bot('1')], next_page_token: 'b' },
    );
  const { result } = renderHook(useHomeFeed);
  await waitFor(() => expect(keysOf(result.current.items)).toEqual(['trading_bot/1']));
  act(result.current.loadMore);
  // Duplicates on the next page are dropped.
  await waitFor(() => expect(keysOf(result.current.items)).toEqual(['trading_bot/1', 'trading_bot/2']));
  // The second page was the last: nothing is requested.
  act(result.current.loadMore);
  responses.discover_feed = () => of({ list: [bot('9')] });
  // If the call of `loadMore` at the end of the feed had sent a request, the count below would be
  // four instead of three.
  await act(result.current.refresh);
  expect(keysOf(result.current.items)).toEqual(['trading_bot/9']);
  // "beginner" is the first tab.
  const firstTabRequests = onRequest.mock.calls.filter(([, { sort }]) => sort === 'beginner');
  // Two pages, and the first one again after the refresh.
  expect(firstTabRequests).toHaveLength(3);
});

test("shows the stored feed while offline, without the user's likes", async () => {
  // Liked in the response, so that the check for `isLiked` below fails if the like is stored too.
  const post = {
    type: 'trading_bot_feed',
    data: { feed_id: 'f', user_id: '7', content: 'Hi', is_like: true },
  };
  responses.discover_feed = () => of({ list: [bot('5'), post] });
  const firstFeed = renderHook(useHomeFeed);
  await waitFor(() => expect(firstFeed.result.current.items).toHaveLength(2));
  firstFeed.unmount();
  // Empty responses are not stored.
  responses.discover_feed = () => of({ list: [] });
  // `result.current` keeps its last value after unmounting, so `refresh` can still be called.
  await act(firstFeed.result.current.refresh);
  // From here on, the request for the feed is rejected, which stands for being offline.
  delete responses.discover_feed;
  // The second start shows that the first one, without a response, has kept the stored feed.
  for (const time of [1, 2]) {
    // With the cached responses gone, the rows can only come from the storage.
    start();
    const { result, unmount } = renderHook(useHomeFeed);
    await waitFor(() =>
      expect(keysOf(result.current.items), `start ${time}`).toEqual([
        // The notice that the feed is outdated.
        'stale',
        'trading_bot/5',
        'trading_bot_feed/f',
      ]),
    );
    expect(JSON.stringify(result.current.items)).toContain('"isLiked":false');
    unmount();
  }
});

// Id of the expert who invited the user (undefined if the request fails), last tab, and expected tab.
test.each([
  ['starts users who were invited by an expert on the tab of experts', 'e1', undefined, 'kol'],
  ['restores the last tab', 'e1', 'hot', 'hot'],
  ['leaves a tab that is no longer offered', '', 'kol', 'beginner'],
  ['omits the tab of experts after an error', undefined, 'kol', 'beginner'],
])('%s', async (_, binding_kol_id, last, tab) => {
  // An empty id is a successful answer for a user without such an expert, unlike `undefined`,
  // which makes the request fail.
  responses.binding_kol = () => (binding_kol_id === undefined ? rejectRequest() : of({ binding_kol_id }));
  if (last) StorageUtils.setString(LocalStorageKey.KEY_HOME_FEED_TAB, last);
  const { result } = renderHook(useHomeFeed);
  // No tab is chosen before the answer about the expert arrives, so users don't see one tab and
  // then jump to another.
  expect(result.current).toMatchObject({ tab: '', items: undefined });
  await waitFor(() => expect(result.current.tab).toBe(tab));
  // The first tab.
  act(() => HomePageEvent.instance.sendCommand({ type: EventType.setIndex, value: 0 }));
  expect(result.current.tab).toBe('beginner');
});

test('shows a tab for subscriptions once there are any', async () => {
  let subscribed: object[] = [];
  // `subscribed` is read at the time of the request, so assigning it later changes the next
  // answer.
  responses.discover_feed = ({ sort }) => of({ list: sort === 'subscribed' ? subscribed : [bot('1')] });
  StorageUtils.setString(LocalStorageKey.KEY_HOME_FEED_TAB, 'subscribed');
  const { result } = renderHook(useHomeFeed);
  // The stored tab has nothing to show yet, so the bot of another tab appears.
  await waitFor(() => expect(keysOf(result.current.items)).toEqual(['trading_bot/1']));
  subscribed = [bot('8')];
  await act(result.current.refresh);
  // The refresh alone changes the tab; no command is sent.
  await waitFor(() => expect(result.current.tab).toBe('subscribed'));
  expect(keysOf(result.current.items)).toEqual(['trading_bot/8']);
});

test('offers to write a post among posts, but not among announcements', async () => {
  StorageUtils.setString(LocalStorageKey.KEY_HOME_FEED_TAB, 'find');
  // Both tabs get the same post, so the row for writing is the only difference between them.
  responses.content_list = () =>
    of({ results: [{ type: 'kol_content_info', result: { content_id: '1', user_id: '7', content: 'Hi' } }] });
  const { result } = renderHook(useHomeFeed);
  await waitFor(() => expect(keysOf(result.current.items)).toEqual(['write', 'post/1']));
  // The fifth tab contains the announcements.
  act(() => HomePageEvent.instance.sendCommand({ type: EventType.setIndex, value: 4 }));
  expect(result.current.tab).toBe('notice');
  await waitFor(() => expect(keysOf(result.current.items)).toEqual(['post/1']));
});

test('stores live values by bot instead of by card, and ignores zeros', async () => {
  // Must precede rendering, so that the timer for live values is a fake one.
  vi.useFakeTimers();
  const botOf = (id: string) => {
    const item = parseOrderFeedDiscoverData(bot(id));
    if (item?.type !== 'trading_bot') throw new Error('No bot');
    return item.data;
  };
  // Answers are keyed by bot. There is none for bot 22, which is shown later.
  responses.discover_bot_detail = () => of({ list: { 21: { invest_num: 8, invest_num_amount: 0 } } });
  const { rerender } = render(<CopyBotCard item={botOf('21')} />);
  // Live values are updated every 10 seconds.
  await act(() => vi.advanceTimersByTimeAsync(9_000));
  expect(onRequest).not.toHaveBeenCalled();
  // This makes 10.1 seconds in total, just past the first update and the delay of 1 ms in the
  // mock.
  await act(() => vi.advanceTimersByTimeAsync(1_100));
  // One request for the numbers of copies, one for the latest entry in the bot's feed.
  expect(onRequest.mock.calls.map(([name, { hm_order_ids }]) => [name, hm_order_ids])).toEqual([
    ['discover_bot_detail', '21'],
    ['discover_feed_list', '21'],
  ]);
  // The live amount of 0 doesn't replace the one of the feed.
  expect(screen.getByLabelText('Copies: 8')).toBeTruthy();
  expect(screen.getByLabelText('Copied: 900 USDT')).toBeTruthy();
  // The same card now shows another bot, for which there are no live values yet.
  rerender(<CopyBotCard item={botOf('22')} />);
  // The card has no React key here and keeps its state. Values stored by card would still show 8
  // copies instead of the 3 from the feed.
  expect(screen.getByLabelText('Copies: 3')).toBeTruthy();
  vi.useRealTimers();
});

test.each([
  [true, true, 'Pinned & Hidden'],
  [false, true, 'Hidden'],
  [false, false, ''],
])('shows whether a moderator has pinned (%s) or hidden (%s) a bot', (isTop, isHidden, text) => {
  const { container } = render(<CopyBotCardCopedStatusView isTop={isTop} isHidden={isHidden} />);
  // The third case expects no text at all, not even the separator.
  expect(container.textContent).toBe(text);
});

test('pairs popular bots in tiles, even with other entries between them', () => {
  const post = { type: 'trading_bot_feed', data: { feed_id: 'f', user_id: '7' } };
  const items = [bot('1'), post, bot('2'), bot('3')].flatMap(
    (entry) => parseOrderFeedDiscoverData(entry) ?? [],
  );
  // Bot 1 opens the first row, the post takes the second, and bot 2 moves up next to bot 1. That
  // row is then full, so bot 3 opens a new one after the post. `toMatchObject` also compares the
  // lengths of arrays, so an extra row or tile would fail.
  expect(groupIntoTiles(items)).toMatchObject([
    { key: 'tiles/trading_bot/1', data: [{ key: 'trading_bot/1' }, { key: 'trading_bot/2' }] },
    { key: 'trading_bot_feed/f' },
    { key: 'tiles/trading_bot/3', data: [{ key: 'trading_bot/3' }] },
  ]);
});
