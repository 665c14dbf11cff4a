/*
 * Runs the app's own requests against a local sandbox server: orders and bots are created, prices,
 * time or network faults are simulated, and the result is read back through the app's queries.
 * Several tests deal with requests whose response got lost. There, the app has to recognise its
 * own order by request id or, where records have no ids, by its content, without creating a second
 * one or claiming somebody else's.
 */
import { firstValueFrom, map } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { saveGroup } from '@/bot/change/group/botGroups';
import { findBotByRequest } from '@/bot/list/findBotByRequest';
import { queryAllBotOrdersV5, queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { cancelCustomOrder, findOrderByRequest, getSpotOrder } from '@/spot/orders/orderRequests';
import { placeSpotOrder } from '@/spot/orders/placeSpotOrder';
import { fetchOpenOrders } from '@/spot/spare/orderLists';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { cancelStrategyOrder, createOrder } from './createOrder';

let sandbox: Sandbox;
// A new sandbox for each test keeps bots and orders of one test out of the lists and searches of
// the next.
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  // Has to come after the start, as the origin is known only once the sandbox runs.
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

/**
 * The investment is entirely in the quote coin, so the expected `totalCost` is 3000 without
 * converting any BTC at a price.
 */
const grid = {
  type: ExchangeOrderType.gridV5,
  base: 'BTC',
  quote: 'USDT',
  top: '90000',
  bottom: '45000',
  row: 60,
  grid_type: 'geometric',
  earn_coin: 'USDT',
  trend: 'no_trend',
  base_total_investment: '0',
  quote_total_investment: '3000',
};
/**
 * Ids of the grids that run at the moment of the call. Tests call it again after a change, as the
 * result isn't updated.
 */
const runningGrids = async () => {
  const grids = queryAllBotOrdersV5({ status: 'running', orderTypes: [ExchangeOrderType.gridV5] });
  const { orders } = await firstValueFrom(grids);
  return orders.map(({ id }) => id);
};

test('a limit order is filled at its price and reported; a pending one can be cancelled', async () => {
  const pair = { base: 'BTC', quote: 'USDT', side: 'buy', type: ExchangeOrderType.limit } as const;
  const placeOrder = (price: string) =>
    firstValueFrom(placeSpotOrder({ customParam: { ...pair, price, amount: '0.01' } }));
  const onResult = vi.fn();
  // Subscribes before the orders are placed, so that a report sent right after the fill can't be
  // missed.
  const listening = accountWebSocket.getDataObservable('velkor_order').subscribe(onResult);
  // Halving the price has to reach this limit but not the one at 1000, which leaves one filled
  // order and one to cancel.
  const near = await placeOrder('40000');
  const far = await placeOrder('1000');
  // The price falls below the limit of the first order.
  await sandbox.simulate('price', { coin: 'BTC', factor: 0.5 });
  await sandbox.simulate('clock', { shift: 5000 });
  // Repeats the query until the fill shows up in the record, as it needn't be there right after
  // the simulation.
  await vi.waitFor(async () => {
    const order = await firstValueFrom(getSpotOrder('BTC/USDT', String(near.orderId)));
    expect(order).toMatchObject({ state: 'filled', exchangeCustomOrder: { filled_amount: 0.01 } });
  });
  const open = await firstValueFrom(fetchOpenOrders({ base: 'BTC', quote: 'USDT' }));
  expect(open.map(({ id }) => id)).toContain(far.orderId);
  const order = await firstValueFrom(getSpotOrder('BTC/USDT', String(far.orderId)));
  // The check satisfies the type. It can't hide a missing order, as the cancellation would then be
  // skipped and the next expectation would fail.
  if (order) await firstValueFrom(cancelCustomOrder(order));
  expect(await firstValueFrom(getSpotOrder('BTC/USDT', String(far.orderId)))).toMatchObject({
    state: 'canceled',
  });
  await vi.waitFor(() =>
    expect(onResult).toHaveBeenCalledWith(expect.objectContaining({ symbol: 'BTC/USDT' })),
  );
  // Ends the subscription before `afterEach` closes the sandbox.
  listening.unsubscribe();
});

test('a grid trades, shows the profit that it has made, and can be closed', async () => {
  const { orderId = '' } = await firstValueFrom(createOrder({ gridProParam: grid }));
  // Lets enough time pass for the grid to trade, or the check of `trx_history` would fail.
  await sandbox.simulate('clock', { shift: 5 * day });
  const { gridOrder } = await firstValueFrom(
    queryGridOrderBasicByIdWithRestApi(orderId, ExchangeOrderType.gridV5),
  );
  const record = gridOrder.exchangeGridV5Order;
  expect(record).toMatchObject({ high: 90_000, totalCost: 3000 });
  // The number of trades.
  expect(record?.trx_history).toBeGreaterThan(0);
  // Any price will do, as the profit is calculated for it.
  const price = 60_000;
  // What the bot holds, in USDT. With 0.01 BTC and 2500 USDT, for example, this is 0.01 × 60,000 +
  // 2500 = 3100, and the profit after subtracting the investment of 3000 is 100.
  const value = Number(record?.baseAmount) * price + Number(record?.quoteAmount);
  const gridWithProfit = calcGridOrderProfit(gridOrder, price).exchangeGridV5Order;
  // Compares with a tolerance, as the two calculations can differ in the last digits of
  // floating-point numbers.
  expect(gridWithProfit?.totalProfit).toBeCloseTo(value - 3000, 8);
  await firstValueFrom(cancelStrategyOrder(orderId, ExchangeOrderType.gridV5));
  // Asks the server again instead of relying on the response to the cancellation.
  expect(await runningGrids()).not.toContain(orderId);
});

test('a connection that fails during the creation leaves one bot, which the app finds', async () => {
  const before = await runningGrids();
  // The request still creates the bot, but the app gets no answer. With `times: 1` the fault is
  // used up by one request.
  sandbox.faults.add({ path: '/tradingBotApiHost/grid_v5/', kind: 'lostResponse', times: 1 });
  const started = await change({
    lockKey: 'bot/new',
    kind: 'bot.create',
    choice: grid,
    precondition: noPrecondition('a test'),
    onOutcome: () => {},
    // `send` gets two functions: one that makes the request, and one that searches for its result
    // if the response is lost. Both return just the id, so the reply has the same form whichever
    // way the bot was found.
    steps: (choice, { send }) =>
      send(
        (requestId) => createOrder({ gridProParam: choice }, requestId).pipe(map(({ orderId }) => orderId)),
        (sent) => findBotByRequest(sent, { type: 'grid_v5', body: choice }).pipe(map((order) => order?.id)),
      ),
  });
  expect(started).toEqual({ status: 'accepted', reply: expect.any(String) });
  // Exactly one more than before: a repeated request would have added two, and a request that
  // failed on the server none.
  expect(await runningGrids()).toHaveLength(before.length + 1);
});

test('finds a new bot after a lost response although the user has many groups, which come first', async () => {
  const order = { base: 'BTC', quote: 'USDT', amount: '0.01', trailing_percentage: '0.01' };
  const purchase = { ...order, smart_type: 'smart_trade_buy_only', buy: '1000', trigger: '1000' };
  const createPurchase = () => firstValueFrom(createOrder({ smartTradeParams: purchase }));
  // A page of the bot list has 20 rows.
  for (let i = 0; i < 20; i += 1) {
    // Each purchase has to exist before it can be put into a group, as the group refers to it by
    // id.
    const { orderId = '' } = await createPurchase();
    const order_list = [{ hm_order_id: orderId, hm_order_type: 'smartTrade' }];
    expect(await saveGroup({ name: String(i), order_list })).toMatchObject({ status: 'accepted' });
  }
  // Here the response does arrive. It provides the expected id, while the search below gets just
  // what the app would know after losing it: the request id, the time and the settings.
  const { orderId } = await firstValueFrom(createOrder({ gridProParam: grid }, 'lost'));
  const sent = { id: 'lost', since: sandbox.clock.now() };
  const found = await firstValueFrom(findBotByRequest(sent, { type: 'grid_v5', body: grid }));
  expect(found?.id).toBe(orderId);
});

test('does not mistake a sale from another device for the lost purchase', async () => {
  // The records contain no request ids.
  await sandbox.simulate('own-ids', { areKnown: false });
  // Trailing orders trade when the price reverses after reaching `trigger`. Sales need no price in `buy`.
  const trailingOrder = { base: 'BTC', quote: 'USDT', buy: '0', amount: '0.01', trailing_percentage: '0.01' };
  // Replaces the `buy` of 0 from the shared settings, as later properties win. The sale keeps the
  // 0.
  const purchase = { ...trailingOrder, smart_type: 'smart_trade_buy_only', buy: '1000', trigger: '1000' };
  const sale = { ...trailingOrder, smart_type: 'smart_trade_sell_only', trigger: '900000' };
  // Taken before both orders are created, so the time can't rule out the sale. It also has the
  // same type, which leaves the settings to tell them apart.
  const sent = { id: 'lost', since: sandbox.clock.now() };
  const find = () => firstValueFrom(findBotByRequest(sent, { type: 'smartTrade', body: purchase }));
  await firstValueFrom(createOrder({ smartTradeParams: sale }));
  // No result is the right answer while the sale is the only candidate. Returning it would make
  // the app report a purchase that doesn't exist.
  expect(await find()).toBeUndefined();
  const { orderId } = await firstValueFrom(createOrder({ smartTradeParams: purchase }));
  expect(await find()).toMatchObject({ id: orderId });
});

test('finds a limit order after a lost response', async () => {
  const pair = { base: 'BTC', quote: 'USDT' };
  // The same fault as for the grid above, but for spot orders, which have their own request and
  // their own search.
  sandbox.faults.add({ path: '/velkorSpotApiHost/order/', kind: 'lostResponse', times: 1 });
  const placed = await change({
    lockKey: 'order/BTC',
    // Any valid kind will do.
    kind: 'bot.change/buy once',
    choice: { ...pair, side: 'buy', type: ExchangeOrderType.limit, price: '1000', amount: '0.1' } as const,
    precondition: noPrecondition('a test'),
    onOutcome: () => {},
    steps: (choice, { send }) =>
      send(
        (requestId) => placeSpotOrder({ customParam: choice }, requestId).pipe(map(({ orderId }) => orderId)),
        (sent) => findOrderByRequest(sent, choice).pipe(map((order) => order?.id)),
      ),
  });
  const open = await firstValueFrom(fetchOpenOrders(pair));
  expect(placed).toEqual({ status: 'accepted', reply: open[0]?.id });
  // Prices are compared as numbers, so that "1000" and "1000.00" count as the same. A second match
  // would mean that the order was sent twice.
  expect(open.filter(({ price }) => Number(price) === 1000)).toHaveLength(1);
});

test('finds a lost market purchase by its amount among those of other devices', async () => {
  // The records contain no request ids.
  await sandbox.simulate('own-ids', { areKnown: false });
  const buying = { base: 'ETH', quote: 'USDT', side: 'buy', type: ExchangeOrderType.market } as const;
  const buy = (spending: string) => firstValueFrom(placeSpotOrder({ marketParam: { ...buying, spending } }));
  // Precedes the purchases, so all of them are recent enough to be candidates and the amount has
  // to decide.
  const sent = { id: 'lost', since: sandbox.clock.now() };
  const find = (spending: string) => firstValueFrom(findOrderByRequest(sent, { ...buying, spending }));
  await buy('300');
  // A purchase for 300 can't be the one for 120, as it has spent more than was requested.
  expect(await find('120')).toBeUndefined();
  const { orderId } = await buy('120');
  // Makes the wanted purchase neither the first nor the latest, so picking by position would fail.
  // The 50 could be a partly filled 120, but the exact amount takes precedence.
  await buy('50');
  expect(await find('120')).toMatchObject({ id: orderId });
  // A market order can be filled partly, so the purchase for 50 could be this one.
  await expect(find('60')).rejects.toThrow('does not show yet');
});

// Both kinds deliver a response that can't be read, so it doesn't tell whether the order was
// placed.
test.each(['emptyBody', 'brokenJson'] as const)(
  'an incomplete response (%s) is not a rejection',
  async (kind) => {
    sandbox.faults.add({ path: '/velkorSpotApiHost/order/', kind });
    const order = { base: 'BTC', quote: 'USDT', side: 'buy', type: ExchangeOrderType.limit } as const;
    const placed = firstValueFrom(
      placeSpotOrder({ customParam: { ...order, price: '1000', amount: '0.1' } }),
    );
    // `isUnknown` separates this from a refusal by the server. Treated as a refusal, it would
    // invite the user to place the order again, although the first one may exist.
    await expect(placed).rejects.toMatchObject({ isUnknown: true });
  },
);
