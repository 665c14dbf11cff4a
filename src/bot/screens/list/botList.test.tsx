/*
 * Runs the bot list, single cards and the actions on bots against a simulated exchange. Most tests
 * change something through the interface or a request, then compare two sides: what the screen
 * shows, and what the exchange answers when asked again. Some inject lost responses to check that
 * a change is neither repeated nor reported as failed. The last ones need no exchange: they
 * convert raw orders and look at which actions are offered. The store of bots and the filter live
 * outside the components, so tests fill or reset them by hand.
 */
import { act, render, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, from } from 'rxjs';
import { beforeAll, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { dissolveGroup, saveGroup } from '@/bot/change/group/botGroups';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { readBot } from '@/bot/change/readBot';
import { copyOrders } from '@/bot/copy/copyRequest';
import { sendCopies } from '@/bot/copy/sendCopies';
import { setBotFilterInfo } from '@/bot/list/botFilter';
import { queryAllBotOrdersV5, queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { publishedBot, publishedOrder } from '@/bot/published/publishedBot';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { BotCard } from '@/bot/screens/card/BotCard';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import { closeBot } from '@/bot/screens/change/close/closeBot';
import { showClosed } from '@/bot/screens/change/close/showClosed';
import BotOrderGroup from '@/bot/screens/change/group/BotOrderGroup';
import { discardSheets } from '@/component/sheet/appSheet';
import { preloadSheets, SheetHost } from '@/component/sheet/SheetHost';
import { useToasts } from '@/component/toast/toasts';
import { queries } from '@/network/query/queries';
import { BotOrderList } from './BotOrderList';

const { simulate } = exchangeForTests();
// Preloads the sheets as on app start: on a slow machine, importing them takes longer than a request.
beforeAll(preloadSheets);

/**
 * Asks the exchange instead of the app's store, so that an expectation on it proves what really
 * happened there. It takes one answer and doesn't follow a `nextPageToken`.
 */
const runningBots = async (...orderTypes: string[]) =>
  (await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes }))).orders;
/**
 * Asks for a single bot by id and type. Unlike `runningBots`, this also suits a check of whether a
 * bot still runs.
 */
const read = async ({ id, orderType }: ExchangeOrder) =>
  (await firstValueFrom(queryGridOrderBasicByIdWithRestApi(id, orderType))).gridOrder;

test('shows once that stop-limit orders have moved to the spot page', async () => {
  // Kept in a constant, because the test renders it twice to imitate a second visit. `SheetHost`
  // displays the sheet that the list opens.
  const list = (
    <>
      <BotOrderList />
      <SheetHost />
    </>
  );
  const { unmount } = render(list);
  const sheet = within(await screen.findByRole('dialog', { name: 'Stop-limit orders have moved' }));
  // The sandbox user has one, which sells 10 SOL.
  sheet.getByText('1 stop-limit order waits on the spot page.');
  // `textContent` joins the pair and the amount without a space, hence "USDT10".
  expect(sheet.getByText('SOL/USDT').parentElement?.textContent).toBe('SOL/USDT10 SOL');
  await userEvent.click(sheet.getByRole('button', { name: 'Got it' }));
  // Open sheets are kept outside the list, so they are cleared before the second visit. A leftover
  // one would look like a repeated notice.
  act(discardSheets);
  unmount();
  render(list);
  // The tab shows that the list is there. Without this wait, the next check would pass simply
  // because nothing has been rendered yet.
  await screen.findByRole('tab', { name: /^Recurring/ });
  expect(screen.queryByText('Stop-limit orders have moved')).toBeNull();
});

test('filters by kind, closes a bot from its card and removes it from the list', async () => {
  render(
    <>
      <BotOrderList />
      <SheetHost />
    </>,
  );
  await userEvent.click(await screen.findByRole('tab', { name: /^Recurring/ }));
  // The sandbox user has two recurring plans.
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Close,/ })).toHaveLength(2));
  await userEvent.click(screen.getAllByRole('button', { name: /^Close,/ })[0]!);
  await userEvent.click(await screen.findByText('Keep the coins'));
  await userEvent.click(screen.getByText('Close the bot'));
  // The sheet first shows the expected payout, then the final record.
  await screen.findByRole('dialog', { name: 'Your bot is closed' });
  // Two plans less the closed one leave one at the exchange. Only then does the test look at
  // whether the card has gone too.
  await waitFor(async () => expect(await runningBots('aip', 'enhanced_aip')).toHaveLength(1));
  act(discardSheets);
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Close,/ })).toHaveLength(1));
});

