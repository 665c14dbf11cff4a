/*
 * Compares the figures of one trade across REST responses, balances, the account stream and the
 * app's own calculation. Each test first subscribes to the stream and reads the account, then
 * places an order, lowers the price, and reads everything again. The sums use `add`, `subtract`
 * and `multiply`, because the comparisons are exact and have no tolerance for rounding. Stream
 * updates arrive on their own schedule, so they are checked inside `vi.waitFor`.
 */
import { firstValueFrom, type Observable } from 'rxjs';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { createOrder } from '@/bot/create/createOrder';
import { queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { queryFutures } from '@/futures/requests';
import { type Data, decimalTextField, defineRecord, list } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getSpotOrder } from '@/spot/orders/orderRequests';
import { placeSpotOrder } from '@/spot/orders/placeSpotOrder';
import { balancesForTests } from '@/wallet/balances/balancesForTests';
import { signedIn } from '../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox';

// Lists, balances and the stream contain the same figures, exactly.

let sandbox: Sandbox;
// Each test gets its own sandbox, so orders and price changes of one can't alter the balances of
// the next.
beforeEach(async () => {
  const startTime = Date.UTC(2026, 5, 1);
  sandbox = await startSandbox({ startTime });
  // Freezes the clock, so that only the test moves it.
  sandbox.clock.set(startTime, true);
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

/**
 * Subscribes to the request and resolves with its first value. An observable that completes
 * without a value rejects.
 */
const get = <Value>(reply: Observable<Value>) => firstValueFrom(reply);

/**
 * Takes a snapshot, so call it once before and once after a trade. A missing group counts as an
 * empty list and a missing coin as "0", which allows a comparison with a coin that wasn't held
 * before.
 */
const readBalances = async () => {
  const { groups, priceOf } = await balancesForTests();
  const listOf = (type: string) => groups.find((group) => group.type === type)?.list ?? [];
  const coins = listOf('spot');
  return {
    bitcoinPrice: priceOf('BTC'),
    coins,
    /** Balance of a coin in the spot account. */
    balanceOf: (coin: string) => String(coins.find((row) => row.coin === coin)?.assets ?? 0),
    bots: listOf('trading_bot'),
  };
};

const readFutures = defineRecord({
  positions: list(
    defineRecord({
      qty: decimalTextField(),
      avg_price: decimalTextField(),
      value: decimalTextField(),
      unrealized_pnl: decimalTextField(),
    }),
  ),
  balances: list(defineRecord({ free: decimalTextField(), assets: decimalTextField() })),
});
const readFuturesAccount = async () => {
  const { positions, balances } = readFutures(await get(queryFutures('/account')));
  const [balance] = balances;
  // Narrows the type as well, so callers can use `balance` without a check. The position may be
  // undefined, as there is none before the first order.
  if (!balance) throw new Error('There is no futures account');
  return { position: positions[0], balance };
};

/** Latest update of each order, bot and account from the stream, by id or name. */
const watchUpdates = () => {
  // A later update replaces the earlier one with the same key. Bots are found by `hm_order_id`,
  // orders without one by `id`, and balances by `account_type`, such as "bot".
  const updates = new Map<string, Data>();
  for (const channel of ['velkor_order', 'hm_order', 'balance'] as const) {
    const subscription = accountWebSocket
      .getDataObservable(channel)
      .subscribe((data) => updates.set(String(data.hm_order_id ?? data.id ?? data.account_type), data));
    // Ties the subscription to the running test, so `watchUpdates` has to be called inside one.
    onTestFinished(() => subscription.unsubscribe());
  }
  return updates;
};

/**
 * The clock is frozen, so without the shift the new price would not take effect.
 */
const lowerPriceByTenPercent = async () => {
  await fetch(`${sandbox.origin}/sandbox/price`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ coin: 'BTC', factor: 0.9 }),
  });
  // The price changes from the next second on.
  sandbox.clock.shift(5000);
};

// Exact results, as decimal strings without trailing zeros.
const add = (...values: string[]) =>
  values.reduce((total, value) => total.plus(value), new SafeDecimal(0)).toFixed();
/**
 * Takes away the sum of all further values: "10", "2" and "3" give "5".
 */
const subtract = (total: string, ...values: string[]) =>
  new SafeDecimal(total).minus(add(...values)).toFixed();
const multiply = (a: string | number, b: string | number) => new SafeDecimal(a).times(b).toFixed();

/** Executed part of an order. `cost`: price times quantity, without the fee. */
interface Fill {
  filled: string;
  cost: string;
  fee: { cost: string };
}

