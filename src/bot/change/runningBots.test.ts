/*
 * Runs changes of spot grids, martingales, recurring plans and other bots against a simulated
 * exchange, and judges them by what the server stores. A typical test picks a bot with `firstOf`,
 * makes the change, compares the `status` of the outcome and then loads the record again with
 * `readBot`. The object that was passed to the change is a snapshot: it keeps its old values, and
 * a few tests use it on purpose to act on outdated data. `simulate` makes the next request to a
 * path fail in a chosen way, so it has to be called before the change.
 */
import { firstValueFrom, from, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { botData, isAwaitingTrigger } from '@/bot/card/botState';
import { createOrder } from '@/bot/create/createOrder';
import { openingOf } from '@/bot/futuresGrid/records/adjustments';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import { botOrders } from '@/bot/live/botOrders';
import { startAfterDelay } from '@/bot/martingale/signals';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { OutdatedError } from '@/change/checks';
import * as toasts from '@/component/toast/toast';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { hosts, sendChange } from '@/network/request/requests';
import { notifyUserChange } from '@/network/user/userChange';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { adjustSpotGrid } from './adjust/adjustSpotGrid';
import { changeablePurchasesOf, changePurchase } from './adjust/recurringPlan';
import { changeRoundSignal, roundSignalOf } from './adjust/roundSignal';
import { changeTrailing, hasMovingOption } from './adjust/trailing';
import { withoutImpossibleTopUp } from './botErrors';
import { firstOf, latestOf, isTrading, olderGrid } from './changesForTests';
import { cancelSingleOrder } from './close/closeRequest';
import { pauseSpotGrid, resumeSpotGrid } from './pause/pauseSpotGrid';
import { readBot } from './readBot';
import { isBeyondOpeningLimit } from './start/openingLimit';
import { recoverBot } from './start/startAgain';
import { changePercentStop } from './stops/changePercentStop';
import { percentStopsOf } from './stops/percentStops';

/** The tests of this file share a server: a bot that one test changes or closes stays so for the next ones. */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

/** Accepts every stop. */
const acceptStop = () => undefined;

// Raises the upper limit by 2% and keeps the lower limit and the number of rows. A range of 60,000
// to 70,000 would become 60,000 to 71,400.
test('changes the range of a running spot grid without adding funds', async () => {
  const bot = await firstOf('grid_v5', (one) => one.quote === 'USDT' && isTrading(one));
  const grid = runningGridOf(bot);
  if (!grid) throw new Error('This is no grid');
  // The middle of the range is certain to lie inside the old and the new limits, whatever the
  // simulated market does.
  const price = (grid.high + grid.low) / 2;
  const range = { top: (grid.high * 1.02).toFixed(2), bottom: grid.low.toFixed(2), row: String(grid.number) };
  const symbol = pairForTests(bot.symbol, { amount: 6 });
  // 0.001 is the fee rate.
  const form = rangeFormOf(bot, grid, symbol, range, price, '0.001');
  const before = await availableUsdt();
  // Answers both questions as a consenting user would. `confirm` emits the range unchanged, so the
  // limit that is compared below is the requested one.
  const questions = { askPrice: () => of(true), confirm: () => of(range) };
  expect(
    await adjustSpotGrid(
      bot,
      () => form,
      grid,
      questions,
      () => {},
    ),
  ).toMatchObject({ status: 'accepted' });
  const after = await firstValueFrom(readBot(bot));
  expect(after && runningGridOf(after)?.high).toBe(Number(range.top));
  // Compares exactly, not approximately: even a tiny payment would show that the change has taken
  // funds.
  expect(await availableUsdt()).toBe(before);
});

test('a pending stop order can be cancelled', async () => {
  // A stop order to buy waits until the price has risen to `stop`. This one is very high, so that
  // the order is still pending when it is cancelled.
  const order = { base: 'BTC', quote: 'USDT', type: 'market', side: 'buy', stop: '900000', quantity: '90' };
  const url = `${hosts().TRADE_HOST}/orders/stop_limit_pro/`;
  await firstValueFrom(sendChange(url, order, { signature: true }));
  const bot = await firstOf('stop_limit_pro');
  expect(await cancelSingleOrder(bot, { onOutcome: () => {} })).toMatchObject({ status: 'accepted' });
  // The cancelled order must still have a record. If it were gone, the value would be undefined,
  // which fails here as well.
  expect((await firstValueFrom(readBot(bot)))?.isRunning).toBe(false);
});

test.each(['martingale', 'futures_martingale', 'smart_rebalance'])(
  '%s: sets and removes stops',
  async (type) => {
    const bot = await firstOf(type);
    // Falls back to the first snapshot if the server returns no record, so that the following
    // changes still get a bot.
    const latest = async () => (await firstValueFrom(readBot(bot))) ?? bot;
    const stops = async () => percentStopsOf(await latest());
    expect(await changePercentStop(bot, 'takeProfit', '80', acceptStop)).toMatchObject({
      status: 'accepted',
    });
    expect(await changePercentStop(await latest(), 'stopLoss', '-60', acceptStop)).toMatchObject({
      status: 'accepted',
    });
    // Both stops must be there: setting the second one must not have overwritten the first.
    expect(await stops()).toEqual({ takeProfit: '80', stopLoss: '-60' });
    // Removes the take-profit alone. The stop-loss of the previous step has to survive this.
    expect(await changePercentStop(await latest(), 'takeProfit', '', acceptStop)).toMatchObject({
      status: 'accepted',
    });
    expect(await stops()).toEqual({ takeProfit: '', stopLoss: '-60' });
  },
);

test('warns if the server accepts a stop without setting it', async () => {
  const bot = await firstOf('futures_martingale');
  // The spy has to exist before the change. It still calls the real `toast`, as it has no
  // replacement.
  const showToast = vi.spyOn(toasts, 'toast');
  const path = `/tradingBotApiHost/futures_martingale/${bot.id}/trigger_price/`;
  // Responds with success, but doesn't process the request.
  await simulate('faults', { path, kind: 'errorCode', code: 0, times: 1 });
  // The outcome stays `accepted`, because the server has answered with success. That the stop is
  // missing is reported separately, by the toast, which may come after the outcome.
  expect(await changePercentStop(bot, 'stopLoss', '-70', acceptStop)).toMatchObject({ status: 'accepted' });
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledWith('running_stop_differs', 6000));
});

