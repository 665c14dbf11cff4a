/*
 * Publishes a running dual investment bot of the sandbox, reads it back, and renders the form for
 * copying it. The two cases differ only in who owns the bot, which decides between a notice and
 * the sign-in button.
 */
import { screen } from '@testing-library/react';
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { publishedBot } from '@/bot/published/publishedBot';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { CopyDualBot } from './CopyDualBot';

exchangeForTests();

test.each([
  ['the user', {}, 'This is yours.'],
  // The account for tests has no API key, so the form treats the user as a guest.
  ['another user', { owner: 'somebody' }, 'Sign in to create a bot'],
])('for a dual investment bot of %s with %j, the page shows: %s', async (_, changes, text) => {
  // The demo user of the sandbox runs a dual investment bot.
  const page = queryAllBotOrdersV5({ status: 'running', orderTypes: ['dual_auto'], include_dual_auto: true });
  const [ownBot] = (await firstValueFrom(page)).orders;
  if (!ownBot) throw new Error('No bot runs');
  await publishForTests(ownBot, { share: '10', isHidden: false });
  // Calling `queryFn` directly fetches the published bot without a component that runs the query.
  const bot = await firstValueFrom(from(publishedBot({ id: ownBot.id, type: ownBot.orderType }).queryFn()));
  const record = bot && toDualBot(bot.order);
  if (!record) throw new Error('It can’t be read');
  // `changes` comes last in the spread, so `owner: 'somebody'` replaces the fetched owner, while
  // `{}` leaves the bot as the user's own.
  const Page = () => <CopyDualBot bot={{ ...bot, ...changes }} record={record} />;
  await openPageForTests({ Home: () => 'Home', Page }, 'Page');
  expect(await screen.findByText(text)).toBeTruthy();
});
