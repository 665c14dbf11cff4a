/*
 * Tests the message pages and their settings together, in a real navigator but over a mocked
 * `Network`. GET requests are answered from `responses`, which reads the mutable `server`. POST
 * requests go through `receivePost`, which records them in `posted` and then changes `server`, so
 * a test can act on a page and see the change come back with the next load. `beforeEach` puts a
 * fresh server in place and clears the records before each test.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen, waitFor, within } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { delay, type Observable, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { DataReportTool } from '@/base/report/DataReportTool';
import { enableDeepLinks } from '@/base/route/deepLinks';
import { navigate, navigationContainerRef } from '@/base/route/navigation';
import { isBusy } from '@/change/busy';
import { settingLockKey } from '@/community/messages/messageSettings';
import { SheetHost } from '@/component/sheet/SheetHost';
import { Network } from '@/network/request/Network';
import type { RequestOptions } from '@/network/request/RequestOptions';
import { isRecord } from '@/network/values';
import NotificationCenterDetailListPage from './NotificationCenterDetailListPage';
import NotificationCenterPage from './NotificationCenterPage';
import NotificationCenterSettingPage from './settings/NotificationCenterSettingPage';

/** `read`: time when the user read it, 0 if unread. */
const message = (id: string, title: string, time: number, read = 0) => ({
  message_id: id,
  title,
  content: `${title}, in full`,
  read_timestamp: read,
  create_timestamp: time,
});

/** State of the mocked server: two types with messages, one without, and one that the app doesn't know. */
const createServer = () => ({
  /** Time up to which announcements are read. */
  readUntil: 10,
  unread: new Set(['deposit']),
  switches: { announcement: true, account_operation: true },
  isRejecting: false,
});
/**
 * Reassigned before each test. The functions below read the variable when they are called, so they
 * see the current server and not the one from module load.
 */
let server = createServer();
/**
 * Gets the name and body of each POST request, including those that are then rejected.
 */
const posted = vi.fn();

/**
 * Keyed by the last segment of the request's URL. The values are functions, so each request sees
 * the state of that moment: the unread count of announcements is 1 while `readUntil` is 10, and 0
 * once it is 20.
 */
const responses: Record<string, () => object> = {
  // The message from time 20 stands before the one from time 30, so the first test passes only if
  // the page sorts the groups itself.
  notification_group: () => ({
    list: [
      {
        group: 'announcement',
        unread_count: server.readUntil < 20 ? 1 : 0,
        latest: message('n2', 'News', 20),
      },
      {
        group: 'account_operation',
        unread_count: server.unread.size,
        latest: message('deposit', 'Deposit', 30),
      },
      { group: 'bot_msg', unread_count: 0 },
      { group: 'of_tomorrow', unread_count: 7, latest: message('x', 'Unheard of', 40) },
    ],
  }),
  // The same list is returned whichever group is requested. The deposit gets a read time of 1 as
  // soon as its id has left `server.unread`.
  notification_list: () => ({
    list: [message('deposit', 'Deposit', 30, server.unread.has('deposit') ? 0 : 1)],
  }),
  // Announcements have no read time of their own; one timestamp covers them all. With `readUntil`
  // at 10, 'Old news' from time 10 is read and 'News' from time 20 is unread, hence the single
  // 'Unread' label in the second test.
  announcement_list: () => ({
    list: [
      { content_id: 'n2', title: 'News', content: 'News, in full', timestamp: 20 },
      { content_id: 'n1', title: 'Old news', content: 'Old', timestamp: 10 },
    ],
    read_announcement_timestamp: server.readUntil,
  }),
  // Built from `server.switches`, so a reload after an accepted change returns the new state. Only
  // `account_operation` is fixed, which the last test relies on.
  notification_setting: () => ({
    list: Object.entries(server.switches).map(([message_type, is_on]) => ({
      message_type,
      is_on,
      is_fixed: message_type === 'account_operation',
    })),
  }),
};

/**
 * Changes the state before the delayed answer arrives, so a page that reloads after the answer
 * already finds the new state.
 */
const receivePost = (name: string, body: Record<string, unknown>) => {
  posted(name, body);
  // Returns before any state is changed: a rejected request leaves the server as it was.
  if (server.isRejecting) return throwError(() => ({ code: 1, message: 'Not now' }));
  if (name === 'notification_read') server.unread.delete(String(body.message_id));
  // 20 is the time of the newest announcement, so all of them count as read from here on.
  if (name === 'notification_all_read') server.readUntil = 20;
  if (name === 'notification_setting')
    Object.assign(server.switches, { [String(body.message_type)]: body.is_on });
  // The request is still pending at the second tap of a double tap.
  return of({}).pipe(delay(5));
};

