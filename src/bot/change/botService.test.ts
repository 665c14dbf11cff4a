/*
 * Runs bot requests end to end against the sandbox server: a test looks up a running bot, sends a
 * change, then reads records, lists or the USDT balance again to check its effect. The helpers
 * find bots by type and coin, so no test depends on fixed ids. Steps are awaited one by one,
 * because balances and lists are compared before and after a change. Faults and delays are set
 * before the request they affect, while the clock is moved after it.
 */
import { firstValueFrom, type Observable } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { createOrder } from '@/bot/create/createOrder';
import {
  queryGridPositionRecordList,
  queryGridPositionRecordListV2,
  queryTransferRecord,
} from '@/bot/detail/records/recordRequests';
import { gridV4FuturesAI } from '@/bot/futuresGrid/suggestions';
import { queryBotOrderCountV2 } from '@/bot/list/botCounts';
import { queryAllBotOrdersV5, queryGroupOrderList } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { leaderTermsOf } from '@/bot/published/publishedBot';
import { isFollow } from '@/bot/read/follows';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { BonusAPI } from '@/rewards/bonuses/bonuses';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { cancelOrderObservable } from './botActions';
import { dissolveGroup, saveGroup } from './group/botGroups';
import { transferProfit } from './money/fundRequests';
import { reducePositionAPI, reducePositionCheckAPI } from './position/reduceRequests';
import { readBot } from './readBot';

/** `simulate` changes the sandbox server: its clock and prices, or how the next requests fail. */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

/**
 * Subscribes and takes the first value. A source that fails or completes without a value rejects
 * the promise, so tests can expect errors with `rejects`.
 */
const get = <Value>(source: Observable<Value>) => firstValueFrom(source);
/**
 * Without arguments both filters stay undefined, so bots of all types and pairs are requested.
 * With a `base`, only pairs quoted in USDT match.
 */
const running = async (type?: string, base?: string) => {
  const orderTypes = type ? [type] : undefined;
  const pair = base ? { base, quote: 'USDT' } : undefined;
  return (await get(queryAllBotOrdersV5({ status: 'running', orderTypes, pair }))).orders;
};
const firstOf = async (type: string, base: string) => {
  const [bot] = await running(type, base);
  if (!bot) throw new Error(`No ${type} runs`);
  return bot;
};
/**
 * Has no amount: each transfer adds its own.
 */
const addedFunds = { type: 'investment', direction: 'in', coin: 'USDT' } as const;

test('counts running bots only', async () => {
  // The demo user also has martingales that have ended.
  const counts = await get(queryBotOrderCountV2());
  // Other types may be in the list, too. If an ended martingale were counted, the count would be
  // at least 2 and no entry would match.
  expect(counts).toContainEqual({ orderType: 'martingale', count: 1 });
  expect(counts).toContainEqual({ orderType: 'future_hedge_grid', count: 1 });
});

test('the old and the new service return the changes of a grid, latest first', async () => {
  const { id: orderId, orderType } = await firstOf('grid_v5', 'BTC');
  // Sent one after the other, so that 200 is certain to be the later change. Parallel requests
  // could arrive in either order.
  for (const amount of ['100', '200'])
    await get(transferProfit(orderType, orderId, { ...addedFunds, amount }));
  const fromOldService = await get(queryGridPositionRecordList(orderId, orderType));
  const { results: fromNewService } = await get(queryGridPositionRecordListV2({ orderId, orderType }));
  // `toEqual` compares the whole list, so this also fails if either service returns a further
  // record or omits one.
  for (const list of [fromOldService, fromNewService])
    expect(toRecordList(list).map(({ invest_amount }) => invest_amount)).toEqual(['200', '100']);
});

test('reads a dual investment bot from its own service, and keeps the fields of the list', async () => {
  const asked = { orderTypes: ['dual_auto'], include_dual_auto: true, status: 'running' } as const;
  const { orders } = await get(botOrders.storeFrom(queryAllBotOrdersV5(asked)));
  const bot = orders.find(isFollow);
  if (!bot) throw new Error('There is no such copy');
  const { id, exchange, base, quote, timestamp, exchangeFinancialOrder: data } = bot;
  // Taken from the list's bot before the single read, to compare both below.
  const leader = leaderTermsOf(bot);
  // Requests to the service of all other bots would fail.
  await simulate('faults', { path: '/TRADE_HOST/orders/dual_auto/', kind: 'errorCode', times: 1 });
  const exchangeFinancialOrder = { hm_order_id: id, round: data?.round };
  const latest = await get(readBot(bot));
  expect(latest).toMatchObject({ exchange, base, quote, timestamp, exchangeFinancialOrder });
  // `latest &&` only satisfies the type: an undefined `latest` has already failed the expectation
  // above.
  expect(latest && leaderTermsOf(latest)).toEqual(leader);
});

