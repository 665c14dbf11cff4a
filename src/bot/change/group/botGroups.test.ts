/*
 * Runs the group functions against a sandbox server: bots join, groups are dissolved or closed,
 * and outdated copies of groups are used on purpose. The tests share the server and run in order,
 * so groups and closed bots stay for later tests, and the last test needs the group of the first.
 * That is why most tests look up their group by a name of its own.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { renameBot } from '@/bot/change/describe/nameAndNote';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { OrderGroupUtils } from '@/bot/profit/OrderGroupUtils';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { Network } from '@/network/request/Network';
import { dissolveGroup, saveGroup } from './botGroups';
import { canBeGrouped, groupProblem } from './joiningRules';

/** `simulate` changes the sandbox server, for example how the next requests fail. */
const { simulate } = exchangeForTests();

/** The demo user's running bots of a type. */
const running = async (type: string) => {
  // Also used with `order_group`, as groups are listed like bots, under a type of their own.
  const page = queryAllBotOrdersV5({ status: 'running', orderTypes: [type], include_dual_auto: true });
  const { orders } = await firstValueFrom(page);
  return orders;
};

test('a dual investment bot can join a group and keeps its value', async () => {
  // Needs a bot that holds something, as an amount of 0 couldn't show that the value is kept. Bots
  // that `toDualBot` can't read give NaN, which is not above 0 either.
  const bot = (await running('dual_auto')).find((one) => Number(toDualBot(one)?.hold_currency_amount) > 0);
  const [twapBot] = await running('twap');
  if (!bot || !twapBot) throw new Error('Too few run');
  expect([canBeGrouped(bot), groupProblem(bot)]).toEqual([true, undefined]);
  const order_list = [bot, twapBot].map(({ id, orderType }) => ({
    hm_order_id: id,
    hm_order_type: orderType,
  }));
  // The last test uses this group again, so it must not be dissolved in between.
  expect(await saveGroup({ name: 'Both', order_list })).toMatchObject({ status: 'accepted' });
  const [group] = await running('order_group');
  // Any price will do, as only amounts are compared.
  const prices = new Map(['BTC', 'ETH', 'SOL'].map((coin) => [`${coin}/USDT`, { latest: 1 }]));
  const record = group && OrderGroupUtils._calcOrderGroupProfit(group, prices).exchangeGroupOrder;
  const { hold_currency_amount: heldAmount, currency } = toDualBot(bot) ?? {};
  // The group lists its bots' holdings anew, so the amount is compared with the bot's own from
  // before. With 6 digits, a difference below 0.0000005 passes.
  expect(record?.sub_order_list).toContainEqual(
    expect.objectContaining({
      currency,
      current_portfolio_list: [{ base: currency, amount: expect.closeTo(Number(heldAmount), 6) }],
    }),
  );
});

// Tests load no texts, so problems and errors are the ids of their texts.
// Only bots counted in dollars can join, as the profit of a group leaves out products in other coins.
test.each([
  ['USDT', undefined],
  ['BTC', 'no_support_bb_cycle_order'],
])('checks whether a dual investment bot counted in %s can join a group: %s', (currency, problem) => {
  // `currency` is what the cases vary. BTC is not among the `dollars` of the joining rules, so
  // `groupProblem` stops at its first check. USDT passes it and must not meet the rule about
  // `quote` either.
  const data = { hm_order_id: '1', sub_order_type: 'adv_cycle_buy', base: 'ETH', currency };
  const bot = convertToExchangeOrder({ hm_order_type: 'dual_auto', hm_order_data: data });
  expect(bot && groupProblem(bot)).toBe(problem);
});

