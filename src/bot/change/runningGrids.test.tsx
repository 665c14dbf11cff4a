/*
 * Tests running futures grids and hedges from end to end: a grid is opened in a sandbox, changed
 * through the app's functions, and then compared with the server's record and the account balance.
 * The sandbox and the app have separate prices: `movePrice` changes the former, `setPrice` the
 * latter, and a test that needs both must call both. `read` returns the current record, while a
 * `bot` from an earlier step stays as it was, which several tests use to imitate an outdated
 * screen. Lost responses, dropped requests and reloads are simulated to show that a change is made
 * once and reported truthfully. Previews are tested by rendering their hooks without a component.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { defaultConfig, useFGOrderConfig } from '@/bot/card/cardFields';
import { createOrder } from '@/bot/create/createOrder';
import { fetchOrderIncomes, getCopyBotOrderOperationList } from '@/bot/detail/records/recordRequests';
import { adjustRecordRows } from '@/bot/futuresGrid/records/adjustmentRows';
import { useAdjustRecordList } from '@/bot/futuresGrid/records/adjustments';
import { useFetchTransferRecord } from '@/bot/futuresGrid/records/transfers';
import { stopEntry } from '@/bot/futuresGrid/stopEntry';
import { queryAllBotOrdersV5, queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { userPayoutOf } from '@/bot/profit/settledProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { OutdatedError } from '@/change/checks';
import * as searches from '@/change/recovery/search';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as notices from '@/component/alert/showPersistentNotice';
import { latestPrice } from '@/market/ticker/latestPrice';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { type Data, toRecordList } from '@/network/answer/fields';
import { formatNumber } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { Network } from '@/network/request/Network';
import { hosts, sendQuery } from '@/network/request/requests';
import { notifyUserChange } from '@/network/user/userChange';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { adjustGrid, useAdjustParamsCheckInfo } from './adjust/adjustFuturesGrid';
import type { AdjustParams } from './adjust/adjustRequest';
import { postChange } from './changeBot';
import { cancelSingleOrder } from './close/closeRequest';
import { closingSheetOf } from './close/closingSheet';
import { changeLeverage } from './leverage/changeLeverage';
import { useCheckInfo, useHedgeGridMarginCheckInfo } from './money/hedgeTransfers';
import { marginForDollars, transferMargin, useGFDWMarginCheckInfo } from './money/margin';
import { commitReinvestment } from './money/reinvest';
import { useProfitCheckInfo, withdrawProfit } from './money/withdrawProfit';
import { cancelPause, pauseGrid, resumeGrid } from './pause/pauseFuturesGrid';
import { addFundsParams } from './position/add';
import { reducePosition } from './position/reduce';
import { cancelTriggers, checkInvestInTriggerTPSL } from './position/triggers';
import { copyForTests } from './publish/publishForTests';
import { readBot } from './readBot';
import { changeTriggerPrice, conflictingStops, startNow } from './start/startFuturesGrid';
import { changeStop } from './stops/futuresGridStops';

/**
 * `simulate` changes the sandbox server: its clock and prices, or how the next requests fail. All tests share its demo account.
 * Closing a grid at the end of a test returns the investment.
 */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
beforeEach(mockTickerService);

/**
 * Replaces the report to the user, as most tests check the returned outcome instead. The test
 * about the notice after a failed reinvestment leaves this argument out, so that the normal report
 * appears.
 */
const ignoreOutcome = () => {};
/** Accepts every stop. */
const acceptStop = () => undefined;
const pair = { base: 'BTC.PERP', quote: 'USDT' };
/**
 * Returns the bot as the server has it now. Where the app's own store must have the latest record
 * too, the tests call `readBot`.
 */
const read = async ({ id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>) =>
  (await firstValueFrom(queryGridOrderBasicByIdWithRestApi(id, orderType))).gridOrder;

/** Publishes a price to the app, but not to the sandbox. `WireTicker` explains the field names. */
const setPrice = (price: number, { base: b, quote: q } = pair) =>
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: price, u: price, c: 0 }]);
/** Starts a grid and publishes its price to the app. */
const openGrid = async (more: Data = {}, coins = pair) => {
  const url = `${hosts().tradingBotApiHost}/future_grid_v4/ai_strategy/`;
  const [strategy] = toRecordList(await firstValueFrom(sendQuery(url, coins)));
  // Falls back to an empty object if the server suggests no range, so that destructuring doesn't
  // throw here.
  const { low, high } = toRecordList(strategy?.options)[0] ?? {};
  // By default a long grid with 1,000 USDT at 3x. The upper limit is 30% above the suggested one,
  // so 70,000 becomes 91,000, which leaves room for the price rises in the tests. `more` comes
  // last and can replace each of these values.
  const gridProParam = {
    type: 'future_grid_v4',
    ...coins,
    bottom: low,
    top: String(Number(high) * 1.3),
    row: 20,
    grid_type: 'geometric',
    trend: 'long',
    leverage: '3',
    quote_investment: '1000',
    ...more,
  };
  const { orderId = '' } = await firstValueFrom(createOrder({ gridProParam }));
  const bot = await read({ id: orderId, orderType: 'future_grid_v4' });
  // Grids that wait for their trigger price have no `initPrice` yet.
  const price = bot.exchangeGridV4FuturesOrder?.initPrice || (Number(low) + Number(high)) / 2;
  // Without this, the app would have no price for the new grid, or one that an earlier test has
  // published.
  setPrice(price, coins);
  return bot;
};
/**
 * Throws instead of returning undefined, so that a test can read fields directly and a wrong type
 * of bot fails with a clear message.
 */
const gridOf = (bot: ExchangeOrder) => {
  if (!bot.exchangeGridV4FuturesOrder) throw new Error('This is no futures grid');
  return bot.exchangeGridV4FuturesOrder;
};
/**
 * Multiplies the current price of the sandbox, so consecutive calls compound. Then the clock moves
 * on, to let the server process the new price. The price that the app knows stays the same.
 */
const movePrice = async (factor: number) => {
  await simulate('price', { coin: 'BTC', factor });
  await simulate('clock', { shift: 2000 });
};
/** Moves the price up and down until the grid has a profit. */
const trade = async () => {
  // One step after the other, as the grid earns by crossing its levels in both directions. The
  // price goes to about 1.03, 0.999, 1.029, 1.008 and 1.039 times the start, and thus ends almost
  // 4% higher.
  for (const factor of [1.03, 0.97, 1.03, 0.98, 1.03]) await movePrice(factor);
};
/**
 * Used with `toMatchObject`, so an outcome may have further fields.
 */
const accepted = { status: 'accepted' };
/** A new range whose upper limit changes by `factor`, and 50 USDT more. Each new range has to set `is_reinvest`. */
const rangeOf = (bot: ExchangeOrder, factor: number): AdjustParams => {
  const { low, high, number: row } = gridOf(bot);
  const range = { bottom: String(low), top: String(high * factor), row };
  return { type: 'adjust_params', ...range, quote_investment: '50', is_reinvest: true };
};

