/*
 * Checks that a moderator can pin a bot, sees a refusal by the server, and can undo the pin once
 * it has succeeded. Requests are answered by a spy on `Network.post`, and small helpers open the
 * menu and press an entry in it. The steps build on each other: the refused attempt must come
 * before the successful one, which changes the entries compared at the end.
 */
import { screen, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { changePermissionInfo, defaultPermissionInfo } from '@/account/state/permissionInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { publishedBot } from '@/bot/published/publishedBot';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { PublishedBotMenu } from './PublishedBotMenu';

exchangeForTests();

const bot = { id: '1001', type: 'grid_v5' };

test('a moderator can pin a bot in each list they have the right for', async () => {
  changePermissionInfo({
    ...defaultPermissionInfo,
    // Rights to pin bots in the list of all bots, and in the feed of experts.
    bot_push_top: true,
    new_home_kol_trading_bot_push: true,
  });
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({}));
  // Puts the bot's record into the query cache before the page with the menu opens.
  await queries.fetch(publishedBot(bot));

  const pages = { Home: () => 'Home', BotFeedDetail: () => <PublishedBotMenu bot={bot} /> };
  const user = await openPageForTests(pages, 'BotFeedDetail');
  const topEntries = () => screen.queryAllByRole('button', { name: 'Put it before all others' });
  const openMenu = async () => {
    // Closed sheets stay mounted in tests.
    const previousCount = topEntries().length;
    await user.click(await screen.findByRole('button', { name: 'Moderate this bot' }));
    await waitFor(() => expect(topEntries()).toHaveLength(previousCount + 1));
  };
  const chooseEntry = async (name: string) => {
    await openMenu();
    // Earlier sheets are still in the document, so the last match belongs to the menu just opened.
    const entry = screen.getAllByRole('button', { name }).at(-1);
    if (entry) await user.click(entry);
  };

  // Applies to the next call only. The second attempt gets the default answer `of({})` again and
  // succeeds.
  post.mockReturnValueOnce(throwError(() => ({ code: 403, message: 'Not today' })));
  await chooseEntry('Put it first among experts');
  await screen.findByText(/^The exchange has refused this/);
  await chooseEntry('Put it first among experts');
  await screen.findByText('It is now pinned among experts');
  expect(post.mock.lastCall?.[0].data).toMatchObject({
    action: 'new_home_kol_trading_bot_push',
    hm_order_id: '1001',
    hm_order_type: 'grid_v5',
  });

  // The menu now offers to undo the change. Its entries are the last buttons on the page.
  await openMenu();
  const texts = screen.getAllByRole('button').map(({ textContent }) => textContent);
  // Starts at the newest menu's first entry, so that buttons of the page and of earlier sheets are
  // left out of the comparison.
  expect(texts.slice(texts.lastIndexOf('Put it before all others'))).toEqual([
    'Put it before all others',
    "Don't put it first among experts",
  ]);
});