/**
 * Throws if no bot of the type runs, so that a test stops with a clear reason instead of failing
 * later on an undefined bot.
 */
const firstOf = async (type: string) => {
  const [bot] = await runningBots(type);
  if (!bot) throw new Error(`No ${type} runs`);
  return bot;
};

test('the card of a waiting bot shows only known values, and its trigger price once', async () => {
  const waitingBots = (await runningBots('future_grid_v4')).filter(isAwaitingTrigger);
  // `BotCard` receives only an id and no list loads the bots here, so they have to be in the store
  // before it renders.
  botOrders.put(waitingBots);
  const { container } = render(<BotCard id={waitingBots[0]?.id ?? ''} />);
  // The `s` flag lets the dot match line breaks as well.
  expect(container.textContent).toMatch(/Invested.*Waits for a price of/s);
  expect(container.textContent).not.toMatch(/Starts at|trigger price/);
  expect(container.textContent).not.toContain('--');
});

/**
 * Prints the state of the toasts as JSON, so that tests can search for their texts without the
 * component that normally displays them.
 */
const Toasts = () => JSON.stringify(useToasts());

test('rejects to close a bot while its pair is under maintenance, without a request', async () => {
  render(<Toasts />);
  // The pair of this bot is under maintenance in the sandbox.
  const bot = await firstOf('gridV4');
  act(() => closeBot(bot));
  expect(
    await screen.findByText(/DOT\/BTC can't be traded right now: this bot can't be closed/),
  ).toBeTruthy();
  // The message alone would not prove that the bot was spared, so its state is read from the
  // exchange.
  expect((await read(bot)).isRunning).toBe(true);
});

test('finds out after a lost response that a bot was closed, and rejects to close it again', async () => {
  render(<Toasts />);
  const bot = await firstOf('ig');
  // The server processes the request, but its response is lost.
  await simulate('faults', {
    path: `/TRADE_HOST/orders/ig/${bot.id}/cancel/`,
    kind: 'lostResponse',
    times: 1,
  });
  // Despite the lost response, the result is an acceptance with the bot's own id, because the bot
  // did close.
  expect(await cancelSingleOrder(bot)).toEqual({ status: 'accepted', reply: bot.id });
  // The fault applied to one response only, so it can't be the cause of this rejection.
  expect(await cancelSingleOrder(bot)).toMatchObject({ status: 'rejected' });
  expect(await screen.findByText(/This bot is closed already/)).toBeTruthy();
});

test('removes a bot from the running ones when it ends by itself, and reports an end without a profit', async () => {
  const bot = await firstOf('twap');
  render(
    <>
      <BotOrderList />
      <SheetHost />
    </>,
  );
  await userEvent.click(await screen.findByRole('tab', { name: /^Order in parts/ }));
  // The card has to be seen first: otherwise the empty list expected below could be one that never
  // contained the bot.
  await screen.findByRole('button', { name: /^Close,/ });
  // Ends the bot without the app's own handling of a closing. The last argument is the request id.
  await firstValueFrom(cancelOrderObservable(bot, {}, 'ended-elsewhere'));
  // Reads the bot anew, so that the test doesn't depend on when a push or the next poll reports
  // the end.
  await act(() => firstValueFrom(readBot(bot)));
  expect(await screen.findByText('No bot fits this choice.')).toBeTruthy();
  // Orders that only buy have no profit.
  act(() => void showClosed({ bot }));
  expect(await screen.findByRole('dialog', { name: 'Your bot is closed' })).toBeTruthy();
  act(discardSheets);
});