test('checks an added investment, and takes it from the account', async () => {
  const bot = await openGrid();
  const params = addFundsParams(bot, { investment: '200', extraMargin: '50' });
  // Starts with an investment of 1, so that there is an earlier preview which must not be shown
  // for the amount entered next.
  const { result, rerender, unmount } = renderHook(
    ({ investment }) => useAdjustParamsCheckInfo(bot, { ...params, quote_investment: investment }),
    { initialProps: { investment: '1' } },
  );
  await waitFor(() => expect(result.current.info).toBeDefined());
  rerender({ investment: '200' });
  // The preview of the previous amount is dropped.
  expect(result.current.info).toBeUndefined();
  // 1,000 + 200. The extra margin of 50 is not part of the investment.
  await waitFor(() => expect(result.current.info?.quote_investment_after).toBe('1200'));
  unmount();
  const before = await availableUsdt();
  expect(await adjustGrid(bot, params, ignoreOutcome)).toMatchObject(accepted);
  // Both amounts leave the account: 200 + 50.
  expect(before - (await availableUsdt())).toBeCloseTo(250, 6);
  expect(gridOf(await read(bot))).toMatchObject({ quote_investment: 1200, extra_margin: 50 });
});

test('adds funds to a copy without the range that its leader hides', async () => {
  const copy = await copyForTests(await openGrid(), { amount: '1000', isHidden: true });
  // The hidden limits are NaN, not 0 or undefined. The matcher treats NaN as equal to NaN, unlike
  // `===`.
  expect(gridOf(copy)).toMatchObject({ high: Number.NaN, number: Number.NaN });
  // Must work without the limits of the copy. If NaN got into the parameters, the preview and the
  // request below would contain an invalid range.
  const params = addFundsParams(copy, { investment: '200' });
  const { result, unmount } = renderHook(() => useAdjustParamsCheckInfo(copy, params));
  await waitFor(() => expect(result.current.info?.check_result).toBe(true));
  unmount();
  expect(await adjustGrid(copy, params, ignoreOutcome)).toMatchObject(accepted);
  expect(gridOf(await read(copy)).quote_investment).toBe(1200);
});