beforeEach(() => {
  signInForTests('http://localhost', {});
  // Opened messages wait for this call. As no page is allowed here, they show their full text.
  enableDeepLinks(new Map());
  server = createServer();
  posted.mockClear();
  // For example, a URL that ends in `/notification_list` gives `notification_list`.
  const nameOf = ({ url }: RequestOptions) => url.split('/').at(-1) ?? '';
  // A request without an entry in `responses` gets an empty object instead of an error, so only
  // the data that matters here has to be listed.
  const get = (options: RequestOptions): Observable<unknown> => of(responses[nameOf(options)]?.() ?? {});
  const post = (options: RequestOptions): Observable<unknown> =>
    receivePost(nameOf(options), isRecord(options.data) ? options.data : {});
  vi.spyOn(Network, 'get').mockImplementation(get as typeof Network.get);
  vi.spyOn(Network, 'post').mockImplementation(post as typeof Network.post);
});

const Stack = createNativeStackNavigator();
/**
 * Starts at the given page, with the others registered so that the app can navigate to them. The
 * shared ref is what lets `navigate` and `goBack` work from outside the components.
 */
const open = (page: string) =>
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator initialRouteName={page} screenOptions={{ headerShown: false }}>
        <Stack.Screen name="NotificationCenterPage" component={NotificationCenterPage} />
        <Stack.Screen name="NotificationCenterDetailListPage" component={NotificationCenterDetailListPage} />
        <Stack.Screen name="NotificationCenterSettingPage" component={NotificationCenterSettingPage} />
      </Stack.Navigator>
      <SheetHost />
    </NavigationContainer>,
  );
/**
 * `act` applies the updates caused by leaving the page before the test goes on.
 */
const goBack = () => act(() => navigationContainerRef.goBack());

test('groups messages by type, the latest first; shows the full text of those without a page', async () => {
  const reportedViews = vi.spyOn(DataReportTool, 'reportMessageCenterListMVEvent');
  open('NotificationCenterPage');
  const rows = await screen.findAllByRole('button', { name: /Deposit|News/ });
  // `getByLabelText` throws if the label is missing, so this checks the unread count of each row
  // as well as the order of the rows.
  expect(rows.map((row) => within(row).getByLabelText('1 unread message') && row.textContent)).toEqual([
    expect.stringContaining('Your account'),
    expect.stringContaining('Announcements'),
  ]);
  // This group has the newest message, at time 40, and would come first if the page didn't drop
  // types that it doesn't know.
  expect(screen.queryByText('Unheard of')).toBeNull();

  await userEvent.click(screen.getByText('Your account'));
  await userEvent.click(await screen.findByRole('button', { name: /Unread/ }));
  expect(await within(await screen.findByRole('dialog')).findByText('Deposit, in full')).toBeTruthy();
  // Opening a message marks just that one as read, with its id, rather than the whole group.
  expect(posted.mock.calls).toEqual([['notification_read', { message_id: 'deposit' }]]);
  // Both groups had this label at first. The one that remains belongs to the announcements, which
  // are still unread.
  await waitFor(() => expect(screen.getAllByLabelText('1 unread message')).toHaveLength(1));
  expect(reportedViews.mock.calls).toEqual([['account_operation']]);
  // The list stays open and changes its group, which counts as another view in analytics.
  act(() => navigate('NotificationCenterDetailListPage', { group: 'announcement' }));
  await waitFor(() => expect(reportedViews.mock.calls).toEqual([['account_operation'], ['announcement']]));
});

test('marks announcements as read when the user leaves their list', async () => {
  open('NotificationCenterPage');
  await userEvent.click(await screen.findByText('Announcements'));
  expect(await screen.findAllByLabelText('Unread')).toHaveLength(1);
  // Fails if the request is sent as soon as the list opens instead of when it is left.
  expect(posted).not.toHaveBeenCalled();
  goBack();
  await waitFor(() =>
    expect(posted.mock.calls).toEqual([['notification_all_read', { group: 'announcement' }]]),
  );
});

test('sends one change for a double tap on a switch, and turns the switch back after a rejection', async () => {
  open('NotificationCenterSettingPage');
  const isOn = (name: string) => screen.getByRole<HTMLInputElement>('switch', { name }).checked;
  const news = await screen.findByRole('switch', { name: 'Announcements' });
  // Both clicks run synchronously, so the second one comes before the delayed answer to the first.
  // If it were accepted too, `posted` would hold two calls and the check below would fail.
  act(() => {
    news.click();
    news.click();
  });
  await waitFor(() => expect(server.switches.announcement).toBe(false));
  expect(posted.mock.calls).toEqual([
    ['notification_setting', { message_type: 'announcement', is_on: false }],
  ]);
  await waitFor(() => expect(isOn('Announcements')).toBe(false));

  server.isRejecting = true;
  // The lock of the first change must be released before the next click, or that click would be
  // dropped like the second tap above and the wait for two calls would time out.
  await waitFor(() => expect(isBusy(settingLockKey('announcement'))).toBe(false));
  act(() => news.click());
  await waitFor(() => expect(posted).toHaveBeenCalledTimes(2));
  // The switch was off before the rejected tap, so off is the state it has to return to.
  await waitFor(() => expect(isOn('Announcements')).toBe(false));

  // These messages can't be turned off.
  expect(screen.getByRole<HTMLInputElement>('switch', { name: 'Your account' }).disabled).toBe(true);
  expect(isOn('Your account')).toBe(true);
});
