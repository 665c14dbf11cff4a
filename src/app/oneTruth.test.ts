import { firstValueFrom, type Observable } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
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

let sandbox: Sandbox;
beforeEach(async () => {
  const startTime = Date.UTC(2026, 5, 1);
  sandbox = await startSandbox({ startTime });
  // Freezes the clock, so that only the test moves it.
  sandbox.clock.set(startTime, true);
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const get = <Value>(reply: Observable<Value>) => firstValueFrom(reply);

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
const readMoney = async () => {
  const { groups, priceOf } = await balancesForTests();
  const listOf = (type: string) => groups.find((group) => group.type === type)?.list ?? [];
  const coins = listOf('spot');
  return {
    price: priceOf('BTC'),
    coins,
    /** Balance of a coin in the spot account. */
    balance: (coin: string) => String(coins.find((row) => row.coin === coin)?.assets ?? 0),
    bots: listOf('trading_bot'),
    futures: readFutures(await get(queryFutures('/account'))),
  };
};

/** Exact sum of decimal strings, without trailing zeros. With a single value, it only removes these. */
const sum = (...values: (string | SafeDecimal)[]) =>
  values.reduce<SafeDecimal>((total, value) => total.plus(value), new SafeDecimal(0)).toFixed();
const times = (a: string | number, b: string | number) => new SafeDecimal(a).times(b);

test('fills, balances, profits and updates of an order, a position and a grid match exactly', async () => {
  /** Latest update of each order, bot and account, by id or name. */
  const updates = new Map<string, Data>();
  const subscriptions = (['velkor_order', 'hm_order', 'balance'] as const).map((channel) =>
    accountWebSocket
      .getDataObservable(channel)
      .subscribe((data) => updates.set(String(data.hm_order_id ?? data.id ?? data.account_type), data)),
  );
  const before = await readMoney();
  const at = (share: number) => times(before.price, share).toFixed(2);
  const pair = { base: 'BTC', quote: 'USDT' };
  const limit = { ...pair, side: 'buy', type: ExchangeOrderType.limit, amount: '0.0123' } as const;
  const { orderId = '' } = await get(placeSpotOrder({ customParam: { ...limit, price: at(0.95) } }));
  const perpetual = { symbol: 'BTC.PERP/USDT', side: 'BUY', type: 'MARKET', position_side: 'BOTH' };
  const { id } = await get(postCustomOrder({ ...perpetual, spending: '2000' }));
  const grid = {
    ...pair,
    type: ExchangeOrderType.gridV5,
    top: at(1.2),
    bottom: at(0.8),
    row: 40,
    grid_type: 'geometric',
    earn_coin: 'USDT',
    trend: 'no_trend',
    base_total_investment: '0',
    quote_total_investment: '3000',
  };
  const { orderId: botId = '' } = await get(createOrder({ gridProParam: grid }));

  // The price falls by 10%, which fills the order that is 5% below it.
  await fetch(`${sandbox.origin}/sandbox/price`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ coin: 'BTC', factor: 0.9 }),
  });
  // The price changes from the next second on.
  sandbox.clock.shift(5000);
  const after = await readMoney();

  // The order is filled, and balances have changed by its cost and the grid's investment.
  const order = (await get(getSpotOrder('BTC/USDT', orderId)))?.originOrderData;
  expect(order).toMatchObject({ status: 'closed', filled: limit.amount });
  const { cost, fee } = order as { cost: string; fee: { cost: string } };
  expect(after.balance('BTC')).toBe(sum(before.balance('BTC'), limit.amount));
  expect(sum(after.balance('USDT'), cost, fee.cost, '3000')).toBe(sum(before.balance('USDT')));

  // Position and account have the same loss.
  const [position] = after.futures.positions;
  // Balance of the futures account, before and after.
  const [[previousBalance], [balance]] = [before.futures.balances, after.futures.balances];
  expect(position?.unrealized_pnl).toMatch(/^-/);
  expect(sum(times(position!.qty, position!.avg_price), position!.unrealized_pnl)).toBe(position?.value);
  expect(sum(balance!.free, position!.unrealized_pnl)).toBe(balance?.assets);

  // The grid's profit is the same on its card and in the balances.
  const { gridOrder } = await get(queryGridOrderBasicByIdWithRestApi(botId, ExchangeOrderType.gridV5));
  const { base_amount, quote_amount } = gridOrder.originOrderData.hm_order_data as Record<string, string>;
  const profit = sum(times(base_amount!, after.price), quote_amount!, '-3000');
  expect(after.bots.find((row) => row.hm_order_id === botId)).toMatchObject({ profit });
  expect(calcGridOrderProfit(gridOrder, after.price).exchangeGridV5Order?.totalProfit).toBe(Number(profit));

  // Updates of the stream contain the same data.
  await vi.waitFor(() => {
    expect(updates.get(orderId)).toEqual(order);
    // The update contains the same fields and values as the response, except for the number of the bot's orders, which it lacks.
    expect({ ...gridOrder.originOrderData, ...updates.get(botId) }).toEqual(gridOrder.originOrderData);
    expect(updates.get(botId)).toMatchObject({ hm_order_id: botId });
    // "bot" is the spot account, which bots use, too.
    expect(updates.get('bot')).toMatchObject({ balances: after.coins });
    const {
      cost: paid,
      fee: taken,
      filled,
    } = updates.get(id) as { cost: string; fee: { cost: string }; filled: string };
    expect([filled, paid]).toEqual([position?.qty, times(position!.qty, position!.avg_price).toFixed()]);
    // `free` includes the margin of positions, so only the fee has reduced it.
    expect(sum(balance!.free, taken.cost)).toBe(previousBalance?.free);
  });
  for (const one of subscriptions) one.unsubscribe();
});