test('reducing a position pays out the amount of the preview', async () => {
  const { id: orderId, orderType } = await firstOf('future_grid_v4', 'ETH.PERP');
  // The preview and the change share this object, so both concern the same amount.
  const reduction = { orderId, amount: '0.05', skip_loss_check: false };
  const preview = await get(reducePositionCheckAPI(reduction, orderType));
  expect(preview).toMatchObject({ check_result: true });
  const before = await availableUsdt();
  await get(reducePositionAPI(reduction, orderType));
  // With one decimal, the payout may differ from the estimate by less than 0.05.
  expect((await availableUsdt()) - before).toBeCloseTo(Number(preview.estimate_return), 1);
});

test('a group replaces its bots in the list until it is dissolved', async () => {
  const members = (await running('grid_v5')).slice(0, 2);
  const ids = members.map(({ id }) => id);
  // A function, as the list must be requested again after each change of the group.
  const listed = async () => (await running()).map(({ id }) => id);
  const order_list = members.map(({ id, orderType }) => ({ hm_order_id: id, hm_order_type: orderType }));
  expect(await saveGroup({ name: 'Both', order_list })).toMatchObject({ status: 'accepted' });
  const [group] = await running('order_group');
  if (!group) throw new Error('There is no group');
  expect(await listed()).toContain(group.id);
  for (const id of ids) expect(await listed()).not.toContain(id);
  // The members are missing from the main list, but can still be read through their group.
  expect((await get(queryGroupOrderList(group.id))).orders).toHaveLength(2);
  expect(await dissolveGroup(group)).toMatchObject({ status: 'accepted' });
  // Ignores the order and all other bots: only the return of both members matters.
  expect(await listed()).toEqual(expect.arrayContaining(ids));
});

// A transfer of 100 lowers the balance by 100 if it succeeds, and leaves it unchanged if it fails.
test.each([
  ['success', -100],
  ['error', 0],
])('a slow transfer ends with the status %s', async (end, balanceChange) => {
  const { id, orderType } = await firstOf('grid_v5', 'BTC');
  await simulate('bots/transfer', { delay: minute, end });
  const before = await availableUsdt();
  const { transfer_id } = await get(transferProfit(orderType, id, { ...addedFunds, amount: '100' }));
  // Reads the first record anew on each call, so the same transfer can be seen before and after
  // the clock moves.
  const state = async () => (await get(queryTransferRecord(orderType, id)))[0];
  expect(await state()).toMatchObject({ transfer_id, status: 'pending' });
  // While the transfer is pending, nothing has left the wallet yet.
  expect(await availableUsdt()).toBe(before);
  // One second more than the delay of a minute, so the transfer has ended by the next read.
  await simulate('clock', { shift: 61_000 });
  expect(await state()).toMatchObject({ transfer_id, status: end });
  expect((await availableUsdt()) - before).toBeCloseTo(balanceChange, 6);
});

test('a bonus funds a whole futures grid, is returned when the grid closes, and can be used once', async () => {
  const pair = { base: 'ETH.PERP', quote: 'USDT' };
  const { future_grid_bonus_list } = toRecordOrEmpty(await get(BonusAPI.getBonus()));
  const [option] = await get(gridV4FuturesAI({ ...pair, type: 'long' }));
  const type = 'future_grid_v4';
  // Takes the range and the number of rows from the server's first suggestion, so only the
  // investment differs between the attempts below.
  const grid = {
    ...pair,
    type,
    trend: 'long',
    grid_type: 'arithmetic',
    leverage: '5',
    bonus_id: toRecordList(future_grid_bonus_list)[0]?.bonus_id,
    top: option?.high,
    bottom: option?.low,
    row: option?.grid_count,
  };
  const create = (quote_investment: string) =>
    get(createOrder({ gridProParam: { ...grid, quote_investment } }));
  // The baseline for all later checks: at no point may the grid take or return the user's own
  // USDT.
  const before = await availableUsdt();
  // The bonus is worth 50, and can't be combined with own funds.
  await expect(create('60')).rejects.toMatchObject({ code: expect.any(Number) });
  const { orderId = '' } = await create('50');
  // An investment of 50 equals the bonus, so the wallet pays nothing.
  expect(await availableUsdt()).toBe(before);
  // The bonus can't be withdrawn while the grid runs.
  const margin = { type: 'margin', direction: 'out', coin: 'USDT', amount: '10' } as const;
  await expect(get(transferProfit(type, orderId, margin))).rejects.toMatchObject({
    code: expect.any(Number),
  });
  await get(cancelOrderObservable({ id: orderId, orderType: type }));
  // Closing must not turn the bonus into USDT that the user could spend.
  expect(await availableUsdt()).toBe(before);
  // The same request as the one that succeeded, so only the used bonus can make the difference.
  await expect(create('50')).rejects.toMatchObject({ code: expect.any(Number) });
  expect(await availableUsdt()).toBe(before);
});
