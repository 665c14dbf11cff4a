/*
 * Checks which settings and links `LeaderSettings` shows, depending on how the page starts a bot.
 * The tests take running bots from the test exchange, publish them and read them back as other
 * users would see them. Two of them render a pair of variants on one page and count the matching
 * texts, so a count of one means that just one variant shows the setting.
 */
import { screen } from '@testing-library/react';
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { botData, isAwaitingTrigger } from '@/bot/card/botState';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { publishedBot } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { LeaderSettings } from './LeaderSettings';

exchangeForTests();

/**
 * Accepts undefined so that callers can pass the result of `find` or `orders[0]` directly. A
 * missing bot then fails here with a clear message instead of in the page. The bot is read by
 * calling `queryFn` itself, after publishing has finished.
 */
const publish = async (ownBot: ExchangeOrder | undefined) => {
  if (!ownBot) throw new Error('There is no such bot');
  await publishForTests(ownBot, { share: '10', isHidden: false });
  const bot = await firstValueFrom(from(publishedBot({ id: ownBot.id, type: ownBot.orderType }).queryFn()));
  if (!bot) throw new Error('It can’t be read');
  return bot;
};

test('hides the trigger price of a waiting bot in the copy form, as copies start at once', async () => {
  const page = queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5', 'future_grid_v4'] });
  // The bot must still wait for its trigger price. For others, both variants hide the row, and the
  // count below would be 0.
  const bot = await publish((await firstValueFrom(page)).orders.find(isAwaitingTrigger));
  const Page = () => (
    <>
      <LeaderSettings bot={bot} />
      <LeaderSettings bot={bot} startsAs="copy" />
    </>
  );
  await openPageForTests({ Home: () => 'Home', Page }, 'Page');
  // Both headings have to be there before the rows are counted. `LeaderSettings` renders nothing
  // without rows, so this proves that the copy variant lacks the trigger price and not its whole
  // content.
  expect(await screen.findAllByText('Settings')).toHaveLength(2);
  expect(screen.getAllByText('Starts at')).toHaveLength(1);
});

test.each([
  ['grid_v5', 1],
  // Copies of signals have no link: the form for new bots would discard what the user has entered, and all coins but one.
  ['smart_copy', 0],
])('the copy form of a %s offers %s links to the form for new bots', async (type, count) => {
  const page = queryAllBotOrdersV5({ status: 'running', orderTypes: [type] });
  const bot = await publish((await firstValueFrom(page)).orders[0]);
  // The heading is outside the component, so the test has something to wait for whatever
  // `LeaderSettings` renders.
  const Page = () => (
    <>
      <h1>Copy</h1>
      <LeaderSettings bot={bot} startsAs="copy" />
    </>
  );
  await openPageForTests({ Home: () => 'Home', Page }, 'Page');
  expect(await screen.findByText('Copy')).toBeTruthy();
  // `queryAllByText` returns an empty array if nothing matches, where `getAllByText` would throw,
  // and one case expects 0.
  expect(screen.queryAllByText('Change the settings first')).toHaveLength(count);
});

test('hides the opening limit only if the bot is started in a form, not on the page of an own bot', async () => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }),
  );
  const bot = await publish(orders[0]);
  // Sets the opening limit by hand, so the test doesn't depend on a bot that has one. The nested
  // objects are copied, which leaves `bot` as it was read.
  const hm_order_data = { ...botData(bot.order), open_position_buy_limit: '50000' };
  const order = { ...bot.order, originOrderData: { ...bot.order.originOrderData, hm_order_data } };
  const Page = () => (
    <>
      <LeaderSettings bot={{ ...bot, order }} hidesFormLink />
      <LeaderSettings bot={{ ...bot, order }} hidesFormLink startsAs="newBot" />
    </>
  );
  await openPageForTests({ Home: () => 'Home', Page }, 'Page');
  expect(await screen.findAllByText('Settings')).toHaveLength(2);
  // The pattern is anchored at the start, so text may follow the number, but "150,000" wouldn't
  // match.
  expect(screen.getAllByText(/^50,000/)).toHaveLength(1);
});
