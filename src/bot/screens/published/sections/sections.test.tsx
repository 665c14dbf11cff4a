import { render, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom, from, type ObservableInput } from 'rxjs';
import { expect, test } from 'vitest';
import { accountInfo } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { changeOrderTriggerPrices } from '@/bot/change/stops/triggerRequests';
import { copyOrders } from '@/bot/copy/copyRequest';
import { sendCopies } from '@/bot/copy/sendCopies';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { type BotReference, publishedBot } from '@/bot/published/publishedBot';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import { gridOf } from '@/bot/read/gridOf';
import { CopyBotDetail } from '@/bot/screens/published/CopyBotDetail';
import { day } from '@/network/clock/spans';
import { BotFeedListView, LatestActions } from './actions';
import { BotInvestAmountRankView, TopCopiers } from './copiers';
import { GridV4IncomeAggregation, LeaderChanges } from './leaderRecords';

const { simulate } = exchangeForTests();

const get = <Value,>(source: ObservableInput<Value>) => firstValueFrom(from(source));

const read = async (reference: BotReference) => {
  const bot = await get(publishedBot(reference).queryFn());
  if (!bot) throw new Error('It can’t be read');
  return bot;
};
/** Finds a bot in the ranking, which the sandbox fills with bots of other users. */
const findPublished = async (name: string) => {
  const listed = (await get(getHotBotRankList())).rows.find((bot) => bot.name === name);
  if (!listed) throw new Error(`Nobody has published ${name}`);
  return read(listed);
};

test('shows the latest copiers of a bot, and a ranking for three or more', async () => {
  const bot = await findPublished('Calm waters');
  const copy = async (amount: string) => {
    const orders = copyOrders(bot, { amount, isCompounding: false, takeProfit: '', stopLoss: '' });
    // The last argument is the id of the request.
    await get(sendCopies(orders, `copy of ${amount}`));
  };
  for (const amount of ['900', '1100', '1000']) await copy(amount);

  render(<LatestActions bot={bot} />);
  expect(await screen.findAllByText(/has copied the bot/)).toHaveLength(3);
  // Only three actions are shown. The publication is the fourth, so only the complete list contains it.
  expect(screen.queryByText(/Mira Tides.* has published this bot/)).toBeNull();
  expect(screen.getByRole('link', { name: 'Show all' })).toBeTruthy();

  // Entries of the complete list can't be commented on, so it adds no such buttons.
  const comments = () => screen.getAllByRole('button', { name: 'Write a comment' }).length;
  const previousCount = comments();
  const completeList = render(<BotFeedListView bot={bot} />);
  expect(await within(completeList.container).findByText(/has published this bot/)).toBeTruthy();
  expect(comments()).toBe(previousCount);
  completeList.unmount();

  render(<TopCopiers bot={bot} />);
  const podium = await screen.findByRole('link', { name: 'Top copiers' });
  // The first place is in the middle.
  expect(podium.textContent).toMatch(/^2.*1K USDT1.*1\.1K USDT3.*900 USDT$/);
  render(<BotInvestAmountRankView bot={bot} />);
  // In the ranking, and in the actions above.
  await waitFor(() => expect(screen.getAllByText('1,100.00')).toHaveLength(2));
});

test('links to the form for other settings unless the bot is the user’s own', async () => {
  const bot = await findPublished('Calm waters');
  const link = { name: 'Change the settings first' };
  const { unmount } = render(<CopyBotDetail bot={bot} />);
  expect(await screen.findByRole('link', link)).toBeTruthy();
  unmount();
  render(<CopyBotDetail bot={{ ...bot, owner: accountInfo.read().userId }} />);
  await screen.findByText('Distance of the grids');
  expect(screen.queryByRole('link', link)).toBeNull();
});

test('shows changes with their values and daily trades, unless the settings are hidden', async () => {
  // Enough time for the grid to complete some pairs of trades.
  await simulate('clock', { shift: 3 * day });
  // The demo account already has running grids.
  const { orders } = await get(queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }));
  const ownBot = orders.find((bot) => Number(gridOf(bot)?.gridProfitOriginal) > 0);
  if (!ownBot) throw new Error('No grid has earned anything');
  const { id, orderType } = ownBot;
  await get(
    changeOrderTriggerPrices({ orderId: id, orderType, priceType: 'stop-loss', triggerPrices: '1000' }),
  );
  const renderSections = async (isHidden: boolean) => {
    // The leader gets 10% of the copiers' profit.
    await publishForTests(ownBot, { share: '10', isHidden });
    const bot = await read({ id, type: orderType });
    return render(
      <>
        <GridV4IncomeAggregation bot={bot} />
        <LeaderChanges bot={bot} />
      </>,
    );
  };
  const { unmount } = await renderSections(false);
  await screen.findByText('Other stop prices');
  expect(screen.getByText('Stop-loss').parentElement?.textContent).toContain('1,000');
  // The title of unrecognised changes.
  expect(screen.queryByText('Other settings')).toBeNull();
  // Each day is a button that opens its trades. They would reveal hidden settings, so it is only text then.
  expect((await screen.findAllByRole('button', { name: /trade/ })).length).toBeGreaterThan(0);
  unmount();
  await renderSections(true);
  await waitFor(() => expect(screen.getAllByText(/^\d+ trade/).length).toBeGreaterThan(0));
  expect(screen.queryByRole('button', { name: /trade/ })).toBeNull();
});
