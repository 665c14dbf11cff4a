/*
 * Exercises the message requests, pop-ups and unread count with `Network.get` and `Network.post`
 * replaced by spies, so the real conversion code runs on handmade responses. The mocks answer
 * through `of`, which emits on subscription, so tests without hooks can read results right after
 * `subscribe`. The hook test has to wait, as its count passes through the query cache and a
 * render. Sign-in state and `localStorage` outlive a single test, so the hooks around each test
 * reset them.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { enableDeepLinks } from '@/base/route/deepLinks';
import * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { announcementListGet, notificationAllReadPost } from './messageRequests';
import { findNextPopUp, getPopupAds, markPopUpShown, type PopUp } from './popUps';
import { openMessage } from './reading';
import { useUnreadCount } from './useUnreadCount';

beforeEach(() => {
  localStorage.clear();
  setDependenciesForTests('http://localhost');
});
afterEach(() => {
  // Signs out the user whom the first test signs in, as later tests share the same store.
  dispatch(AccountAction.signOut);
  vi.restoreAllMocks();
});

const mockResponse = (data: unknown) => vi.spyOn(Network, 'get').mockReturnValue(of(data));

test('opening a message marks it as read and opens its page', async () => {
  let unread = 2;
  // Builds the list anew on each call, so a reload after the post sees the lower `unread`. A fixed
  // response would keep the count at 5.
  const get = vi.spyOn(Network, 'get').mockImplementation(() => {
    const list = [
      { group: 'bot_msg', unread_count: unread },
      { group: 'extra', unread_count: 3 },
    ];
    return of({ list }) as never;
  });
  const post = vi.spyOn(Network, 'post').mockImplementation(() => {
    unread -= 1;
    return of({}) as never;
  });
  const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  // `openMessage` opens a page only if this map has its name, and a message sheet otherwise. The
  // array names the parameters that a link may pass on.
  enableDeepLinks(new Map([['BotFeedDetail', ['hmOrderId', 'messageId']]]));

  const { result } = renderHook(useUnreadCount);
  // Guests have no messages, so no request is sent.
  expect([result.current, get.mock.calls.length]).toEqual([undefined, 0]);
  act(() => void dispatch(AccountAction.signIn, { userId: '1', accounts: [] }));
  // Sum over both groups: 2 + 3.
  await waitFor(() => expect(result.current).toBe(5));

  const uri = { page: 'BotFeedDetail', messageId: 'm1', hmOrderId: '7', amount: '1000' };
  act(() => openMessage({ id: 'm1', title: '', content: '', uri, isRead: false, time: 0 }));
  expect(post.mock.calls[0]?.[0]).toMatchObject({ data: { message_id: 'm1' }, authType: AuthType.Access });
  // `amount` is left out, as links must not set it.
  expect(navigateTo).toHaveBeenCalledWith('BotFeedDetail', { hmOrderId: '7', messageId: 'm1' });
  // The post lowered `unread` to 1, and its answer refreshes the queries under `messagesKey`,
  // giving 1 + 3.
  await waitFor(() => expect(result.current).toBe(4));
});

test('converts announcements: shows the summary if there is one, and marks those before the last visit as read', () => {
  mockResponse({
    list: [
      // Not a record, so it is left out.
      null,
      { content_id: 'b', title: 'B', content: 'in full', summary: '', timestamp: 30 },
      { content_id: 'a', title: 'A', content: 'in full', summary: 'short', timestamp: 20 },
    ],
    next_page_token: 'p2',
    read_announcement_timestamp: 20,
  });
  const pages: unknown[] = [];
  announcementListGet({}).subscribe((page) => pages.push(page));
  const rows = [
    { id: 'b', content: 'in full', isRead: false },
    { id: 'a', content: 'short', isRead: true },
  ];
  // The visit at 20 covers the announcement at 20 itself, but not the one at 30. Arrays must match
  // in length, so this also fails if the `null` entry becomes a row.
  expect(pages).toMatchObject([{ rows, next: 'p2' }]);
});

test('marks all groups as read unless one is named', () => {
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({}));
  // Needs no subscription, as the spy records the call when the request is created.
  notificationAllReadPost();
  notificationAllReadPost('bot_msg');
  expect(post.mock.calls.map(([{ data }]) => data)).toEqual([{}, { group: 'bot_msg' }]);
});

test('shows each pop-up once per user, during its activity', () => {
  const now = Date.now();
  const get = mockResponse({
    list: [
      { popup_id: 'over', title: 'Over', end_time: now - 1 },
      // Neither a title nor a content, so it isn't shown.
      { popup_id: 'mute', title: ' ' },
      { popup_id: 'a', title: 'A', actions: [{ title: 'Go', url: 'Deposit' }, { title: '' }] },
      { popup_id: 'later', title: 'Later', start_time: now + minute },
      { popup_id: 'b', title: 'B', start_time: now - 1, end_time: now + minute },
    ],
  });
  let popUps: PopUp[] = [];
  getPopupAds({ authType: AuthType.None, app_lang: 'en' }).subscribe(
    (loadedPopUps) => (popUps = loadedPopUps),
  );
  // `authType` selects how the request is signed in, and must not end up among the parameters.
  expect(get.mock.calls[0]?.[0].data).toEqual({ app_lang: 'en' });

  const showNextPopUp = (userId?: string) => {
    // Finding a pop-up doesn't store anything, so without marking it, each call would return `a`
    // again.
    const due = findNextPopUp(popUps, userId);
    if (due) markPopUpShown(due, userId);
    return due?.id;
  };
  // Two for user 1, then the first one again for user 2 and for guests.
  expect([
    showNextPopUp('1'),
    showNextPopUp('1'),
    showNextPopUp('1'),
    showNextPopUp('2'),
    showNextPopUp(),
  ]).toEqual(['a', 'b', undefined, 'a', 'a']);
  // The button without a title is dropped, as it would have no label.
  expect(popUps.find(({ id }) => id === 'a')?.actions).toEqual([{ title: 'Go', url: 'Deposit' }]);
});