test('shows that the copied bot has ended, and lets the follower close the copy', async () => {
  const leader = await firstOf('grid_v5');
  expect(await publishForTests(leader, { share: '0', isHidden: false })).toMatchObject({
    status: 'accepted',
  });
  // Calls the query function directly, which bypasses the query cache. `from` turns its result
  // into an observable.
  const query = publishedBot({ id: leader.id, type: leader.orderType }).queryFn();
  const published = await firstValueFrom(from(query));
  if (!published) throw new Error('Nobody can copy it');
  const choice = { amount: '500', isCompounding: false, takeProfit: '', stopLoss: '' };
  // The last argument is the id of the request.
  const { result } = await firstValueFrom(sendCopies(copyOrders(published, choice), 'copied'));
  const copy = { id: result.orderId ?? '', orderType: leader.orderType };
  // Loads the copy before its card is rendered, as the card only gets the id.
  await firstValueFrom(readBot(copy));
  render(<BotCard id={copy.id} />);
  await screen.findByRole('button', { name: /^Close,/ });
  // Until the leader's bot is loaded, the card could not show that it has ended.
  await waitFor(() => expect(queries.read(publishedOrder(published))).toBeDefined());
  expect(screen.queryByText(/has ended/)).toBeNull();
  expect(await cancelSingleOrder(leader)).toMatchObject({ status: 'accepted' });
  expect(await screen.findByRole('button', { name: /has ended. Your copy runs on/ })).toBeTruthy();
  // A copy that is already closing doesn't run on.
  const runningCopy = botOrders.get(copy.id);
  if (!runningCopy) throw new Error('The copy is missing');
  // Changes the state in the app's store only. The copy at the exchange stays as it is, so the
  // notice must vanish because of `canceling` alone.
  act(() => botOrders.put([{ ...runningCopy, state: 'canceling' }]));
  await waitFor(() => expect(screen.queryByText(/has ended/)).toBeNull());
});

test('creates a group once after a lost response, then changes and dissolves it', async () => {
  const [first, second] = await runningBots('smart_rebalance', 'martingale');
  if (!first || !second) throw new Error('Too few run');
  const entry = ({ id, orderType }: ExchangeOrder) => ({ hm_order_id: id, hm_order_type: orderType });
  // Reduces each group to its name and number of members. As the whole array is compared, a group
  // created twice would show up as `[['Calm', 1], ['Calm', 1]]`.
  const groups = async () =>
    (await runningBots('order_group')).map(({ exchangeGroupOrder: group }) => [
      group?.name,
      group?.group_sub_order_types.length,
    ]);
  // Affects a single response, so it has to be called again before each change that should lose
  // its own.
  const loseNextResponse = () =>
    simulate('faults', { path: '/tradingBotApiHost/order_group/', kind: 'lostResponse', times: 1 });
  await loseNextResponse();
  expect(await saveGroup({ name: 'Calm', order_list: [entry(first)] })).toMatchObject({ status: 'accepted' });
  expect(await groups()).toEqual([['Calm', 1]]);
  const group = await firstOf('order_group');
  await loseNextResponse();
  const changedGroup = { name: 'Both', order_list: [entry(second), entry(first)] };
  // With the existing group as second argument, this changes it: the list of groups still has one
  // entry, now with two members.
  expect(await saveGroup(changedGroup, group)).toMatchObject({ status: 'accepted' });
  expect(await groups()).toEqual([['Both', 2]]);

  // Group members on pages that haven't been loaded stay in the group. The mock makes `first` such a member.
  const originalGet = botOrders.get.bind(botOrders);
  // Only `first` appears unknown; other ids reach the real method. That one was bound before the
  // spy replaced it, as the mock would otherwise call itself.
  const get = vi
    .spyOn(botOrders, 'get')
    .mockImplementation((id) => (id === first.id ? undefined : originalGet(id)));
  // Reads the group again, because `group` dates from before the change of name and members.
  const { unmount } = render(<BotOrderGroup group={await firstOf('order_group')} onDone={() => {}} />);
  await userEvent.type(screen.getByRole('textbox'), ' kept');
  await userEvent.click(screen.getByRole('button', { name: 'Group 2 bots' }));
  // The typed text is appended to the name "Both". The count of 2 shows that saving kept the
  // member that the store doesn't know.
  await waitFor(async () => expect(await groups()).toEqual([['Both kept', 2]]));
  // The list below needs the real store again to show both cards.
  get.mockRestore();
  unmount();

  // The filter of the bot list doesn't apply to groups.
  setBotFilterInfo({ orderPairType: 'others', orderType: ['twap'] });
  // Neither member is a `twap` bot, so two cards can only appear if the filter is ignored.
  render(<BotOrderList groupId={group.id} />);
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Close,/ })).toHaveLength(2));
  // The filter outlives the component, and would otherwise still apply to lists rendered later.
  setBotFilterInfo({ orderPairType: 'all', orderType: 'all' });

  await loseNextResponse();
  expect(await dissolveGroup(group)).toMatchObject({ status: 'accepted' });
  expect(await groups()).toEqual([]);
  // Dissolving removes the group only: its former member goes on running.
  expect((await read(first)).isRunning).toBe(true);
});

