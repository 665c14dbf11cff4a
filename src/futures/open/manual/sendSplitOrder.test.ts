/*
 * Calculates split orders, sends them to a sandbox exchange and checks their sizes, their limits
 * and that a lost response doesn't lead to the same orders twice. The tests pass a form input,
 * prices and terms fetched from the sandbox to `calculateSplitOrder`, and hand its result to
 * `batchCreateCustomOrders`. To lose a result, a fault drops the response of the batch request,
 * and two tests also let the first search for it end without a result. Tests with a lost response
 * set the app's clock to that of the sandbox beforehand and set it back afterwards.
 */
import { firstValueFrom, map, NEVER, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { noPrecondition } from '@/change/precondition';
import * as searches from '@/change/recovery/search';
import * as alerts from '@/component/alert/AlertOb';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { symbolSettingsOf } from '@/futures/account/symbolSettings';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import * as futuresRequests from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { requireList } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { postCustomOrder } from './postOrder';
import { batchCreateCustomOrders } from './sendSplitOrder';
import { calculateSplitOrder, type SplitOrder, verifyCanGridTrade } from './splitOrder';
import type { SplitOrderInput } from './splitOrderInput';

let sandbox: Sandbox;
// Each test gets its own sandbox, so orders and positions don't carry over. Its clock starts at a
// fixed time, which differs from the time of the device.
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
const account = async () => toCustomAsset(await firstValueFrom(futuresRequests.queryFutures('/account')));
/** Opens a long position with a value of 9000 USDT. The account has 4000 USDT, and the default leverage is 10. */
const openLong = () =>
  firstValueFrom(
    postCustomOrder({
      symbol: symbol.symbol,
      side: 'BUY',
      type: 'MARKET',
      position_side: 'BOTH',
      spending: '9000',
    }),
  );

/**
 * `askUserToVerify` never emits, so an order that waited for a verification would not complete,
 * and the test would time out.
 */
const send = (splitOrder: SplitOrder, options: { share?: number } = {}) =>
  batchCreateCustomOrders(splitOrder, {
    precondition: noPrecondition('There is only one device'),
    askUserToVerify: () => NEVER,
    onOutcome: () => {},
    ...options,
  });

/**
 * The three orders are at 40000, 40500 and 41000. With `cost`, the amount is the margin of one
 * order, before leverage.
 */
const input: SplitOrderInput = {
  symbol,
  side: 'BUY',
  investSide: 'cost',
  amount: '50',
  low: '40000',
  high: '41000',
  count: 3,
  steps: 'arithmetic',
};
/**
 * Reads the account at the time of the call, so a test that needs an open position must open it
 * first.
 */
const terms = async () => ({
  asset: await account(),
  settings: await queries.fetch(symbolSettingsOf(symbol.symbol)),
  tiers: await queries.fetch(leverageTiersOf(symbol.symbol)),
  fee: DEFAULT_FEE_RATE,
});

/** Above the price range, so that no order is filled immediately. */
const live = { curPrice: 42_000, markPrice: 42_000 };

test('places all orders of a split order', async () => {
  // Cut to five decimals, the quantities are 0.01219, 0.01234 and 0.0125, together 0.03703.
  // Rounding only the sum would give 0.03704.
  const splitOrder = calculateSplitOrder(input, live, await terms());
  expect(splitOrder).toMatchObject({ emptyErrors: [], willFilledPartial: false });
  // Each order is rounded separately, and the total is their sum.
  expect(splitOrder.quantity.toFixed()).toBe('0.03703');
  const outcome = await send(splitOrder);
  const orders = await fetchFuturesListForTests('/orders/active', 'orders');
  // 50 USDT with a leverage of 10, divided by the price.
  expect(orders).toMatchObject([
    { price: '41000', qty: '0.01219' },
    { price: '40500', qty: '0.01234' },
    { price: '40000', qty: '0.0125' },
  ]);
  expect(outcome).toMatchObject({ status: 'accepted' });
});

test('rejects a split order if the balance covers each order, but not all of them', async () => {
  // One order needs 1500 of the 4000 USDT, but three need 4500. A third of the balance is about
  // 1333, so the maximum in the message starts with 1,3.
  const tooExpensive = calculateSplitOrder({ ...input, amount: '1500' }, live, await terms());
  expect(() => verifyCanGridTrade(tooExpensive)).toThrow(
    expect.objectContaining({
      code: 'TRADE_FUTURES_AVAILABLE_NOT_ENOUGH_BY_QUOTE',
      // The amount is entered per order.
      data: { max: expect.stringMatching(/^3 × 1,3[\d.]+ USDT$/) },
    }),
  );
});

test('rejects a split order while the account is loading', () => {
  // The terms are left out, so there is no balance to compare with. The order must then be refused
  // with an error of its own.
  expect(() => verifyCanGridTrade(calculateSplitOrder(input, live))).toThrow(
    expect.objectContaining({ code: 'TRADE_ACCOUNT_NOT_READY' }),
  );
});

test.each(['base', 'quote', 'cost'] as const)(
  'the maximum in %s can be sold as a split order, together with an open long position',
  async (investSide) => {
    await openLong();
    const known = await terms();
    // All prices are above the current price of 60000, so the sell orders stay open instead of
    // being filled.
    const selling = { ...input, side: 'SELL', investSide, low: '90000', high: '140000' } as const;
    const calculate = (amount: string) =>
      calculateSplitOrder({ ...selling, amount }, { curPrice: 60_000, markPrice: 60_000 }, known);
    // This first calculation only provides `maxTotal`. A third of it is then entered, rounded
    // down, so that the three orders together can't exceed the maximum.
    const { maxTotal } = calculate('');
    // The amount is entered per order.
    const amount = maxTotal?.div(input.count).toDecimalPlaces(4, SafeDecimal.ROUND_DOWN).toFixed() ?? '';
    expect(await send(calculate(amount))).toMatchObject({ status: 'accepted' });
  },
);

/** Changes of the server's records: an open order stays as it is. */
const open = {};
/**
 * These fields overwrite those of a listed order. The records are matched by their position in the
 * list, so the first one applies to the first row of the reply.
 */
const rejected = { status: 'rejected', filled: '0' };
test.each([
  ['all orders are open', [open, open, open], { status: 'accepted', reply: { orders: { length: 3 } } }],
  // Rejected orders can't have exits, so the reply omits them.
  [
    'one order was rejected',
    [rejected, open, open],
    { status: 'accepted', reply: { orders: { length: 2 } } },
  ],
  ['all orders were rejected', [rejected, rejected, rejected], { status: 'rejected' }],
])('finds a split order after a lost response: %s', async (_, serverRecords, expected) => {
  const splitOrder = calculateSplitOrder(input, live, await terms());
  // Keeps the real function, because the mock replaces the export and would otherwise call itself.
  // Replies for other paths pass through unchanged.
  const ask = futuresRequests.queryFutures;
  vi.spyOn(futuresRequests, 'queryFutures').mockImplementation((path, ...query) =>
    ask(path, ...query).pipe(
      map((reply) =>
        path === '/orders/active'
          ? {
              orders: requireList(reply, 'orders').map((row, index) => ({ ...row, ...serverRecords[index] })),
            }
          : reply,
      ),
    ),
  );
  // The sandbox creates the orders, but the app doesn't get the response of this one request. The
  // outcome must therefore come from the list of active orders.
  sandbox.faults.add({ path: '/futureApiHostV2/order/batch', kind: 'lostResponse', times: 1 });
  // The search ignores orders from before the request, so the app needs the time of the sandbox.
  syncServerTime(sandbox.clock.now());
  const outcome = await send(splitOrder);
  // The clock and the mocks are reset before the expectation, so that a failure here doesn't
  // affect the tests that follow.
  syncServerTime(Date.now());
  vi.restoreAllMocks();
  expect(outcome).toMatchObject(expected);
});

test('does not send a split order again while the list contains only some of its orders', async () => {
  const splitOrder = calculateSplitOrder(input, live, await terms());
  const ask = futuresRequests.queryFutures;
  // Leaves out the first order, so the app sees only two of the three that the sandbox has
  // created.
  vi.spyOn(futuresRequests, 'queryFutures').mockImplementation((path, ...query) =>
    ask(path, ...query).pipe(
      map((reply) => (path === '/orders/active' ? { orders: requireList(reply, 'orders').slice(1) } : reply)),
    ),
  );
  sandbox.faults.add({ path: '/futureApiHostV2/order/batch', kind: 'lostResponse', times: 1 });
  // Ends the search for the lost result.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  syncServerTime(sandbox.clock.now());
  expect(await send(splitOrder)).toMatchObject({ status: 'unknown' });
  // The request can't arrive any more.
  syncServerTime(sandbox.clock.now() + 11 * minute);
  // Answers the question whether to send again with no. An incomplete list neither confirms the
  // first request nor rules it out, so the app must ask.
  vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(false));
  expect(await send(splitOrder)).toMatchObject({ status: 'stopped' });
  syncServerTime(Date.now());
  // The mock hides one order, so it is removed before counting. Six orders would mean that the
  // second request was sent too.
  vi.restoreAllMocks();
  expect(await fetchFuturesListForTests('/orders/active', 'orders')).toHaveLength(3);
});