test('finds a pause after a lost response in the record of the bot, which can be resumed only once', async () => {
  const bot = await firstOf('grid_v5', isTrading);
  await simulate('faults', {
    path: `/tradingBotApiHost/grid_v5/${bot.id}/pause/`,
    kind: 'lostResponse',
    times: 1,
  });
  // The server has paused the grid, but the app got no answer. The outcome can be `accepted` only
  // because the app finds the pause afterwards.
  expect(await pauseSpotGrid(bot)).toMatchObject({ status: 'accepted' });
  expect((await firstValueFrom(readBot(bot)))?.innerStatus).toBe('paused');
  // In the sandbox, the request that restarts a failed bot also resumes a paused one. The user must have seen the pause.
  expect(await recoverBot(bot)).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError) });
  // `latestOf` returns the record with the pause, so this request rests on what the user can see
  // now, unlike the one before.
  expect(await recoverBot(await latestOf(bot))).toMatchObject({ status: 'accepted' });
  // The grid runs again, so there is nothing left to resume.
  expect(await recoverBot(bot)).toMatchObject({ status: 'rejected' });
});

test('a grid can be paused again after an unanswered pause and a restart', async () => {
  const bot = await firstOf('grid_v5', isTrading);
  const status = async () => (await firstValueFrom(readBot(bot)))?.innerStatus;
  await simulate('faults', {
    path: `/tradingBotApiHost/grid_v5/${bot.id}/pause/`,
    kind: 'lostResponse',
    times: 1,
  });
  // Not awaited, because the app has to be still waiting for the answer when the reload is
  // simulated.
  const unansweredRequest = pauseSpotGrid(bot);
  // Polls until the server has executed the pause. Without this, the reload could come before the
  // request had any effect.
  await vi.waitFor(async () => expect(await status()).toBe('paused'));
  // Simulates a reload before the result is known.
  notifyUserChange();
  await unansweredRequest;
  expect(await resumeSpotGrid(await latestOf(bot))).toMatchObject({ status: 'accepted' });
  expect(await status()).toBe('running');
  // The app must not take this for a repetition of the unanswered pause, which would leave the
  // grid running. The status below proves that it was paused anew.
  expect(await pauseSpotGrid(await latestOf(bot))).toMatchObject({ status: 'accepted' });
  expect(await status()).toBe('paused');
  // Lets the grid run again, as later tests also pick bots of this type.
  await resumeSpotGrid(await latestOf(bot));
});

