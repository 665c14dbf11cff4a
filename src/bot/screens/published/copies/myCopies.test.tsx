/*
 * Plays through the life of a copy against the test exchange: a leader creates and publishes a
 * bot, a copy of it is made, the leader moves money twice, and the user answers from the rendered
 * `MyCopies`. The steps build on each other, so their order matters: the bot must be published
 * before it can be read and copied, and the copy must exist before the transfers it is told about.
 */
import { act, render, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, from, map } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { copyOrders } from '@/bot/copy/copyRequest';
import { sendCopies } from '@/bot/copy/sendCopies';
import { botQueryKey } from '@/bot/live/botOrders';
import { publishedBot } from '@/bot/published/publishedBot';
import { SheetHost } from '@/component/sheet/SheetHost';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { type Fields, hosts, rawToken, sendChange } from '@/network/request/requests';
import MyCopies from './MyCopies';

exchangeForTests();

/** The demo user is both the leader and the one who copies the bot. */
const sendAsLeader = (path: string, body: Fields, options = {}) =>
  firstValueFrom(
    sendChange(`${hosts().tradingBotApiHost}/copy_bot/${path}`, body, options).pipe(map(toRecordOrEmpty)),
  );

test("shows only the leader's latest transfer, repeats it for the copy, and closes the copy", async () => {
  SymbolDataProvider.init();
  // Like the app (`creationCredentials`), creates this type of bot with an access token without "Bearer ".
  const created = await sendAsLeader('', { base: 'ETH', quote: 'USDT', quote_investment: '1000' }, rawToken);
  // The id goes into request paths and into `MyCopies` as text, hence `String`. `as const` keeps
  // the two types as literals instead of widening them to `string`.
  const leaderBot = { id: String(created.hm_order_id), type: 'copy_bot', orderType: 'copy_bot' } as const;
  expect(await publishForTests(leaderBot, { share: '10', isHidden: false })).toMatchObject({
    status: 'accepted',
  });
  // Calls the query function directly, as there is no component here that could use `useQuery`.
  const bot = await firstValueFrom(from(publishedBot(leaderBot).queryFn()));
  // Narrows the type for `copyOrders`, and stops the test with a clear message instead of a later
  // type error.
  if (!bot) throw new Error('Nobody can copy it');
  const choice = { amount: '500', isCompounding: false, takeProfit: '', stopLoss: '' };
  // The last argument is the id of the request.
  await firstValueFrom(sendCopies(copyOrders(bot, choice), 'followed'));
  // Unlike the creation above, transfers pass no options, so `rawToken` doesn't apply to them.
  const move = (direction: string, amount: string) =>
    sendAsLeader(`${leaderBot.id}/transfer/`, { type: 'invest', direction, coin: 'USDT', amount });
  // Each transfer is awaited, so that the one out is surely the later of the two. Sent together,
  // either could become the latest.
  await move('in', '300');
  await move('out', '200');

  // `SheetHost` is rendered alongside the list because the notice opens a dialog, which the test
  // looks for below.
  render(
    <>
      <MyCopies bot={leaderBot} />
      <SheetHost />
    </>,
  );
  // The 10% is the `share` with which the bot was published above.
  await screen.findByText(/Profit share for .*: 10%, now about 0.00 USDT/);
  const tip = await screen.findByRole('button', { name: /^The leader has taken money out/ });
  // Checked only after the notice about the later transfer has been found. Before that, the
  // absence of the other would prove nothing.
  expect(screen.queryByText('The leader has added money')).toBeNull();
  await userEvent.click(tip);
  const sheet = within(await screen.findByRole('dialog'));
  await sheet.findByText('200 USDT');
  // The leader's investment: 1,000 + 300 - 200.
  expect(sheet.getByText('1,100 USDT')).toBeTruthy();
  // Takes 50 of the copy's 500 out, and the button's text repeats the amount typed.
  await userEvent.type(sheet.getByRole('textbox'), '50');
  await userEvent.click(await sheet.findByText('Take out 50 USDT'));
  // The rest of the copy's 500 dollars.
  await screen.findByText('450.00');
  // Loads the bots again, to prove that the answered notice doesn't come back with fresh data.
  await act(() => queries.refresh(botQueryKey));
  expect(screen.queryByRole('button', { name: /The leader has/ })).toBeNull();

  await userEvent.click(screen.getByText('Close'));
  // Confirms the closing; the list must then be empty, as this was the only copy.
  await userEvent.click(await screen.findByText('Close the bot'));
  await screen.findByText('You have no running copy of this bot.');
});