test('adds funds once after a lost response or a double tap', async () => {
  const bot = await openGrid();
  const before = await availableUsdt();
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/adjust_params/`;
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  const params = addFundsParams(bot, { investment: '100' });
  // Both calls start before either has an answer, like a double tap. The second is stopped, while
  // the first has to find the result of its lost response.
  const ends = await Promise.all([
    adjustGrid(bot, params, ignoreOutcome),
    adjustGrid(bot, params, ignoreOutcome),
  ]);
  expect(ends).toMatchObject([accepted, { status: 'stopped' }]);
  // 100, not 200: neither the second tap nor the recovery after the lost response has paid again.
  expect(before - (await availableUsdt())).toBeCloseTo(100, 6);
});

test('sets a stop-loss again that another device has replaced after a lost response', async () => {
  const bot = await openGrid();
  // Reads the bot before each attempt, so that the second one knows the stop-loss of the other
  // device.
  const setStop = async (price: string) => {
    const stop = { stop_type: 'price', price } as const;
    return changeStop(await read(bot), 'stop-loss', stop, acceptStop, ignoreOutcome);
  };
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/trigger_price/`;
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  // The app doesn't find the result of the first request.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  // The server has set this stop-loss, but the app can't know that: it has neither a response nor
  // a search result.
  expect(await setStop('20000')).toMatchObject({ status: 'unknown' });
  // Another device sets its own stop-loss.
  const other = { stop_type: 'price', price: '21000' } as const;
  const list = [stopEntry('stop-loss', other, { ...bot, mode: gridOf(bot).mode, trend: 'long' })];
  // Posts the entry without `changeStop`, as a request from elsewhere would reach the server.
  await firstValueFrom(postChange(bot, 'trigger_price', { list }));
  expect(gridOf(await read(bot)).stop).toBe(21_000);
  // Asks for the same price as the unanswered request. If the app took that earlier request for
  // the result of this one, the stop would stay at 21,000.
  expect(await setStop('20000')).toMatchObject(accepted);
  expect(gridOf(await read(bot)).stop).toBe(20_000);
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test('repeats a request that never arrived, even after another change', async () => {
  const bot = await openGrid();
  const before = await availableUsdt();
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/transfer/`;
  // The third argument would be called when the server has accepted the transfer.
  const add = async () =>
    transferMargin(await read(bot), { direction: 'in', amount: '50' }, undefined, ignoreOutcome);
  // Unlike a lost response, a dropped request is never executed. The app sees the same in both
  // cases, hence the outcome `unknown`.
  await simulate('faults', { path, kind: 'drop', times: 1 });
  expect(await add()).toMatchObject({ status: 'unknown' });
  // Changes the bot in between, so that its record differs from the one at the first attempt. The
  // repetition must not be refused for that.
  await changeStop(
    bot,
    'stop-loss',
    { stop_type: 'profit_amount', price: '-100' },
    acceptStop,
    ignoreOutcome,
  );
  // `toEqual` allows no further fields, so an `isEarlier: true` would fail here. The transfer was
  // made now and not found as an older one.
  expect(await add()).toEqual({ status: 'accepted', reply: { state: 'done' } });
  expect(before - (await availableUsdt())).toBeCloseTo(50, 6);
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test.each<[string, (range: Pick<AdjustParams, 'bottom' | 'top' | 'row'>) => [AdjustParams, AdjustParams]]>([
  [
    'the amount that a new range lacks',
    (range) => {
      // This case varies the amount: 50 and then 50.3, for the same range.
      const requested = { type: 'adjust_params', ...range, is_reinvest: true } as const;
      return [
        { ...requested, quote_investment: '50' },
        // Calculated again for the second attempt, at another price.
        { ...requested, quote_investment: '50.3' },
      ];
    },
  ],
  [
    'an investment for a moving range',
    ({ top, ...range }) => {
      // This case varies the range: the amount stays 50, but the upper limit differs between the
      // attempts.
      const added = { type: 'adjust_params', ...range, quote_investment: '50' } as const;
      return [
        { ...added, top },
        // The upper limit has moved a little.
        { ...added, top: `${top}5` },
      ];
    },
  ],
])('adds %s once, even if it differs in the second attempt', async (_, attemptsOf) => {
  const bot = await openGrid();
  const before = await availableUsdt();
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/`;
  await simulate('faults', { path: `${path}adjust_params/`, kind: 'lostResponse', times: 1 });
  // The result can't be looked up, either.
  await simulate('faults', { path: `${path}operation_list/`, kind: 'errorCode', times: 3 });
  // The new range is the old one with an upper limit that is 5% higher. It is calculated once, so
  // the two attempts differ just in what `attemptsOf` changes.
  const { low, high, number } = gridOf(bot);
  const range = { bottom: String(low), top: String(high * 1.05), row: number };
  const [first, second] = attemptsOf(range);
  // The first request was executed, but the response is lost and the list of operations fails too,
  // so nothing tells the app about it.
  expect(await adjustGrid(bot, first, ignoreOutcome)).toMatchObject({ status: 'unknown' });
  expect(await adjustGrid(bot, second, ignoreOutcome)).toMatchObject(accepted);
  // Only the 50 of the first attempt were paid. A second execution would make it about 100, and
  // replacing the first by the second would make it 50.3 in one of the cases.
  expect(before - (await availableUsdt())).toBeCloseTo(50, 6);
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test.each<[string, string, (bot: ExchangeOrder) => Promise<ChangeOutcome>]>([
  [
    'a smaller position',
    'reduce',
    // `of(true)`: the user confirms the reduction, which is only asked if nothing would be paid out.
    (bot) =>
      reducePosition(bot, { amount: (gridOf(bot).position * 0.6).toFixed(3) }, () => of(true), ignoreOutcome),
  ],
  [
    'another leverage',
    'leverage',
    // From 3x to 5x, the margin of 3,000 becomes 1,800.
    (bot) => changeLeverage(bot, { leverage: '5', returned: new SafeDecimal(1200) }, ignoreOutcome),
  ],
  // `false`: the user has not agreed to remove the stop-loss.
  ['reinvested profit', 'adjust_params', (bot) => commitReinvestment(bot, false, ignoreOutcome)],
])('finds a lost change after a restart instead of reporting a rejection: %s', async (_, action, make) => {
  const bot = await openGrid({ row: 50, quote_investment: '3000' });
  // Reinvesting needs a profit, which a new grid doesn't have.
  await trade();
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/${action}/`;
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  // Both attempts use this record from before the change, as the user would repeat exactly what
  // failed.
  const before = await read(bot);
  const unanswered = make(before);
  // A reduction and a higher leverage lower the investment, and reinvesting raises it. A different
  // value therefore shows in each case that the server has executed the request.
  await vi.waitFor(async () =>
    expect(gridOf(await read(bot)).quote_investment).not.toBe(gridOf(before).quote_investment),
  );
  // Simulates a reload before the result is known.
  notifyUserChange();
  await unanswered;
  // The investment after a single execution, to compare it with the value after the second
  // attempt.
  const { quote_investment } = gridOf(await read(bot));
  // `isEarlier` says that the first request was found. Sending it again could fail: after a
  // reduction by 60% of the position, 40% is left, which is too little for another 60%.
  expect(await make(before)).toMatchObject({ status: 'accepted', isEarlier: true });
  expect(gridOf(await read(bot)).quote_investment).toBe(quote_investment);
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test.each<[string, (bot: ExchangeOrder) => AdjustParams, (bot: ExchangeOrder) => Promise<ChangeOutcome>]>([
  [
    'a range that was replaced by another one',
    (bot) => rangeOf(bot, 1.05),
    async (bot) => adjustGrid(await read(bot), rangeOf(bot, 1.1), ignoreOutcome),
  ],
  [
    'a pending addition that was cancelled',
    (bot) => addFundsParams(bot, { investment: '100', condition: (gridOf(bot).initPrice * 0.97).toFixed(1) }),
    async (bot) => cancelTriggers(await read(bot), 'in', ignoreOutcome),
  ],
])('does not report %s as completed when the repeated request is rejected', async (_, requestOf, undo) => {
  const bot = await openGrid();
  // Calculated once, so that the request repeated at the end is identical to the first one.
  const requested = requestOf(bot);
  // Has no slash at the end, as it is the start of two paths: that of the change itself, and that
  // of its check, which ends in `_check/`.
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/adjust_params`;
  await simulate('faults', { path: `${path}/`, kind: 'lostResponse', times: 1 });
  const unanswered = adjustGrid(bot, requested, ignoreOutcome);
  const fetchOperations = () =>
    firstValueFrom(getCopyBotOrderOperationList({ orderId: bot.id, orderType: bot.orderType }));
  // Waits until the server has executed the request whose response was lost.
  await vi.waitFor(async () => expect(toRecordList((await fetchOperations()).results)).toHaveLength(1));
  // Simulates a reload before the result is known.
  notifyUserChange();
  await unanswered;
  // Now the operation is still in the bot's history, but its effect is gone: the range is another
  // one, or the addition no longer waits.
  expect(await undo(bot)).toMatchObject(accepted);
  // The repeated request is rejected when its parameters are checked.
  await simulate('faults', { path: `${path}_check/`, kind: 'errorCode', times: 1 });
  // The old entry in the history must not turn this rejection into a success, since the bot
  // doesn't have the requested state.
  expect(await adjustGrid(bot, requested, ignoreOutcome)).toMatchObject({ status: 'rejected' });
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test('a lost reduction keeps its request id after another reduction was accepted', async () => {
  const bot = await openGrid({ quote_investment: '3000' });
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/reduce/`;
  const reduce = async (amount: string) =>
    reducePosition(await read(bot), { amount }, () => of(true), ignoreOutcome);
  // Watches the requests without replacing them, so they still reach the sandbox.
  const post = vi.spyOn(Network, 'post');
  /** Request ids of the reductions sent so far, which `once` contains. */
  const ids = () =>
    post.mock.calls.flatMap(([{ url, once: requestId }]) => (url.endsWith(path) ? [requestId] : []));
  await simulate('faults', { path, kind: 'drop', times: 1 });
  const unanswered = reduce('0.01');
  // The request must have been sent before the reload, otherwise there would be no id to keep.
  await vi.waitFor(() => expect(ids()).toHaveLength(1));
  // Simulates a reload before the result is known.
  notifyUserChange();
  await unanswered;
  // Another amount is another request. It must get an id of its own, and must not displace that of
  // the lost one.
  expect(await reduce('0.02')).toMatchObject(accepted);
  // Repeats the lost reduction. The app can't tell whether the server has executed it, so the old
  // id is needed to keep it from being counted twice.
  expect(await reduce('0.01')).toMatchObject(accepted);
  const [first, other, again] = ids();
  // The first and the third request share an id, and the second has a different one.
  expect([again === first, other === first]).toEqual([true, false]);
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test('removes limit prices and trigger prices for pausing', async () => {
  const bot = await openGrid();
  const price = gridOf(bot).initPrice;
  const at = (factor: number) => (price * factor).toFixed(1);
  // Triggers at 70% of the price and then sells at no less than 69%. With a price of 60,000, that
  // is 42,000.0 and 41,400.0.
  const limited = { stop_type: 'price_limit', price: at(0.7), limitPrice: at(0.69) } as const;
  expect(await changeStop(bot, 'stop-loss', limited, acceptStop, ignoreOutcome)).toMatchObject(accepted);
  // Keeps the trigger price and leaves out the limit, which must then disappear from the record
  // instead of remaining from the previous stop.
  const plain = { stop_type: 'price', price: at(0.7) } as const;
  expect(await changeStop(await read(bot), 'stop-loss', plain, acceptStop, ignoreOutcome)).toMatchObject(
    accepted,
  );
  // A limit price of 0 means that there is none.
  expect(gridOf(await read(bot))).toMatchObject({ loss_stop_type: 'price', loss_stop_limit_price: 0 });
  expect(await pauseGrid(await read(bot), { up: at(1.2), down: at(0.8) }, ignoreOutcome)).toMatchObject(
    accepted,
  );
  // Names the lower price alone. An omitted price is removed, not kept, as the 0 below shows.
  expect(await pauseGrid(await read(bot), { down: at(0.8) }, ignoreOutcome)).toMatchObject(accepted);
  const { trigger_pause_price_up: up, trigger_pause_price_down: down } = gridOf(await read(bot));
  expect([up, down]).toEqual([0, Number(at(0.8))]);
  expect(await cancelPause(await read(bot), ignoreOutcome)).toMatchObject(accepted);
  const after = await read(bot);
  // The price has reached neither limit, so the grid was never paused, and cancelling must not
  // stop or pause it.
  expect(after).toMatchObject({ isRunning: true, innerStatus: 'running' });
  expect(gridOf(after)).toMatchObject({ trigger_pause_price_up: 0, trigger_pause_price_down: 0 });
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test('reducing a position pays out its part of the investment', async () => {
  const bot = await openGrid();
  // A third of the position, rounded down to three decimals so that it can't exceed that part:
  // 0.05 ÷ 3 = 0.01666… becomes 0.016, where `toFixed(3)` would give 0.017.
  const amount = String(Math.floor((gridOf(bot).position / 3) * 1000) / 1000);
  const before = await availableUsdt();
  // Needs no confirmation, as a part of the investment is paid out.
  expect(await reducePosition(bot, { amount }, () => of(false), ignoreOutcome)).toMatchObject(accepted);
  const after = gridOf(await read(bot));
  // A third of 1,000 would be about 333. The bound is much lower, as rounding and the price
  // influence the exact amount.
  expect(1000 - after.quote_investment).toBeGreaterThan(100);
  expect((await availableUsdt()) - before).toBeGreaterThan(100);
  // 1,000 USDT at 3x hold a position worth about 3,000 USDT at most, far less than 5 BTC. The user
  // would confirm, so the rejection has another cause.
  const tooMuch = await reducePosition(bot, { amount: '5' }, () => of(true), ignoreOutcome);
  expect(tooMuch).toMatchObject({ status: 'rejected', error: { code: 'REDUCE_TOO_MUCH' } });
});

test('changes of margin and leverage transfer the amounts of their previews', async () => {
  const bot = await openGrid();
  const before = await availableUsdt();
  expect(
    await transferMargin(bot, { direction: 'in', amount: '100' }, undefined, ignoreOutcome),
  ).toMatchObject({
    reply: { state: 'done' },
  });
  expect(before - (await availableUsdt())).toBeCloseTo(100, 6);
  const { result, unmount } = renderHook(() =>
    useGFDWMarginCheckInfo(bot, { direction: 'out', amount: '40' }),
  );
  // The most that can be taken out is the 100 added before. The initial investment is not
  // available as margin.
  await waitFor(() => expect(result.current.info).toMatchObject({ check_result: true, max_amount: '100' }));
  unmount();
  // The server accepts the next transfer, which then fails after 100 milliseconds.
  await simulate('bots/transfer', { delay: 100, end: 'error' });
  const failing = transferMargin(
    await read(bot),
    { direction: 'out', amount: '40' },
    // Called when the server has accepted the transfer.
    () => simulate('clock', { shift: 1000 }),
    ignoreOutcome,
  );
  // `status` is about the request, which the server has accepted. `state` is about the transfer
  // itself, which was carried out later and failed.
  expect(await failing).toMatchObject({ status: 'accepted', reply: { state: 'failed' } });
  // Still the 100 from the start: the failed withdrawal has paid nothing.
  expect(before - (await availableUsdt())).toBeCloseTo(100, 6);
  expect(
    // From 3x to 5x, the margin of 1,000 becomes 600.
    await changeLeverage(await read(bot), { leverage: '5', returned: new SafeDecimal(400) }, ignoreOutcome),
  ).toMatchObject(accepted);
  // 100 were paid in and 400 came back, so the account has 300 more than at the beginning, and the
  // difference is negative.
  expect(before - (await availableUsdt())).toBeCloseTo(100 - 400, 4);
});

test('after a planned addition, an open form still adds margin and sets a stop, but takes no margin out', async () => {
  const bot = await openGrid({ extra_margin_amount: '100' });
  const condition = (gridOf(bot).initPrice * 1.02).toFixed(1);
  await adjustGrid(bot, addFundsParams(bot, { investment: '100', condition }), ignoreOutcome);
  // Read before the price rises, so this record doesn't contain the addition. It plays the part of
  // a form that stays open.
  const displayed = await read(bot);
  // A rise of 3% passes the condition, which is 2% above the opening price, so the planned 100
  // USDT are added.
  await movePrice(1.03);
  expect(gridOf(await read(bot)).quote_investment).toBe(1100);
  // Uses the outdated `displayed` in both directions, so the two outcomes differ only because of
  // the direction.
  const move = (direction: 'in' | 'out') =>
    transferMargin(displayed, { direction, amount: '40' }, undefined, ignoreOutcome);
  // The addition has moved the liquidation price, by which the user has decided.
  expect(await move('out')).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError), done: 0 });
  // More margin moves the liquidation further away, so an outdated figure does no harm here.
  expect(await move('in')).toMatchObject(accepted);
  const stop = { stop_type: 'price', price: '20000' } as const;
  expect(await changeStop(displayed, 'stop-loss', stop, acceptStop, ignoreOutcome)).toMatchObject(accepted);
  // 100 from the start + 40. That the margin isn't 100 also shows that the rejected withdrawal has
  // taken nothing.
  expect(gridOf(await read(bot))).toMatchObject({ extra_margin: 140, stop: 20_000 });
  // The following tests expect the earlier price.
  await movePrice(1 / 1.03);
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

/** Fails the change if it asks about stops that would end the bot. */
const expectNoStop = (stops: readonly string[]) => throwError(() => new Error(stops.join()));

// The factor places a stop price relative to the current price. The stop by profit needs none, as
// it is a fixed loss of 20 USDT.
test.each([
  ['price', { stop_type: 'price' }, 0.9],
  ['profit', { stop_type: 'profit_amount', price: '-20' }, undefined],
] as const)(
  'asks before resuming a grid that has passed its stop-loss, a %s, during the pause',
  async (_, settings, factor) => {
    const bot = await openGrid();
    const price = factor ? String(Math.round(Number(latestPrice(bot)) * factor)) : '-20';
    await changeStop(bot, 'stop-loss', { ...settings, price }, acceptStop, ignoreOutcome);
    // Without the stop-loss in force during the pause, the grid can pass it and still exist. That
    // is what makes the question on resuming necessary.
    await pauseGrid(await read(bot), { keepsStopLoss: false }, ignoreOutcome);
    // 85% of the price is below the stop price at 90%, and the long position has then lost more
    // than 20 USDT.
    setPrice(Number(latestPrice(bot)) * 0.85);
    // Stores the bot, from which the app calculates its profit.
    await firstValueFrom(readBot(bot));
    // The user declines. The outcome must then be `stopped`, and the grid must stay paused, as no
    // request may be sent.
    const ask = vi.fn(() => of(false));
    expect(await resumeGrid(await read(bot), ask, ignoreOutcome)).toMatchObject({ status: 'stopped' });
    expect(ask).toHaveBeenCalledWith(['stop-loss']);
    expect((await read(bot)).innerStatus).toBe('paused');
    await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
  },
);

test('a neutral grid reaches its stop-loss by the price, also if its range has grown beyond it', async () => {
  const bot = await openGrid({ trend: 'no_trend' });
  const price = Number(latestPrice(bot));
  const at = (factor: number) => String(Math.round(price * factor));
  // A neutral grid can lose in both directions, so its stop-loss has a lower and an upper price,
  // here 2% below and above the current one.
  const stop = { stop_type: 'price', price: at(0.98), stopLossHigh: at(1.02) } as const;
  await changeStop(bot, 'stop-loss', stop, acceptStop, ignoreOutcome);
  const latest = await read(bot);
  // 0.97 is below the lower stop at 0.98, 1 lies between the two, and 1.03 is above the upper stop
  // at 1.02. Both ends count as the stop-loss, not as a take-profit.
  expect([0.97, 1, 1.03].map((factor) => conflictingStops(latest, at(factor)))).toEqual([
    ['stop-loss'],
    [],
    ['stop-loss'],
  ]);
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test('asks before resuming a grid that has lost its stop-loss since it reinvested its profit', async () => {
  const bot = await openGrid({ quote_investment: '3000' });
  const openingPrice = Number(latestPrice(bot));
  await movePrice(1.05);
  // The sandbox has already moved by 5%. The app needs the same price, as the two don't share it.
  setPrice(openingPrice * 1.05);
  expect(await commitReinvestment(await read(bot), false, ignoreOutcome)).toMatchObject({
    reply: { failReason: null },
  });
  // Set after the reinvestment, so the loss of 20 USDT counts from then on.
  const stop = { stop_type: 'profit_amount', price: '-20' } as const;
  await changeStop(await read(bot), 'stop-loss', stop, acceptStop, ignoreOutcome);
  await pauseGrid(await read(bot), { keepsStopLoss: false }, ignoreOutcome);
  // Here, the grid has lost nothing in total.
  setPrice(openingPrice);
  await firstValueFrom(readBot(bot));
  // Suppose that the rise brought 100 USDT, which were reinvested. Back at the opening price, the
  // total is 0, but since the reinvestment the grid has lost 100, more than the allowed 20. A
  // check of the total profit would miss this.
  const ask = vi.fn(() => of(false));
  expect(await resumeGrid(await read(bot), ask, ignoreOutcome)).toMatchObject({ status: 'stopped' });
  expect(ask).toHaveBeenCalledWith(['stop-loss']);
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test('changes nothing if another device has already done the same', async () => {
  const rejected = { status: 'rejected', done: 0 };
  const bot = await openGrid();
  await pauseGrid(bot, {}, ignoreOutcome);
  // `bot` still says that the grid is running, like the screen of a second device. The repeated
  // pause has to be rejected, not reported as a success.
  expect(await pauseGrid(bot, {}, ignoreOutcome)).toMatchObject(rejected);
  // Kept for both attempts to resume, so that the second one acts on a pause that is already over.
  const paused = await read(bot);
  expect(await resumeGrid(paused, expectNoStop, ignoreOutcome)).toMatchObject(accepted);
  expect(await resumeGrid(paused, expectNoStop, ignoreOutcome)).toMatchObject(rejected);
  // 20% below the current price, so the new grid waits and can still be started by hand.
  const low = (Number(latestPrice(bot)) * 0.8).toFixed(2);
  const waiting = await openGrid({ condition: low });
  // Without a price, it is unknown which stops the grid would reach, so no request is sent: `done` counts the accepted ones. The
  // second argument lists the stops to remove.
  const unpriced = { ...waiting, base: 'SOL.PERP' };
  expect(await startNow(unpriced, [], ignoreOutcome)).toMatchObject({ status: 'rejected', done: 0 });
  expect(await startNow(waiting, [], ignoreOutcome)).toMatchObject(accepted);
  // `waiting` still describes a grid that hasn't started, but the server has already started it.
  expect(await startNow(waiting, [], ignoreOutcome)).toMatchObject(rejected);
});

test('withdraws or reinvests profit, after removing a stop-loss that would close the grid', async () => {
  const bot = await openGrid({ row: 50, quote_investment: '3000' });
  await trade();
  const { result, unmount } = renderHook(() => useProfitCheckInfo(bot, '1'));
  // The amount withdrawn below is 1. Waiting for more than 2 makes sure that some profit is left
  // to reinvest.
  await waitFor(() => expect(Number(result.current.info?.max_amount)).toBeGreaterThan(2));
  unmount();
  const before = await availableUsdt();
  expect(await withdrawProfit(bot, '1', undefined, ignoreOutcome)).toMatchObject({
    reply: { state: 'done' },
  });
  expect((await availableUsdt()) - before).toBeCloseTo(1, 6);
  // Closes the grid if its profit falls to 0.5%.
  const stop = { stop_type: 'profit_ratio', price: '0.005' } as const;
  expect(await changeStop(await read(bot), 'stop-loss', stop, acceptStop, ignoreOutcome)).toMatchObject(
    accepted,
  );
  // Used for both attempts, which therefore differ only in the user's consent.
  const stopped = await read(bot);
  expect(gridOf(stopped)).toMatchObject({ stop: 0.005, loss_stop_type: 'profit_ratio' });
  // The second argument is whether the user has agreed to remove the stop-loss.
  expect(await commitReinvestment(stopped, false, ignoreOutcome)).toMatchObject({
    reply: { failReason: 'STOP_LOSS_RISK' },
  });
  // The refused attempt must not have moved any profit.
  expect(gridOf(await read(bot)).quote_investment).toBe(3000);
  expect(await commitReinvestment(stopped, true, ignoreOutcome)).toMatchObject({
    reply: { failReason: null },
  });
  const after = gridOf(await read(bot));
  expect(after.quote_investment).toBeGreaterThan(3000);
  // 0 means that there is no stop-loss. It was removed for good and is not set again after the
  // reinvestment.
  expect(after.stop).toBe(0);
});

// The funds of a locked grid are tied up for a time. The other half of its profit goes to charity and to the exchange.
test('the user of a locked grid receives half of the withdrawn profit', async () => {
  const bot = await openGrid({ row: 50, quote_investment: '3000', locked_order: true });
  await trade();
  const before = await availableUsdt();
  expect(await withdrawProfit(bot, '1', undefined, ignoreOutcome)).toMatchObject({
    reply: { state: 'done' },
  });
  expect((await availableUsdt()) - before).toBeCloseTo(0.5, 6);
  const grid = gridOf(await read(bot));
  // The grid records the whole amount of 1 as withdrawn, while the part for the user is 0.5.
  // Showing `profitWithdrawn` as the payout would be twice what the account received.
  expect([grid.profitWithdrawn, Number(userPayoutOf(grid))]).toEqual([1, 0.5]);
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test.each([
  ['fails', 'errorCode', 'rejected', "the profit isn't reinvested"],
  ['has an unknown outcome', 'timeout', 'unknown', 'was taken off'],
])('reports that the stop-loss was removed if the reinvestment %s', async (_, kind, status, text) => {
  const bot = await openGrid({ row: 50, quote_investment: '3000' });
  await trade();
  // Closes the grid when its profit falls to 1 USDT. Reinvesting would take the profit below that,
  // so the stop has to be removed first.
  await changeStop(bot, 'stop-loss', { stop_type: 'profit_amount', price: '1' }, acceptStop, ignoreOutcome);
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/adjust_params/`;
  // Affects the second request alone: the stop-loss is removed through another path, which still
  // works.
  await simulate('faults', { path, kind, times: 1 });
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  // The accepted request is the removal of the stop-loss.
  expect(await commitReinvestment(await read(bot), true)).toMatchObject({ status, done: 1 });
  // Searches all arguments of all calls, so the test doesn't depend on where the notice has its
  // text.
  expect(JSON.stringify(showNotice.mock.calls)).toContain(text);
  // In both cases, the stop-loss is gone although nothing was reinvested. The user has to learn
  // this, as the grid now runs unprotected.
  expect(gridOf(await read(bot))).toMatchObject({ stop: 0, quote_investment: 3000 });
  await cancelSingleOrder(bot, { onOutcome: ignoreOutcome });
});

test('open record lists show a new change and transfer', async () => {
  const bot = await openGrid();
  const adjusted = renderHook(() => useAdjustRecordList(bot.id, bot.orderType));
  const transfers = renderHook(() => useFetchTransferRecord({ ...bot, type: 'margin' }));
  // The list must have loaded before the change. Otherwise its first request could already contain
  // the new entry, and the test wouldn't prove that an open list is updated.
  await waitFor(() => expect(adjusted.result.current.listData).toMatchObject([{ type: 'open' }]));
  await adjustGrid(bot, addFundsParams(bot, { investment: '100' }), ignoreOutcome);
  await transferMargin(await read(bot), { direction: 'in', amount: '30' }, undefined, ignoreOutcome);
  await waitFor(() => {
    // The newest entry comes first, and the opening stays in the list.
    expect(adjusted.result.current.listData).toMatchObject([
      { type: 'adjust_params', status: 'success', quote_investment: '100' },
      { type: 'open', quote_investment: '1000' },
    ]);
    expect(transfers.result.current.listData).toMatchObject([
      { direction: 'in', amount: '30', status: 'success' },
    ]);
  });
  const [latest] = adjusted.result.current.listData ?? [];
  if (!latest) throw new Error('There is no record');
  const rowsOf = (record: typeof latest) =>
    adjustRecordRows(bot, record, (value, options) => formatNumber(value, 'en', options));
  // The first row is the investment, with the unit of the quote coin.
  expect(rowsOf(latest)[0]).toEqual({ title: 'Investment', value: '100 USDT' });
  // Futures martingales list added margin among their changes, too.
  const added = { ...latest, quote_investment: '0', extra_margin: '30', base_amount: '0' };
  // Amounts of 0 get no row, so the extra margin is the only one left.
  expect(rowsOf(added)).toEqual([{ title: 'Extra margin', value: '30 USDT' }]);
});

test('the record of a coin-margined grid shows prices in the displayed form', () => {
  // The mode is JSON text inside the record, not a field of its own. It marks the grid as
  // coin-margined, for which prices are displayed inverted.
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_grid_v4',
    base: 'USDT.PERP',
    quote: 'BTC',
    status: 'open',
    hm_order_data: { ui_extra_data: JSON.stringify({ mode: 'coin_margin' }) },
  });
  if (!bot) throw new Error('This is no bot');
  const amounts = { quote_investment: '0', extra_margin: '0', base_amount: '0', avg_price: '0.00002' };
  const about = { type: 'adjust_params', status: 'success', create_time: 1, ...amounts };
  // The formatter returns the plain number, so the result depends on the conversion alone and not
  // on rounding or separators.
  const rows = adjustRecordRows(bot, { ...about, top: '0.00002', row: '20' }, (value) => String(value));
  // 1 ÷ 0.00002.
  expect(rows.slice(-2).map(({ value }) => value)).toEqual(['50000', '20']);
  // Without a position, such as after a liquidation, a grid ends without a trade.
  expect(adjustRecordRows(bot, { ...about, type: 'close', avg_price: '0' }, String)).toEqual([]);
});

test.each(['adjust_params', 'invest_in_trigger'])(
  'a failed change of type %s shows its reason as text',
  (type) => {
    const record = {
      hm_order_id: '1',
      hm_order_type: 'future_grid_v4',
      base: 'BTC.PERP',
      quote: 'USDT',
      hm_order_data: { status: 'running' },
    };
    const bot = convertToExchangeOrder(record);
    if (!bot) throw new Error('This is no bot');
    const amounts = { quote_investment: '0', extra_margin: '0', base_amount: '0', avg_price: '0' };
    // All amounts are 0 and would give no rows, so the first row has to be the reason.
    const failed = { type, status: 'error', create_time: 1, ...amounts, reason: 'MARGIN_NOT_ENOUGH' };
    const [row] = adjustRecordRows(bot, failed, String);
    expect(row?.value).toBe("The margin isn't enough for this position");
  },
);

test('all cards show the fields that the user has chosen', async () => {
  dispatch(AccountAction.init, { userId: '10000001' });
  // Two hooks at once, like two cards on the same screen.
  const cards = [renderHook(() => useFGOrderConfig()), renderHook(() => useFGOrderConfig())];
  const [first] = cards;
  // Until the stored choice has been loaded, a card shows the default fields.
  expect(first?.result.current.config).toEqual(defaultConfig);
  await waitFor(() => expect(first?.result.current.isKnown).toBe(true));
  await act(async () => {
    await first?.result.current.updateConfig({ ...defaultConfig, note: false, avgPrice: true });
    // Waits for one turn of the event loop, so that React has drawn the change before `act` ends.
    await new Promise((drawn) => setTimeout(drawn));
  });
  // The choice must be current as soon as the change is complete: the next change sends all fields.
  expect(first?.result.current.config.note).toBe(false);
  // The second card has not made the change itself, so it can only know it from the state that
  // both share.
  await waitFor(() => {
    for (const { result } of cards)
      expect(result.current.config).toMatchObject({ note: false, avgPrice: true });
  });
});

test('pauses and resumes a grid, and cancels a pending addition', async () => {
  const bot = await openGrid();
  expect(await pauseGrid(bot, {}, ignoreOutcome)).toMatchObject(accepted);
  expect((await read(bot)).innerStatus).toBe('paused');
  expect(await resumeGrid(await read(bot), expectNoStop, ignoreOutcome)).toMatchObject(accepted);
  // 10% below the opening price, so the addition stays pending during the test and can be
  // cancelled.
  const condition = String(Math.round(gridOf(bot).initPrice * 0.9));
  await adjustGrid(bot, addFundsParams(bot, { investment: '100', condition }), ignoreOutcome);
  // "-1": the funds are added when the price has fallen to the condition.
  expect(gridOf(await read(bot)).invest_in_triggers).toMatchObject([
    { condition, condition_direction: '-1' },
  ]);
  expect(await cancelTriggers(await read(bot), 'in', ignoreOutcome)).toMatchObject(accepted);
  expect(gridOf(await read(bot)).invest_in_triggers).toEqual([]);
});

test('a pending change removes the stop that the grid would reach first', async () => {
  const bot = await openGrid();
  const at = (factor: number) => String(Math.round(gridOf(bot).initPrice * factor));
  // The stop-loss at 90% and the take-profit at 110% of the opening price enclose it. A condition
  // beyond either can be reached only by passing that stop.
  await changeStop(bot, 'stop-loss', { stop_type: 'price', price: at(0.9) }, acceptStop, ignoreOutcome);
  const profitStop = { stop_type: 'price', price: at(1.1) } as const;
  await changeStop(await read(bot), 'stop-profit', profitStop, acceptStop, ignoreOutcome);
  const stopped = await read(bot);
  const conflictingStop = (factor: number) => checkInvestInTriggerTPSL(stopped, at(factor)) || undefined;
  // On the way to 0.88, the price passes the stop-loss at 0.9, and on the way to 1.15 the
  // take-profit at 1.1. In both cases the grid would close before the pending change. 0.95 and
  // 1.05 lie between the stops, so nothing is in the way.
  expect([0.88, 0.95, 1.05, 1.15].map(conflictingStop)).toEqual([
    'stop-loss',
    undefined,
    undefined,
    'stop-profit',
  ]);

  const addition = addFundsParams(stopped, { investment: '100', condition: at(0.88) });
  const add = (isConfirmed: boolean) =>
    adjustGrid(stopped, addition, ignoreOutcome, {
      conflictingStop: conflictingStop(0.88),
      confirmStopRemoval: () => of(isConfirmed),
    });
  // Without consent, neither the addition nor the removal of the stop may be sent, so the
  // stop-loss is still set afterwards.
  expect(await add(false)).toMatchObject({ status: 'stopped' });
  // `stop` is the stop-loss, `trailing` the take-profit.
  expect(gridOf(await read(bot)).stop).toBeGreaterThan(0);
  expect(await add(true)).toMatchObject(accepted);
  // The addition waits below the price, so just the stop-loss is in its way. The take-profit at
  // 1.1 has to stay.
  expect(gridOf(await read(bot))).toMatchObject({
    stop: 0,
    trailing: Number(at(1.1)),
    invest_in_triggers: [{ condition: at(0.88) }],
  });
  // A quarter of the position, so that the grid would go on after the reduction.
  const size = String(gridOf(bot).position / 4);
  const reduction = { amount: size, condition: at(1.15) };
  await reducePosition(await read(bot), reduction, () => of(true), ignoreOutcome, {
    conflictingStop: conflictingStop(1.15),
  });
  // Now the condition lies above the price, and it is the take-profit that is removed.
  expect(gridOf(await read(bot))).toMatchObject({
    trailing: 0,
    invest_out_triggers: [{ condition: at(1.15) }],
  });
});

test('changes the trigger of a waiting grid, and starts it without the stop that would close it', async () => {
  const stops = {
    loss_stop: '15000',
    loss_stop_type: 'price',
    profit_stop: '25000',
    profit_stop_type: 'price',
  };
  const bot = await openGrid({ condition: '20000', ...stops });
  expect(bot.exchangeGridV4FuturesOrder).toMatchObject({ isConditionAndNotTriggered: true, stop: 15_000 });
  expect(await changeTriggerPrice(bot, '21000', ignoreOutcome)).toMatchObject(accepted);
  // "-1": the grid starts when the price has fallen to the condition.
  expect(gridOf(await read(bot))).toMatchObject({ condition: 21_000, conditionDirection: '-1' });
  // The price is already far above 25,000.
  const conflictingStop = conflictingStops(bot, latestPrice(bot));
  // The price is above the take-profit of 25,000, so the grid would close right after its start.
  // It is also above the stop-loss of 15,000, which a long grid reaches only by falling.
  expect(conflictingStop).toEqual(['stop-profit']);
  expect(await startNow(await read(bot), conflictingStop, ignoreOutcome)).toMatchObject(accepted);
  // The take-profit is gone and the stop-loss remains, as `startNow` has removed just the stops in
  // its list.
  const after = { isConditionAndNotTriggered: false, trailing: 0, stop: 15_000 };
  expect(gridOf(await read(bot))).toMatchObject(after);
});

test.each(['short', 'no_trend'])(
  'the stop of a coin-margined grid is entered in displayed prices (%s)',
  async (trend) => {
    const coinMargined = { base: 'USDT.PERP', quote: 'BTC' };
    const ui_extra_data = JSON.stringify({ mode: 'coin_margin' });
    const bot = await openGrid({ ui_extra_data, trend, quote_investment: '0.02' }, coinMargined);
    // In displayed prices, a short grid of this pair gains when BTC rises, so its stop-loss is below the price.
    const stop = { stop_type: 'price', price: '20010' } as const;
    // The user enters 20,010 dollars per BTC, but the traded pair counts the other way round: 1 ÷
    // 20,010 ≈ 0.00004998.
    expect(await changeStop(bot, 'stop-loss', stop, acceptStop, ignoreOutcome)).toMatchObject(accepted);
    // Gives the server time to check the stop. If it had been stored on the wrong side of the
    // price, the grid would be closed by now.
    await simulate('clock', { shift: 5000 });
    const after = await read(bot);
    expect(after.isRunning).toBe(true);
    // Not exactly 20,010: the server stores the inverted price in steps of the traded pair.
    expect(Number(gridOf(after).stop_for_ui)).toBeCloseTo(20_010, -1);
  },
);

test('margin for a coin-margined grid can be paid in dollars', async () => {
  const ui_extra_data = JSON.stringify({ mode: 'coin_margin' });
  const about = { trend: 'short', quote_investment: '0.05', ui_extra_data };
  const bot = await openGrid(about, { base: 'USDT.PERP', quote: 'BTC' });
  // The grid keeps its margin in BTC. `coin` says that the amount is in USDT, so the preview has
  // to convert it.
  const { result, unmount } = renderHook(() =>
    useGFDWMarginCheckInfo(bot, { direction: 'in', amount: '100', coin: 'USDT' }),
  );
  await waitFor(() => expect(result.current.info?.check_result).toBe(true));
  unmount();
  const before = await availableUsdt();
  const move = { direction: 'in', amount: '100', coin: 'USDT' } as const;
  expect(await transferMargin(bot, move, undefined, ignoreOutcome)).toMatchObject(accepted);
  // Allows a difference of 0.05 USDT, as the payment goes through a conversion and can't match to
  // the last decimal.
  expect(before - (await availableUsdt())).toBeCloseTo(100, 1);
  // What 100 dollars are in the coin of the grid. The record has to contain this amount and not
  // 100.
  const added = marginForDollars(bot, '100');
  expect(gridOf(await read(bot)).extra_margin).toBeCloseTo(Number(added), 4);
});

// The demo account has a hedge from the start: two grids, one long and one short, with a shared margin.
test('adds and withdraws the shared margin of a hedge', async () => {
  const orderTypes = ['future_hedge_grid'];
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ orderTypes, status: 'running' }));
  const [bot] = orders;
  if (!bot) throw new Error('There is no hedge');
  // The previews below need a price.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: bot.base, q: bot.quote, p: 1, u: 1, c: 0 }]);
  const before = await availableUsdt();
  expect(
    await transferMargin(bot, { direction: 'in', amount: '60' }, undefined, ignoreOutcome),
  ).toMatchObject({
    reply: { state: 'done' },
  });
  expect(before - (await availableUsdt())).toBeCloseTo(60, 6);
  const { results } = await firstValueFrom(getCopyBotOrderOperationList({ ...bot, orderId: bot.id }));
  // A hedge expects its margin as a number, unlike all other bots.
  expect(toRecordList(results)[0]).toMatchObject({ action: 'transfer', params: { amount: 60 } });
  // Both previews stay open at the same time: one for the margin just added, and one for the
  // profit.
  const margin = renderHook(() => useHedgeGridMarginCheckInfo(bot, { direction: 'out', amount: '60' }));
  // More than the profit: the rejection contains the maximum.
  const profit = renderHook(() => useCheckInfo(bot, '1000000'));
  await waitFor(() => {
    expect(margin.result.current.info).toMatchObject({ check_result: true });
    expect(profit.result.current.info).toMatchObject({ check_result: false });
  });
  // The limit that the server names in its rejection is used for the withdrawal below, which has
  // to be accepted in full.
  const maxAmount = profit.result.current.info?.max_amount ?? '0';
  margin.unmount();
  profit.unmount();
  expect(
    await transferMargin(await read(bot), { direction: 'out', amount: '60' }, undefined, ignoreOutcome),
  ).toMatchObject({
    reply: { state: 'done' },
  });
  // The 60 have gone in and out again, so the balance is the same as before. Any later difference
  // comes from the profit.
  expect(await availableUsdt()).toBeCloseTo(before, 6);
  expect(await withdrawProfit(bot, maxAmount, undefined, ignoreOutcome)).toMatchObject({
    reply: { state: 'done' },
  });
  expect((await availableUsdt()) - before).toBeCloseTo(Number(maxAmount), 6);
});

test('each grid of a hedge has its own funding payments', async () => {
  const orderTypes = ['future_hedge_grid'];
  const [bot] = (await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes }))).orders;
  if (!bot) throw new Error('There is no hedge');
  // Without a `trend`, the request covers both grids of the hedge.
  const paid = async (trend?: string) => {
    const { results } = await firstValueFrom(
      fetchOrderIncomes(bot.id, bot.orderType, undefined, ['funding_fee'], trend),
    );
    return toRecordList(results).length;
  };
  const [long, short] = [await paid('long'), await paid('short')];
  expect(long).toBeGreaterThan(0);
  expect(short).toBeGreaterThan(0);
  // The two parts must add up to the whole. If the server ignored `trend`, each part would already
  // be the full list, and the sum would be twice as large.
  expect(long + short).toBe(await paid());
});