test('a grid can skip its opening limit only if the price has passed it', async () => {
  const bot = await firstOf('grid_v5');
  /** The bot, as if it waited to open its position until the price is at most this limit. */
  const waitingUpTo = (open_position_buy_limit: string) => {
    // Rebuilds the bot from its raw record, so that the limit passes through the same conversion
    // as one from the server.
    const { originOrderData } = bot;
    const data = { ...botData(bot), trend: 'long', status: 'openPosition', open_position_buy_limit };
    return convertToExchangeOrder({ ...originOrderData, hm_order_data: data }) ?? bot;
  };
  // Pushes a price of 100. `WireTicker` explains the field names.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: bot.base, q: bot.quote, p: 100, u: 100, c: 0 }]);
  // At a price of 100, a long grid that buys up to 99 has been passed by the price, while one that
  // buys up to 101 has not.
  expect([isBeyondOpeningLimit(waitingUpTo('99')), isBeyondOpeningLimit(waitingUpTo('101'))]).toEqual([
    true,
    false,
  ]);
});

test('changes the amount and price limit of one coin in a plan', async () => {
  const bot = await firstOf('enhanced_aip');
  // Takes the first entry. The default keeps the destructuring from throwing if the plan has none,
  // so that the next line can report it.
  const [[base, before] = []] = changeablePurchasesOf(bot);
  if (!base || !before) throw new Error('It buys nothing');
  const newPurchase = { ...before, amount: '45', priceLimit: '90000' };
  expect(await changePurchase(bot, base, before, newPurchase)).toMatchObject({ status: 'accepted' });
  const latest = await firstValueFrom(readBot(bot));
  // A later entry of a Map replaces an earlier one with the same key. The expected plan is thus
  // the old one with a single purchase exchanged, and the other coins must be unchanged.
  expect(latest && changeablePurchasesOf(latest)).toEqual(
    new Map([...changeablePurchasesOf(bot), [base, newPurchase]]),
  );
});

test.each(['grid_v5', 'gridV4'])(
  'a running %s and a new one accept a moving range with longer candles',
  async (type) => {
    const bot = await firstOf(type);
    const moving = {
      movingIndicatorType: 'sma',
      movingIndicatorInterval: '4h',
      movingIndicatorParam: '60',
      movingTrailingUpParam: '0.01',
    };
    expect(await changeTrailing(bot, moving)).toMatchObject({ status: 'accepted' });
    const latest = await firstValueFrom(readBot(bot));
    expect(latest && hasMovingOption(latest, moving)).toBe(true);
    // The same option as in `moving`, but with the field names of a request that creates a bot.
    const gridProParam = {
      ...olderGrid,
      type,
      moving_indicator_type: 'sma',
      moving_indicator_interval: '4h',
      moving_indicator_param: '60',
      moving_trailing_up_param: '0.01',
    };
    const { orderId } = await firstValueFrom(createOrder({ gridProParam }));
    // Looks for the id, as the first bot of this type could be the one changed above. Comparing
    // with the same `moving` shows that both ways store the same option.
    expect(hasMovingOption(await firstOf(type, ({ id }) => id === orderId), moving)).toBe(true);
  },
);

test.each(['martingale', 'futures_martingale'])('%s: changes the signal of the next round', async (type) => {
  const bot = await firstOf(type);
  expect(await changeRoundSignal(bot, startAfterDelay('90'))).toMatchObject({ status: 'accepted' });
  const latest = await firstValueFrom(readBot(bot));
  expect(latest && roundSignalOf(latest)).toEqual(startAfterDelay('90'));
});

test('returns the initial position of a futures grid', async () => {
  // A grid that still waits for its trigger has no position yet, and therefore no opening to look
  // up.
  const bot = await firstOf(
    'future_grid_v4',
    (one) => botData(one).trend === 'short' && !isAwaitingTrigger(one),
  );
  // Calls the query function directly, without a component or a cache. `from` accepts a promise as
  // well as an observable.
  const opening = await firstValueFrom(from(openingOf(bot).queryFn()));
  // A short position is a negative amount. A missing record would give NaN, which is not less than
  // 0 and fails too.
  expect(Number(opening?.base_amount)).toBeLessThan(0);
});

test.each([
  ['the account', {}, '-2010'],
  ['a lead bot', { copy_bot_order_id: '7' }, ''],
  ['demo money', { quote: VIRTUAL_CURRENCY }, ''],
])('offers a deposit only if a missing balance is that of the account: %s', async (_, record, code) => {
  // `record` comes last, so that it overrides the fields of the real bot. The id of its own keeps
  // this copy apart from that bot.
  const bot = { ...(await firstOf('grid_v5')), id: 'withoutBalance', ...record };
  // The function below gets no more than an id, so the bot has to be stored first.
  botOrders.put([bot]);
  // The error code decides whether a message has a button for deposits.
  const outcome = withoutImpossibleTopUp(bot.id, { status: 'rejected', error: { code: -2010 }, done: 0 });
  expect('error' in outcome && errorCodeOf(outcome.error)).toBe(code);
});
