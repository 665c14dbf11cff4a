/*
 * Sends changes of a running grid while the simulated server loses requests or responses, then
 * repeats them as a user would. A repetition must neither move money twice nor pass off an earlier
 * result as current. `simulate` sets up a fault for a path before the change is sent, and the
 * balance or the grid's record shows what really happened. Some tests also call `notifyUserChange`
 * while a change is unanswered, which stands for a reload of the app.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getCopyBotOrderOperationList } from '@/bot/detail/records/recordRequests';
import { stopEntry } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import * as searches from '@/change/recovery/search';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toRecordList } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { Network } from '@/network/request/Network';
import { notifyUserChange } from '@/network/user/userChange';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { adjustGrid } from './adjust/adjustFuturesGrid';
import type { AdjustParams } from './adjust/adjustRequest';
import { postChange } from './changeBot';
import { changeLeverage } from './leverage/changeLeverage';
import { addFundsParams } from './position/add';
import { cancelTriggers } from './position/triggers';
import {
  accepted,
  closeGrid,
  gridExchangeForTests,
  gridOf,
  ignoreOutcome,
  moveMargin,
  openGrid,
  read,
  reduce,
  reinvest,
  setStop,
} from './runningGridsForTests';

const { simulate, trade } = gridExchangeForTests();

test('adds funds once after a lost response or a double tap', async () => {
  const bot = await openGrid();
  const before = await availableUsdt();
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/adjust_params/`;
  // With `lostResponse`, the server carries out the change but the app gets no answer. `times: 1`
  // limits this to the first request.
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  const params = addFundsParams(bot, { investment: '100' });
  // Both calls start before either has an outcome, like a double tap. The second one is stopped
  // while the first is still looking for its result.
  const ends = await Promise.all([
    adjustGrid(bot, params, ignoreOutcome),
    adjustGrid(bot, params, ignoreOutcome),
  ]);
  expect(ends).toMatchObject([accepted, { status: 'stopped' }]);
  // 100 left the account, not 200, although the first request had no response.
  expect(before - (await availableUsdt())).toBeCloseTo(100, 6);
});

test('sets a stop-loss again that another device has replaced after a lost response', async () => {
  const bot = await openGrid();
  const setStopAt = async (price: string) => {
    const stop = { stop_type: 'price', price } as const;
    return setStop(await read(bot), 'stop-loss', stop);
  };
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/trigger_price/`;
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  // The app doesn't find the result of the first request.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  // The stop-loss may be set by now, but with the search returning nothing the app can't tell, so
  // it reports neither success nor rejection.
  expect(await setStopAt('20000')).toMatchObject({ status: 'unknown' });
  // Another device sets its own stop-loss.
  const other = { stop_type: 'price', price: '21000' } as const;
  const list = [stopEntry('stop-loss', other, { ...bot, mode: gridOf(bot).mode, trend: 'long' })];
  await firstValueFrom(postChange(bot, 'trigger_price', { list }));
  // Makes sure that the other stop-loss has replaced the first one. Otherwise the next attempt
  // would have nothing to change.
  expect(gridOf(await read(bot)).stop).toBe(21_000);
  expect(await setStopAt('20000')).toMatchObject(accepted);
  // If the repetition were answered with the result of the first request, the stop-loss would
  // still be at 21,000 here.
  expect(gridOf(await read(bot)).stop).toBe(20_000);
  await closeGrid(bot);
});

test('repeats a request that never arrived, even after another change', async () => {
  const bot = await openGrid();
  const before = await availableUsdt();
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/transfer/`;
  const add = async () => moveMargin(await read(bot), { direction: 'in', amount: '50' });
  // Unlike `lostResponse`, `drop` means that the request never reaches the server, so the margin
  // has not been added yet.
  await simulate('faults', { path, kind: 'drop', times: 1 });
  expect(await add()).toMatchObject({ status: 'unknown' });
  await setStop(bot, 'stop-loss', { stop_type: 'profit_amount', price: '-100' });
  // `toEqual` also rules out `isEarlier: true`: the repetition has to add the margin itself rather
  // than report an earlier success.
  expect(await add()).toEqual({ status: 'accepted', reply: { state: 'done' } });
  expect(before - (await availableUsdt())).toBeCloseTo(50, 6);
  await closeGrid(bot);
});

test.each<[string, (range: Pick<AdjustParams, 'bottom' | 'top' | 'row'>) => [AdjustParams, AdjustParams]]>([
  [
    'the amount that a new range lacks',
    (range) => {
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
  const { low, high, number } = gridOf(bot);
  const range = { bottom: String(low), top: String(high * 1.05), row: number };
  const [first, second] = attemptsOf(range);
  expect(await adjustGrid(bot, first, ignoreOutcome)).toMatchObject({ status: 'unknown' });
  expect(await adjustGrid(bot, second, ignoreOutcome)).toMatchObject(accepted);
  // Exactly the 50 of the first attempt. Sending the second as a new addition would take more,
  // such as 50 + 50.3 = 100.3 in the first row.
  expect(before - (await availableUsdt())).toBeCloseTo(50, 6);
  await closeGrid(bot);
});

test.each<[string, string, (bot: ExchangeOrder) => Promise<ChangeOutcome>]>([
  ['a smaller position', 'reduce', (bot) => reduce(bot, { amount: (gridOf(bot).position * 0.6).toFixed(3) })],
  [
    'another leverage',
    'leverage',
    // From 3x to 5x, the margin of 3,000 becomes 1,800.
    (bot) => changeLeverage(bot, { leverage: '5', returned: new SafeDecimal(1200) }, ignoreOutcome),
  ],
  ['reinvested profit', 'adjust_params', (bot) => reinvest(bot, { canRemoveStop: false })],
])('finds a lost change after a restart instead of reporting a rejection: %s', async (_, action, make) => {
  // The leverage row depends on this investment: 3,000 at 3x is a position of 9,000, which needs
  // 9,000 / 5 = 1,800 at 5x and returns 1,200.
  const bot = await openGrid({ row: 50, quote_investment: '3000' });
  await trade();
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/${action}/`;
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  // Used for both attempts, so that the second asks for the same change as the first, from the
  // same displayed values.
  const before = await read(bot);
  // Not awaited, as the reload has to happen while this change is still without a result.
  const unanswered = make(before);
  // Waits until the server has made the change, visible in the investment. A reload before that
  // would test a request that hasn't been carried out.
  await vi.waitFor(async () =>
    expect(gridOf(await read(bot)).quote_investment).not.toBe(gridOf(before).quote_investment),
  );
  // Simulates a reload before the result is known.
  notifyUserChange();
  await unanswered;
  const { quote_investment } = gridOf(await read(bot));
  // `isEarlier` marks the success as that of the first attempt.
  expect(await make(before)).toMatchObject({ status: 'accepted', isEarlier: true });
  // The investment hasn't moved again, so the change was made once. A second reduction by 60%, for
  // example, would have lowered it further.
  expect(gridOf(await read(bot)).quote_investment).toBe(quote_investment);
  await closeGrid(bot);
});

/** A new range whose upper limit changes by `factor`, and 50 USDT more. Each new range has to set `is_reinvest`. */
const newRange = (bot: ExchangeOrder, factor: number): AdjustParams => {
  const { low, high, number: row } = gridOf(bot);
  // Only the upper limit changes: a factor of 1.05 raises a limit of 100,000 to about 105,000.
  const range = { bottom: String(low), top: String(high * factor), row };
  return { type: 'adjust_params', ...range, quote_investment: '50', is_reinvest: true };
};