test('closes one grid of a hedge, with the payout of that grid in the sheet', async () => {
  const orderTypes = ['future_hedge_grid'];
  const [bot] = (await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes }))).orders;
  if (!bot) throw new Error('There is no hedge');
  // Uses the opening price of the short grid for the calculation, so the test needs no published
  // price.
  const price = bot.exchangeGridV4FuturesHedgeGridOrder?.short?.initPrice ?? 0;
  const botWithProfit = calcGridOrderProfit(bot, price);
  const rates = { price, dollarPrice: 1, spotFee: 0, spotTakerFee: 0, futuresFee: 0.0005 };
  // Relies on the order of the rows: cost, profit, fee and payout. `parseFloat` reads the number
  // at the start of each text and ignores the unit behind it.
  const [cost = 0, total = 0, fee = 0, back] = closingSheetOf(botWithProfit, rates, 'short').rows.map(
    ({ value }) => Number.parseFloat(value),
  );
  const side = botWithProfit.exchangeGridV4FuturesHedgeGridOrder?.short;
  expect(total).toBeCloseTo(side?.totalProfit ?? 0, 1);
  expect(fee).toBeLessThan(0);
  // The fee is negative and is therefore added: with a cost of 500, a profit of 10 and a fee of
  // −0.5, the payout is 509.5.
  expect(back).toBeCloseTo(cost + total + fee, 1);
  expect(await cancelSingleOrder(bot, { side: 'short', onOutcome: ignoreOutcome })).toMatchObject(accepted);
  const { isRunning, exchangeGridV4FuturesHedgeGridOrder: after } = await read(bot);
  // The hedge itself goes on as long as its long grid runs. Closing one side must not end the
  // other.
  expect([isRunning, after?.long?.isRunning, after?.short?.isRunning]).toEqual([true, true, false]);
});