// The fee is paid in USDT here: BTC grows by the full amount, while USDT shrinks by both cost and
// fee.
test('a filled order has changed the balances by its amount, cost and fee', async () => {
  const updates = watchUpdates();
  const before = await readBalances();
  // The limit is 5% below the market, so the drop of 10% reaches it. At a price of 100, the order
  // waits at 95 and is filled once the price is 90.
  const order = {
    base: 'BTC',
    quote: 'USDT',
    side: 'buy',
    type: ExchangeOrderType.limit,
    amount: '0.0123',
    price: new SafeDecimal(before.bitcoinPrice).times(0.95).toFixed(2),
  } as const;
  const { orderId = '' } = await get(placeSpotOrder({ customParam: order }));
  await lowerPriceByTenPercent();

  const after = await readBalances();
  const filledOrder = (await get(getSpotOrder('BTC/USDT', orderId)))?.originOrderData;
  expect(filledOrder).toMatchObject({ status: 'closed', filled: order.amount });
  const { cost, fee } = filledOrder as unknown as Fill;
  expect(after.balanceOf('BTC')).toBe(add(before.balanceOf('BTC'), order.amount));
  // `add` with a single value changes only its notation, so that trailing zeros can't make equal
  // numbers differ.
  expect(add(after.balanceOf('USDT'))).toBe(subtract(before.balanceOf('USDT'), cost, fee.cost));
  await vi.waitFor(() => {
    expect(updates.get(orderId)).toEqual(filledOrder);
    // "bot" is the spot account, which bots use, too.
    expect(updates.get('bot')).toMatchObject({ balances: after.coins });
  });
});

// Buys for 2000 USDT at the market price, so the following drop turns into an unrealized loss.
test('a position and the futures account have the same loss', async () => {
  const updates = watchUpdates();
  const { balance: previousBalance } = await readFuturesAccount();
  const order = { symbol: 'BTC.PERP/USDT', side: 'BUY', type: 'MARKET', position_side: 'BOTH' };
  const { id: orderId } = await get(postCustomOrder({ ...order, spending: '2000' }));
  await lowerPriceByTenPercent();

  const { position, balance } = await readFuturesAccount();
  if (!position) throw new Error('There is no position');
  const { qty, avg_price, value, unrealized_pnl: loss } = position;
  const entryValue = multiply(qty, avg_price);
  // Without this check, a result of "0" could satisfy both sums below although the drop had no
  // effect.
  expect(loss).toMatch(/^-/);
  // The loss is negative, so it is added. An entry value of 2000 and a loss of -200 give a value
  // of 1800.
  expect(value).toBe(add(entryValue, loss));
  expect(balance.assets).toBe(add(balance.free, loss));
  await vi.waitFor(() => {
    // Until the update arrives, destructuring undefined throws, which makes `waitFor` try again.
    const { filled, cost, fee } = updates.get(orderId) as unknown as Fill;
    expect([filled, cost]).toEqual([qty, entryValue]);
    // `free` includes the margin of positions, so only the fee has reduced it.
    expect(add(balance.free)).toBe(subtract(previousBalance.free, fee.cost));
  });
});

// Computes the profit from the coins the bot holds, then expects the same figure in the balances
// and on the card.
test("a grid's profit is the same on its card and in the balances", async () => {
  const updates = watchUpdates();
  const before = await readBalances();
  const investment = '3000';
  // The range reaches 20% to both sides, so the price stays inside it after the drop: with 100 at
  // the start, 90 lies between 80 and 120. The bot is funded with USDT only.
  const grid = {
    base: 'BTC',
    quote: 'USDT',
    type: ExchangeOrderType.gridV5,
    top: new SafeDecimal(before.bitcoinPrice).times(1.2).toFixed(2),
    bottom: new SafeDecimal(before.bitcoinPrice).times(0.8).toFixed(2),
    row: 40,
    grid_type: 'geometric',
    earn_coin: 'USDT',
    trend: 'no_trend',
    base_total_investment: '0',
    quote_total_investment: investment,
  };
  const { orderId: botId = '' } = await get(createOrder({ gridProParam: grid }));
  await lowerPriceByTenPercent();

  const after = await readBalances();
  // The whole investment leaves the spot account, whatever part of it the bot has already spent on
  // BTC.
  expect(add(after.balanceOf('USDT'))).toBe(subtract(before.balanceOf('USDT'), investment));
  const { gridOrder } = await get(queryGridOrderBasicByIdWithRestApi(botId, ExchangeOrderType.gridV5));
  const { base_amount = '', quote_amount = '' } = gridOrder.originOrderData.hm_order_data as Record<
    string,
    string
  >;
  // Values the held BTC at the lowered price. With 0.01 BTC at 90000 and 2050 USDT, the bot is
  // worth 2950, a profit of -50.
  const currentValue = add(multiply(base_amount, after.bitcoinPrice), quote_amount);
  const profit = subtract(currentValue, investment);
  expect(after.bots.find((row) => row.hm_order_id === botId)).toMatchObject({ profit });
  const card = calcGridOrderProfit(gridOrder, after.bitcoinPrice);
  // The card has a number instead of a decimal string, so the exact result is converted only here.
  expect(card.exchangeGridV5Order?.totalProfit).toBe(Number(profit));
  await vi.waitFor(() => {
    // Has to come first: while there is no update, the spread below adds nothing, and that
    // comparison would pass without testing the stream.
    expect(updates.get(botId)).toMatchObject({ hm_order_id: botId });
    // The update contains the same fields and values as the response, except for the number of the bot's orders, which it lacks.
    expect({ ...gridOrder.originOrderData, ...updates.get(botId) }).toEqual(gridOrder.originOrderData);
  });
});