// Each row has a request and a step that undoes its effect, so that the server's list of
// operations still shows the request while the bot no longer reflects it.
test.each<[string, (bot: ExchangeOrder) => AdjustParams, (bot: ExchangeOrder) => Promise<ChangeOutcome>]>([
  [
    'a range that was replaced by another one',
    (bot) => newRange(bot, 1.05),
    async (bot) => adjustGrid(await read(bot), newRange(bot, 1.1), ignoreOutcome),
  ],
  [
    'a pending addition that was cancelled',
    (bot) => addFundsParams(bot, { investment: '100', condition: (gridOf(bot).initPrice * 0.97).toFixed(1) }),
    async (bot) => cancelTriggers(await read(bot), 'in', ignoreOutcome),
  ],
])('does not report %s as completed when the repeated request is rejected', async (_, requestOf, undo) => {
  const bot = await openGrid();
  const requested = requestOf(bot);
  // Without the final slash, as both `adjust_params/` and `adjust_params_check/` are built from
  // it.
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
  // Has to be accepted, or the first request would still be in effect and reporting it as
  // completed would be right.
  expect(await undo(bot)).toMatchObject(accepted);
  // The repeated request is rejected when its parameters are checked.
  await simulate('faults', { path: `${path}_check/`, kind: 'errorCode', times: 1 });
  // The record of the first request must not turn this rejection into a success, since its effect
  // is gone.
  expect(await adjustGrid(bot, requested, ignoreOutcome)).toMatchObject({ status: 'rejected' });
  await closeGrid(bot);
});

test('a lost reduction keeps its request id after another reduction was accepted', async () => {
  const bot = await openGrid({ quote_investment: '3000' });
  const path = `/tradingBotApiHost/future_grid_v4/${bot.id}/reduce/`;
  const reduceBy = async (amount: string) => reduce(await read(bot), { amount });
  // Only watches `post`; the requests are still sent.
  const post = vi.spyOn(Network, 'post');
  /** Request ids of the reductions sent so far, which `once` contains. */
  const ids = () =>
    post.mock.calls.flatMap(([{ url, once: requestId }]) => (url.endsWith(path) ? [requestId] : []));
  await simulate('faults', { path, kind: 'drop', times: 1 });
  const unanswered = reduceBy('0.01');
  // The first reduction needs to have been sent, and thus have its id, before the reload.
  await vi.waitFor(() => expect(ids()).toHaveLength(1));
  // Simulates a reload before the result is known.
  notifyUserChange();
  await unanswered;
  // Another amount is another reduction. Its success must not clear what is remembered of the lost
  // one.
  expect(await reduceBy('0.02')).toMatchObject(accepted);
  expect(await reduceBy('0.01')).toMatchObject(accepted);
  const [first, other, again] = ids();
  // The ids are in the order of sending: 0.01, 0.02, 0.01. The third equals the first, which marks
  // it as the same request, while the second has its own.
  expect([again === first, other === first]).toEqual([true, false]);
  await closeGrid(bot);
});