test('leaves the page of a group once it is dissolved', async () => {
  const [bot] = await runningBots('martingale');
  if (!bot) throw new Error('None runs');
  const order_list = [{ hm_order_id: bot.id, hm_order_type: bot.orderType }];
  expect(await saveGroup({ name: 'Short-lived', order_list })).toMatchObject({ status: 'accepted' });
  const group = await firstOf('order_group');
  await openPageForTests({ main: () => 'Home', gridProDetail: () => 'Group' }, 'gridProDetail');
  // The async `act` waits for the promise of the action. If the action were missing, `?.` would
  // skip it and the check of the route below would fail.
  await act(async () =>
    botActionsFor(group)
      .find(({ key }) => key === 'dissolve')
      ?.run(group),
  );
  await waitFor(() => expect(navigationContainerRef.getCurrentRoute()?.name).toBe('main'));
});

test('offers to recover or give up a bot that was stopped by an error', () => {
  const data = { status: 'canceled', can_retry: true };
  const bot = { hm_order_id: '1', hm_order_type: 'twap', base: 'BTC', quote: 'USDT', status: 'canceled' };
  const stopped = convertToExchangeOrder({ ...bot, hm_order_data: data });
  // `arrayContaining` accepts further actions and any order, so the test depends only on these
  // two.
  expect(stopped && botActionsFor(stopped).map(({ key }) => key)).toEqual(
    expect.arrayContaining(['recover', 'giveUp']),
  );
});

// The grid pauses when the price falls to `trigger_pause_price_down`. Until then, the user can cancel the pause.
test.each([
  [{}, false],
  [{ trigger_pause_price_down: '50000' }, true],
  // The pause has begun already.
  [{ trigger_pause_price_down: '50000', status: 'paused' }, false],
])('a futures grid with %o has a cancellable pause: %s', (fields, isAvailable) => {
  // `fields` comes last, so that the `paused` of the third case replaces `running`. The outer
  // `status` is `open` in all three.
  const data = { status: 'running', high: '80000', low: '60000', trend: 'long', ...fields };
  const bot = { hm_order_id: '1', hm_order_type: 'future_grid_v4', base: 'BTC.PERP', quote: 'USDT' };
  const grid = convertToExchangeOrder({ ...bot, status: 'open', hm_order_data: data });
  // If the conversion gave no bot, the result would be undefined and not `false`, so the negative
  // cases can't pass by accident.
  expect(grid && botActionsFor(grid).some(({ key }) => key === 'callOffPause')).toBe(isAvailable);
});

test.each([
  [true, true],
  // Closing a loan turns off its renewal: this one is closed already, and ends with its term.
  [false, false],
  // The server omitted the field.
  [undefined, true],
])('a loan with automatic renewal %s can be closed: %s', (enable_recur, isAvailable) => {
  const bot = { hm_order_id: '1', hm_order_type: 'bitfinex_certificate', base: 'BTC', quote: 'USDT' };
  const loan = convertToExchangeOrder({ ...bot, status: 'open', hm_order_data: { enable_recur } });
  // Only an explicit `false` takes the action away. A missing value counts as a loan that can
  // still be closed.
  expect(loan && botActionsFor(loan).some(({ key }) => key === 'close')).toBe(isAvailable);
});
