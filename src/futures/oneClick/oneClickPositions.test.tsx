import { renderHook, waitFor } from '@testing-library/react';
import { concatMap, firstValueFrom, NEVER, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { closeOneClick, closeOneClickPart } from '@/futures/close/closeOneClick';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { oneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import { setOneClickExits } from '@/futures/exits/setOneClickExits';
import { SimpleFuturesTPSLUtils } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { type NewPosition, openOneClick } from '@/futures/open/oneClick/openOneClick';
import { cancelOneClick } from '@/futures/orders/cancelOneClick';
import { changeSlippage } from '@/futures/orders/changeSlippage';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { reverseOneClick } from '@/futures/reverse/reverseOneClick';
import { waitForOrderClear } from '@/futures/reverse/waitForOrderClear';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { requireList, toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { BonusAPI, useBonusesFor } from '@/rewards/bonuses/bonuses';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { getTotalProfit } from './figures';
import { OneClickAPI } from './OneClickAPI';
import { fetchOneClickOrder, fetchSettledOrder } from './oneClickChanges';
import type { OneClickOrder } from './OneClickOrder';
import { useActiveOrderList } from './orderLists';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  syncServerTime(Date.now());
  return sandbox.close();
});

/** Multiplies the current price. */
const movePrice = async (factor: number) => {
  await sandbox.movePrice('BTC', factor);
};

const symbol = pairForTests('BTC.PERP/USDT');
const newPosition: NewPosition = {
  symbol,
  side: 'BUY',
  leverage: 10,
  investInfo: { invest: '100' },
  available: '1000',
  mode: 'Market',
};
/** Replaces the message about the outcome of a change. */
const silent = () => {};
const open = async (more: Partial<NewPosition> = {}): Promise<OneClickOrder> => {
  // Without the leverage tiers, the position is rejected.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const outcome = await openOneClick({ ...newPosition, ...more }, silent);
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  return fetchOneClickOrder(outcome.reply.hm_order_id);
};
const fee = { taker: '0.0005' };
/** Profit of an ended position, whose `quote_amount` is the final balance. */
const profitOf = ({ quote_amount, quote_invest }: OneClickOrder) =>
  Number(quote_amount) - Number(quote_invest);

test.each(['BUY', 'SELL'] as const)(
  'increases, reduces and closes a %s position: the list follows, and the profit is the displayed one',
  async (side) => {
    const { result } = renderHook(() => useActiveOrderList('running'));
    await waitFor(() => expect(result.current).toBeDefined());
    const before = result.current?.length ?? 0;
    const order = await open({ side });
    await waitFor(() => expect(result.current).toHaveLength(before + 1));
    expect(result.current?.[0]).toMatchObject({ hm_order_id: order.hm_order_id, side });

    await addToOneClickPosition(order, '50', silent);
    const raised = await fetchOneClickOrder(order.hm_order_id);
    expect(raised.quote_invest).toBe('150');

    const half = (Number(raised.position_qty) / 2).toFixed(3);
    expect((await closeOneClickPart(raised, '0', silent)).status).toBe('rejected');
    expect((await closeOneClickPart(raised, half, silent)).status).toBe('accepted');
    const lowered = await fetchOneClickOrder(order.hm_order_id);
    expect(Number(lowered.position_qty)).toBeCloseTo(Number(raised.position_qty) - Number(half), 8);

    await movePrice(1.02);
    const last = await fetchOneClickOrder(order.hm_order_id);
    await closeOneClick(last, silent);
    await waitFor(() => expect(result.current).toHaveLength(before));
    // `fetchSettledOrder` waits for the final amounts. The sandbox reports them two seconds after the end.
    const booked = fetchSettledOrder(order.hm_order_id);
    await sandbox.simulate('clock', { shift: 2000 });
    const ended = await booked;
    expect(ended.is_settling).toBe(false);
    const { orders: past } = await firstValueFrom(OneClickAPI.getEndedOrders());
    expect(past[0]).toMatchObject({ hm_order_id: order.hm_order_id });
    const trades = await firstValueFrom(OneClickAPI.getHistories({ base: order.base, quote: 'USDT' }));
    // The latest trade, which closed the position.
    const { price } = trades.at(-1) as unknown as { price: string };
    const shown = SimpleFuturesTPSLUtils.tpslPriceToProfit(price, { order: last, takerFee: fee.taker });
    expect(profitOf(ended)).toBeCloseTo(shown.toNumber(), 4);
    // The price of 0 makes no difference, as the position has ended.
    expect(getTotalProfit(ended, 0).toNumber()).toBeCloseTo(shown.toNumber(), 4);
  },
);

test.each([
  ['BUY', 'tp', '0.1'],
  ['SELL', 'tp', '0.1'],
  ['BUY', 'sl', '-0.1'],
  ['SELL', 'sl', '-0.1'],
] as const)('a %s position closes at its %s of %s, at the displayed price', async (side, mode, value) => {
  const order = await open({ side });
  // The same return in percent. Losses have no sign here.
  const exit = { mode, by: 'percent', value: '10' } as const;
  await setOneClickExits(order, [exit], silent);
  const now = await fetchOneClickOrder(order.hm_order_id);
  expect(now.status).toBe('open');
  expect(now.exits).toContainEqual(exit);

  const shown = SimpleFuturesTPSLUtils.tpslProfitRateToPrice({
    order,
    tpslProfitRate: value,
    feeRate: fee,
  });
  const priceFactor = shown.div(order.active_position_avg_price ?? 1).toNumber();
  await movePrice(priceFactor * (priceFactor > 1 ? 0.999 : 1.001));
  expect((await fetchOneClickOrder(order.hm_order_id)).status).toBe('open');
  await movePrice(priceFactor > 1 ? 1.002 : 0.998);
  const ended = await fetchOneClickOrder(order.hm_order_id);
  expect(ended.status).not.toBe('open');
  // The price moves slightly beyond the trigger: 0.1 % of it is 1 % of the investment.
  expect(Math.abs(profitOf(ended) - Number(value) * 100)).toBeLessThan(1.5);
});

test('a position is liquidated at the displayed price, and not before', async () => {
  const order = await open();
  const [liquidation, entry] = [Number(order.maint_price), Number(order.active_position_avg_price)];
  const problemAt = (price: number) =>
    exitProblemOf(
      { mode: 'sl', by: 'price', value: String(price) },
      oneClickPositionToExit(order, symbol, fee.taker),
    );
  expect([problemAt(liquidation + 1), problemAt(liquidation - 1)?.code]).toEqual([undefined, 'LIQUIDATED']);
  await movePrice((liquidation / entry) * 1.005);
  expect((await fetchOneClickOrder(order.hm_order_id)).status).toBe('open');
  await movePrice(0.99);
  // "TAKEOVER" stands for a liquidation.
  expect(await fetchOneClickOrder(order.hm_order_id)).toMatchObject({ reason_by: 'TAKEOVER' });
});

// "drop": the request never arrives.
test.each([
  [
    'is rejected if the order was filled meanwhile',
    'drop',
    { status: 'rejected', error: { code: 'ORDER_GONE' } },
    'open',
  ],
  ['succeeds after a lost response', 'lostResponse', { status: 'accepted' }, 'canceled'],
])('cancelling an opening order %s', async (_, kind, expectedOutcome, status) => {
  // This position only provides the market price.
  const { hm_order_id } = await open();
  const market = Number((await fetchOneClickOrder(hm_order_id)).active_position_avg_price);
  const order = await open({ mode: 'Limit', price: (market * 0.98).toFixed(1) });
  // Cancelling uses the request that also closes positions.
  const send = vi.spyOn(OneClickAPI, 'close');
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/cancel`;
  await sandbox.simulate('faults', { path, kind, times: 1 });
  const cancelling = cancelOneClick(order, silent);
  await vi.waitFor(() => expect(send).toHaveBeenCalled());
  // The server has to process the request before the price changes.
  await vi.waitUntil(
    async () => kind === 'drop' || (await fetchOneClickOrder(order.hm_order_id)).status === status,
  );
  // Below the limit, so an order that is still open is filled now.
  await movePrice(0.97);
  expect(await cancelling).toMatchObject(expectedOutcome);
  expect(await fetchOneClickOrder(order.hm_order_id)).toMatchObject({ status });
});

test('cancels the rest of a half-filled order after a lost response', async () => {
  const market = Number((await open()).active_position_avg_price);
  // Stops the clock, as the other half would be filled a few seconds later.
  sandbox.clock.set(sandbox.clock.now(), true);
  // A limit order this large is filled in two parts.
  const large = { investInfo: { invest: '3000' }, available: '5000' };
  const { hm_order_id } = await open({ ...large, mode: 'Limit', price: (market * 0.98).toFixed(1) });
  await movePrice(0.97);
  const half = await fetchOneClickOrder(hm_order_id);
  expect(half.limit_order_status).toBe('PartialFilled');
  const path = `/tradingBotApiHost/futures_lite/${hm_order_id}/cancel`;
  await sandbox.simulate('faults', { path, kind: 'lostResponse', times: 1 });
  expect(await cancelOneClick(half, silent)).toMatchObject({ status: 'accepted' });
  expect(await fetchOneClickOrder(hm_order_id)).toMatchObject({ status: 'open', qty_long: half.qty_long });
});

test('a market order waits at its slippage limit, and continues when the limit is raised', async () => {
  const { result } = renderHook(() => useActiveOrderList('running'));
  const { hm_order_id } = await open({ slippage: '0.00000001' });
  const listed = () => result.current?.find((order) => order.hm_order_id === hm_order_id);
  await waitFor(() => expect(listed()).toMatchObject({ sub_state: 'open', position_qty: '0' }));
  const raised = { hm_order_id, slippage: '0.01', status: 'open' } as const;
  expect(await changeSlippage(raised, silent)).toMatchObject({ status: 'accepted' });
  await waitFor(() => expect(listed()).toMatchObject({ sub_state: 'running' }));
  expect(Number(listed()?.position_qty)).toBeGreaterThan(0);
});

test.each([
  ['pays out its profit', 1.05],
  ['costs the user nothing after a loss', 0.96],
])('a position paid by a bonus %s, and is part of the statistics', async (_, factor) => {
  // The time of the sandbox. By that of the device, the bonus may have expired.
  syncServerTime(Date.UTC(2026, 5, 1));
  const { result } = renderHook(() => useBonusesFor('futures_lite', true));
  await waitFor(() => expect(result.current.bonuses).toBeDefined());
  // The sandbox starts with a bonus of 20 USDT for one-click positions.
  const [bonus] = result.current.bonuses ?? [];
  const { bonus_id, bonus_amount } = { bonus_id: String(bonus?.bonus_id), bonus_amount: '20' };
  expect(bonus).toMatchObject({ status: 'un_use', bonus_amount });
  const free = async () => {
    const balance = sendQuery(
      `${hosts().velkorSpotApiHost}/balance/`,
      {},
      { authType: AuthType.Spot, signature: true },
    );
    const { currencies } = toRecordOrEmpty(await firstValueFrom(balance));
    return toNumberOrNaN(toRecordOrEmpty(toRecordOrEmpty(currencies).USDT).free);
  };
  const before = await free();
  const paid = { investInfo: { invest: bonus_amount }, available: bonus_amount, bonus_id };
  const order = await open(paid);
  expect(order.is_bonus).toBe(true);
  expect(await free()).toBe(before);
  // Another leverage makes it a new request, but the bonus is used up.
  expect((await openOneClick({ ...newPosition, ...paid, leverage: 9 }, silent)).status).toBe('rejected');

  const [stats] = await firstValueFrom(OneClickAPI.getStats());
  expect(stats).toMatchObject({ base: 'BTC.PERP', running_bonus_count: 1, total_invest: bonus_amount });
  // The statistics contain sums over all positions, from which the profit at any price can be calculated.
  const sum = (name: string) => Number(stats?.[name]);
  const price = 80_000;
  const profit =
    price * sum('net_qty') +
    sum('total_margin') +
    sum('total_amount') -
    sum('total_invest') -
    sum('total_transfer');
  expect(profit).toBeCloseTo(getTotalProfit(order, price).toNumber(), 6);

  await movePrice(factor);
  await closeOneClick(order, silent);
  const ended = await fetchOneClickOrder(order.hm_order_id);
  expect(Math.abs(profitOf(ended))).toBeGreaterThan(5);
  expect(getTotalProfit(ended, 0).toNumber()).toBeCloseTo(Math.max(0, profitOf(ended)), 6);
  expect((await free()) - before).toBeCloseTo(Math.max(0, profitOf(ended)), 6);
  const records = await firstValueFrom(BonusAPI.getRecords('open_futures_lite'));
  expect(requireList(records, 'results')).toMatchObject([
    { bonus_id, status: 'used', hm_order_id: order.hm_order_id },
  ]);
});

test('a reversal opens the new position after the old one is closed, with its payout', async () => {
  // Another position in the same pair, which the reversal must not affect.
  const other = await open({ side: 'SELL' });
  const order = await open({ investInfo: { invest: '200' } });
  const latestPrice = order.active_position_avg_price ?? '0';
  const outcome = await reverseOneClick({ order, latestPrice }, silent);
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  const [old, reversed] = [
    await fetchOneClickOrder(order.hm_order_id),
    await fetchOneClickOrder(outcome.reply.hm_order_id),
  ];
  expect(reversed).toMatchObject({ side: 'SELL', leverage: '10' });
  expect(Number(reversed.quote_invest)).toBeCloseTo(Number(old.quote_amount), 7);
  // The exchange accepts up to 8 decimals.
  expect(reversed.quote_invest).toMatch(/^\d+(\.\d{1,8})?$/);
  expect(reversed.create_time).toBeGreaterThanOrEqual(old.strategy_quit_time ?? Infinity);
  expect((await fetchOneClickOrder(other.hm_order_id)).status).toBe('open');
});

test('a reversal opens nothing until the old position has ended', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval'] });
  // No push arrives that the position has ended.
  const cleared = firstValueFrom(waitForOrderClear(NEVER, {}));
  await vi.advanceTimersByTimeAsync(3000);
  expect(await cleared).toEqual({ status: 'timeout', amount: '0' });
  vi.useRealTimers();

  const order = await open();
  // The server accepts the request, but the position stays open.
  vi.spyOn(OneClickAPI, 'close').mockReturnValue(of({}));
  const create = vi.spyOn(OneClickAPI, 'createOrder');
  const latestPrice = order.active_position_avg_price ?? '0';
  const outcome = await reverseOneClick({ order, latestPrice }, silent);
  // One request has succeeded: the closing one.
  expect(outcome).toMatchObject({ status: 'rejected', done: 1, error: { code: 'ONE_CLICK_STILL_CLOSING' } });
  expect(create).not.toHaveBeenCalled();
  vi.restoreAllMocks();
});

test('a reversal opens nothing if the price has changed too much since it was displayed', async () => {
  const order = await open();
  const { close } = OneClickAPI;
  // The price falls after the old position is closed, and before the new one is opened.
  vi.spyOn(OneClickAPI, 'close').mockImplementation((...asked) =>
    close(...asked).pipe(concatMap(async () => movePrice(0.95))),
  );
  const create = vi.spyOn(OneClickAPI, 'createOrder');
  const latestPrice = order.active_position_avg_price ?? '0';
  const outcome = await reverseOneClick({ order, latestPrice }, silent);
  expect(outcome).toEqual({ status: 'rejected', done: 1, error: new OutdatedError() });
  expect(create).not.toHaveBeenCalled();
  vi.restoreAllMocks();
});

test('does not send a position that the exchange would reject', async () => {
  const create = vi.spyOn(OneClickAPI, 'createOrder');
  const codeOf = async (more: Partial<NewPosition>) => {
    const outcome = await openOneClick({ ...newPosition, ...more }, silent);
    return outcome.status === 'rejected' ? (outcome.error as { code: string }).code : outcome.status;
  };
  // Without tiers, the form can't display the selected leverage.
  queries.drop(leverageTiersOf(symbol.symbol).key);
  expect(await codeOf({})).toBe('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
  await queries.fetch(leverageTiersOf(symbol.symbol));
  expect(await codeOf({ leverage: 1000 })).not.toBe('accepted');
  expect(await codeOf({ available: '50' })).toBe('SF_BALANCE_NOT_ENOUGH');
  expect(await codeOf({ investInfo: { invest: '0.01' } })).toBe('SF_INVEST_GREATER_THAN');
  expect(await codeOf({ mode: 'Limit' })).toBe('TRADE_NO_LIMIT_PRICE');
  expect(await codeOf({ mode: 'Trigger' })).toBe('TriggerPriceRequired');
  expect(create).not.toHaveBeenCalled();
  vi.restoreAllMocks();
});

test('reversing a copied position invests the payout after the profit share of the leader', async () => {
  const leader = await open();
  // Publishes the position, with 10% of the profit of all copies for the leader.
  const share = {
    hm_order_id: leader.hm_order_id,
    hm_order_type: 'futures_lite',
    share_ratio: '0.1',
    fee_rate: '0',
    allow_parameter_hidden: true,
    parameter_hidden: false,
    extra_data: {},
    enable_follow_closed: true,
  };
  await firstValueFrom(
    sendChange(`${hosts().kolFApi}/trading_bot_order`, share, { authType: AuthType.Access }),
  );
  const copy = await open({ copy_from: leader.hm_order_id });
  const order = await fetchOneClickOrder(copy.hm_order_id);
  // Selling after a rise is better than at the displayed price, so the reversal isn't rejected.
  await movePrice(1.05);
  const outcome = await reverseOneClick(
    { order, latestPrice: order.active_position_avg_price ?? '0' },
    silent,
  );
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  const [old, reversed] = [
    await fetchOneClickOrder(order.hm_order_id),
    await fetchOneClickOrder(outcome.reply.hm_order_id),
  ];
  // A rise of 5% with a leverage of 10, on an investment of 100. The leader gets 10% of the profit.
  const gained = Number(old.quote_amount) - 100;
  expect(gained).toBeGreaterThan(40);
  expect(Number(reversed.quote_invest)).toBeCloseTo(100 + gained * 0.9, 6);
  expect(getTotalProfit(old, 0).toNumber()).toBeCloseTo(gained * 0.9, 6);
});