test('explains rejections that result from group changes on other devices', async () => {
  const rejectedWith = (error: Error) => ({ status: 'rejected', error });
  // `second` is a smart_rebalance bot only if a single martingale bot runs. Otherwise both are
  // martingale bots, which does as well.
  const [first, second] = (await running('martingale')).concat(await running('smart_rebalance'));
  if (!first || !second) throw new Error('Too few run');
  const groupOf = (...bots: (typeof first)[]) => ({
    name: 'One',
    order_list: bots.map(({ id, orderType }) => ({ hm_order_id: id, hm_order_type: orderType })),
  });
  await saveGroup(groupOf(first));
  const group = (await running('order_group')).find((one) => one.exchangeGroupOrder?.name === 'One');
  if (!group) throw new Error('It is not there');
  // Without a displayed group, this asks for a new one. `first` is still in 'One', so the
  // rejection is explained by the bot being taken.
  expect(await saveGroup(groupOf(first, second))).toMatchObject(rejectedWith(new Error('bot_group_taken')));
  expect(await dissolveGroup(group)).toMatchObject({ status: 'accepted' });
  // `group` is outdated from here on, as if another device had dissolved the group.
  expect(await dissolveGroup(group)).toMatchObject(rejectedWith(new AlreadyDoneError('bot_group_dissolved')));
  const gone = rejectedWith(new Error('bot_group_gone'));
  // The displayed group is no longer found, so `saveGroup` compares it with itself and its
  // precondition holds. Only then does `requireRunning` throw the more specific error that is
  // expected here.
  expect(await saveGroup(groupOf(second), group)).toMatchObject(gone);
  // Renaming has no `requireRunning` step. The error comes from `renameGroup`, which explains the
  // rejection because this outdated copy still has `isRunning` set.
  expect(await renameBot(group, 'Another')).toMatchObject(gone);
  // Its bot still runs, in another group.
  await saveGroup(groupOf(first));
  // The new group has the same name and the same bot as the old one, and still must not be taken
  // for it.
  expect(await renameBot(group, 'Another')).toMatchObject(gone);
});

test("doesn't report a group as dissolved that was closed elsewhere, with its bots", async () => {
  const [bot] = await running('aip');
  if (!bot) throw new Error('None runs');
  const order_list = [{ hm_order_id: bot.id, hm_order_type: bot.orderType }];
  await saveGroup({ name: 'Closed', order_list });
  const group = (await running('order_group')).find((one) => one.exchangeGroupOrder?.name === 'Closed');
  if (!group) throw new Error('It is not there');
  // Closing a group ends its bots, too, unlike dissolving it, after which they continue.
  await cancelSingleOrder(group, { onOutcome: () => {} });
  // `requireRunning` gets an `AlreadyDoneError` here, but uses it only for a dissolved group.
  // Since the bots have ended as well, the user must not read that they continue.
  expect(await dissolveGroup(group)).toMatchObject({
    status: 'rejected',
    error: new Error('bot_group_closed'),
  });
});

test('closes a group with a dual investment that is already ending', async () => {
  // Takes the last one, as the first test searched from the front and put its find into a group. A
  // bot can only be in one.
  const dual = (await running('dual_auto')).at(-1);
  const [other] = await running('futures_martingale');
  if (!dual || !other) throw new Error('Too few run');
  // Has to come before the group is saved, so that one member is already ending when the whole
  // group is closed.
  await cancelSingleOrder(dual, { onOutcome: () => {} });
  const order_list = [dual, other].map(({ id, orderType }) => ({
    hm_order_id: id,
    hm_order_type: orderType,
  }));
  await saveGroup({ name: 'Ending', order_list });
  const group = (await running('order_group')).find((one) => one.exchangeGroupOrder?.name === 'Ending');
  if (!group) throw new Error('It is not there');
  expect(await cancelSingleOrder(group, { onOutcome: () => {} })).toMatchObject({ status: 'accepted' });
  // An accepted request alone doesn't show that the other bot was closed, so the list is read
  // again.
  expect((await running(other.orderType)).map(({ id }) => id)).not.toContain(other.id);
});

test('searches all pages before reporting that a group is gone', async () => {
  // The group that the first test has created.
  const [group] = await running('order_group');
  if (!group) throw new Error('None runs');
  const path = `/tradingBotApiHost/order_group/${group.id}/dissolve/`;
  // Fails one request to dissolve the group, so that `dissolveGroup` gets past `requireRunning`
  // and then meets an error of the server.
  await simulate('faults', { path, kind: 'errorCode', code: -7, times: 1 });
  // Keeps the actual method before the spy replaces it. Calling `Network.get` inside the mock
  // would call the mock again, without end.
  const get = Network.get.bind(Network);
  vi.spyOn(Network, 'get').mockImplementation((request) => {
    const { page_token, ...query } = toRecordOrEmpty(request.data);
    // Inserts an empty first page before the actual ones.
    if (!page_token) return of({ results: [], next_page_token: 'first' });
    // The server doesn't know the token 'first', so it is removed, and the request becomes the one
    // for the actual first page. The order is: no token gives the empty page, 'first' gives the
    // server's first page, and the server's own tokens pass unchanged. A search that stopped at
    // the empty page would miss the group.
    return get(page_token === 'first' ? { ...request, data: query } : request);
  });
  // The group is on a later page, so the server's own error is reported, not that the group is gone.
  expect(await dissolveGroup(group)).toMatchObject({ status: 'rejected', error: { code: -7 } });
});
