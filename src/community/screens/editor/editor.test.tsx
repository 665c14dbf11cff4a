/*
 * Runs the real editor against a simulated exchange and checks the outcome on both sides: what the
 * user sees, and what the server has stored. The tests cover a rejected post, a lost response, an
 * explanation for a bot's feed entry, and the preview in the attach sheet. Each opens the page
 * through `open` and then acts through accessible roles and names.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom, from, map } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { requestPosts } from '@/community/posts/postRequests';
import { requireList } from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import ContentPostPage from './ContentPostPage';

const server = exchangeForTests();
/**
 * The pages around the editor are stubs. Seeing "Its own page" therefore proves that the editor
 * has navigated to the published post, without rendering that post.
 */
const open = (params?: object) =>
  openPageForTests(
    { Home: () => 'Home', ContentPostPage, IdeaDetailPage: () => 'Its own page' },
    'ContentPostPage',
    params,
  );
/**
 * Sends a new request on each call, so it gives the server's state at that moment rather than what
 * the page believes.
 */
const ownPosts = () =>
  firstValueFrom(
    // Id of the signed-in user.
    requestPosts('kol_content_list', { kol_id: '10000001' }).pipe(
      map((response) => requireList(response, 'results')),
    ),
  );

test('keeps the draft after a rejection, and posts only once after a lost response', async () => {
  const user = await open();
  const field = await screen.findByRole('textbox', { name: 'What have you learned?' });
  const post = () => user.click(screen.getByRole('button', { name: 'Post' }));
  await user.type(field, 'Guaranteed profit');
  await post();
  await screen.findByText(/words or links that aren't allowed/);
  expect(field).toHaveProperty('value', 'Guaranteed profit');
  // The rejected text must not have been stored either, or the count after the second attempt
  // would be wrong.
  expect(await ownPosts()).toHaveLength(0);

  await user.clear(field);
  await user.type(field, '  A quiet week  ');
  // With "?", as other paths also start with "content".
  await server.simulate('faults', { path: '/kolApiHost/content?', kind: 'lostResponse', times: 1 });
  // The server handles this request but its answer is lost once. The one-element array in the
  // final check also fixes the length, so a second copy of the post would fail the test.
  await post();
  await screen.findByText('Its own page');
  // Only spaces at the end are removed.
  expect(await ownPosts()).toMatchObject([{ result: { content: '  A quiet week' } }]);
});

test("attaches the leader's explanation to the action on the bot", async () => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }),
  );
  const [bot] = orders;
  if (!bot) throw new Error('There is no grid');
  // Publishing the bot is what creates the feed entry that is fetched as `pendingEntry` below.
  await publishForTests(bot, { share: '10', isHidden: false });
  const fetchList = (list: string) =>
    firstValueFrom(
      from(
        sendQuery(`${hosts().kolFApi}/${list}`, { hm_order_id: bot.id, hm_order_type: bot.orderType }),
      ).pipe(map((response) => requireList(response, 'list'))),
    );
  // The action on the bot waits for the leader's explanation.
  const [pendingEntry] = await fetchList('order_feed_wait_list');
  // The action is in upper case here, and the banner text expected next shows that the editor
  // finds its texts regardless of case.
  const user = await open({
    hmOrderId: bot.id,
    hmOrderType: bot.orderType,
    feedId: pendingEntry?.feed_id,
    action: 'CREATE',
  });
  await screen.findByText('Your bot is published!');
  await user.type(await screen.findByRole('textbox', { name: 'What have you learned?' }), 'It was time');
  await user.click(screen.getByRole('button', { name: 'Post' }));
  await screen.findByText('Its own page');
  // Polls until the entry has left the waiting list, which shows that the comment was linked to it
  // by `feedId`.
  await waitFor(async () => expect(await fetchList('order_feed_wait_list')).toHaveLength(0));
});

test('shows a preview of a rebalancing bot before it is attached', async () => {
  const user = await open();
  await user.click(await screen.findByRole('button', { name: 'Attach' }));
  const sheet = within(await screen.findByRole('dialog'));
  // Finds the button anew on each call, as the list is shown a second time after going back.
  const selectRebalancing = async () => user.click(await sheet.findByRole('button', { name: /Rebalancing/ }));
  // The list also contains futures grids.
  await sheet.findAllByRole('button', { name: /Futures grid/ });
  await selectRebalancing();
  await sheet.findByText('Coins');
  // Going back and selecting again shows that the preview alone attaches nothing and can be left.
  await user.click(sheet.getByRole('button', { name: 'Back' }));
  await selectRebalancing();
  // Searched within the sheet, as the page behind it has a button of the same name.
  await user.click(await sheet.findByRole('button', { name: 'Attach' }));
  expect(await screen.findByRole('button', { name: /^Remove/ })).toBeTruthy();
});