test('does not close half of a position twice after a lost response, though half is less by now', async () => {
  await openLong();
  // Fetched once, after the position is open, so both attempts are calculated from the same
  // account data.
  const known = await terms();
  const closing = {
    side: 'SELL',
    investSide: 'base',
    reduceOnly: true,
    low: '90000',
    high: '95000',
  } as const;
  // `share` is half of the position. Requests for the same share count as the same change, even if their amounts differ.
  const closeHalf = (amount: string) =>
    send(
      calculateSplitOrder({ ...input, ...closing, amount }, { curPrice: 60_000, markPrice: 60_000 }, known),
      { share: 0.5 },
    );
  sandbox.faults.add({ path: '/futureApiHostV2/order/batch', kind: 'lostResponse', times: 1 });
  // Simulates a search that doesn't find the orders in time.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  syncServerTime(sandbox.clock.now());
  expect(await closeHalf('0.02')).toMatchObject({ status: 'unknown' });
  // Only the first search was replaced, so this attempt can find the earlier orders. It reports
  // their result with `isEarlier` instead of selling another 0.015 per order.
  expect(await closeHalf('0.015')).toMatchObject({ status: 'accepted', isEarlier: true });
  syncServerTime(Date.now());
  // Only the three orders of the first request.
  expect(await fetchFuturesListForTests('/orders/active', 'orders')).toHaveLength(3);
});
