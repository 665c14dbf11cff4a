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
import { calculateSplitOrder, verifyCanGridTrade } from './splitOrder';
import type { SplitOrderInput } from './splitOrderInput';

let sandbox: Sandbox;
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

const singleDevice = noPrecondition('There is only one device');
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
const terms = async () => ({
  asset: await account(),
  settings: await queries.fetch(symbolSettingsOf(symbol.symbol)),
  tiers: await queries.fetch(leverageTiersOf(symbol.symbol)),
  fee: DEFAULT_FEE_RATE,
});

test('validates a range of orders as a whole, and places them together', async () => {
  const known = await terms();
  const live = { curPrice: 42_000, markPrice: 42_000 };
  const grid = calculateSplitOrder(input, live, known);
  expect(grid).toMatchObject({ emptyErrors: [], willFilledPartial: false });
  // Each order is rounded separately, and the total is their sum.
  expect(grid.quantity.toFixed()).toBe('0.03703');
  const outcome = await batchCreateCustomOrders(grid, {
    precondition: singleDevice,
    askUserToVerify: () => NEVER,
    onOutcome: () => {},
  });
  const orders = await fetchFuturesListForTests('/orders/active', 'orders');
  // 50 USDT with a leverage of 10, divided by the price.
  expect(orders).toMatchObject([
    { price: '41000', qty: '0.01219' },
    { price: '40500', qty: '0.01234' },
    { price: '40000', qty: '0.0125' },
  ]);
  expect(outcome).toMatchObject({ status: 'accepted' });

  // The balance covers each order, but not all of them.
  const tooExpensive = calculateSplitOrder({ ...input, amount: '1500' }, live, known);
  expect(() => verifyCanGridTrade(tooExpensive)).toThrow(
    expect.objectContaining({
      code: 'TRADE_FUTURES_AVAILABLE_NOT_ENOUGH_BY_QUOTE',
      // The amount is entered per order.
      data: { max: expect.stringMatching(/^3 × 1,3[\d.]+ USDT$/) },
    }),
  );
  // Without its terms, the account is still loading.
  expect(() => verifyCanGridTrade(calculateSplitOrder(input, live))).toThrow(
    expect.objectContaining({ code: 'TRADE_ACCOUNT_NOT_READY' }),
  );
});

test.each(['base', 'quote', 'cost'] as const)(
  'the maximum in %s can be sold over a range, together with an open long position',
  async (investSide) => {
    await openLong();
    const known = await terms();
    const live = { curPrice: 60_000, markPrice: 60_000 };
    const selling = { ...input, side: 'SELL', investSide, low: '90000', high: '140000' } as const;
    const { maxAmount } = calculateSplitOrder({ ...selling, amount: '' }, live, known);
    // The maximum is a total, but the amount is entered per order.
    const amount = maxAmount?.div(input.count).toDecimalPlaces(4, SafeDecimal.ROUND_DOWN).toFixed() ?? '';
    const grid = calculateSplitOrder({ ...selling, amount }, live, known);
    expect(
      await batchCreateCustomOrders(grid, {
        precondition: noPrecondition('the test changes no settings'),
        askUserToVerify: () => NEVER,
        onOutcome: () => {},
      }),
    ).toMatchObject({
      status: 'accepted',
    });
  },
);

const open = {};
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
])('finds a range of orders after a lost response: %s', async (_, serverRecords, expected) => {
  const grid = calculateSplitOrder(input, { curPrice: 42_000, markPrice: 42_000 }, await terms());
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
  sandbox.faults.add({ path: '/futureApiHostV2/order/batch', kind: 'lostResponse', times: 1 });
  // The search ignores orders from before the request, so the app needs the time of the sandbox.
  syncServerTime(sandbox.clock.now());
  const outcome = await batchCreateCustomOrders(grid, {
    precondition: singleDevice,
    askUserToVerify: () => NEVER,
    onOutcome: () => {},
  });
  syncServerTime(Date.now());
  vi.restoreAllMocks();
  expect(outcome).toMatchObject(expected);
});

test('does not send a range of orders again while the list contains only some of them', async () => {
  const grid = calculateSplitOrder(input, { curPrice: 42_000, markPrice: 42_000 }, await terms());
  const place = () =>
    batchCreateCustomOrders(grid, {
      precondition: singleDevice,
      askUserToVerify: () => NEVER,
      onOutcome: () => {},
    });
  const ask = futuresRequests.queryFutures;
  vi.spyOn(futuresRequests, 'queryFutures').mockImplementation((path, ...query) =>
    ask(path, ...query).pipe(
      map((reply) => (path === '/orders/active' ? { orders: requireList(reply, 'orders').slice(1) } : reply)),
    ),
  );
  sandbox.faults.add({ path: '/futureApiHostV2/order/batch', kind: 'lostResponse', times: 1 });
  // Ends the search for the lost result.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  syncServerTime(sandbox.clock.now());
  expect(await place()).toMatchObject({ status: 'unknown' });
  // The request can't arrive any more.
  syncServerTime(sandbox.clock.now() + 11 * minute);
  vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(false));
  expect(await place()).toMatchObject({ status: 'stopped' });
  syncServerTime(Date.now());
  vi.restoreAllMocks();
  expect(await fetchFuturesListForTests('/orders/active', 'orders')).toHaveLength(3);
});

test('does not close half of a position twice after a lost response, though half is less by now', async () => {
  await openLong();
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
    batchCreateCustomOrders(
      calculateSplitOrder({ ...input, ...closing, amount }, { curPrice: 60_000, markPrice: 60_000 }, known),
      { precondition: singleDevice, share: 0.5, askUserToVerify: () => NEVER, onOutcome: () => {} },
    );
  sandbox.faults.add({ path: '/futureApiHostV2/order/batch', kind: 'lostResponse', times: 1 });
  // Simulates a search that doesn't find the orders in time.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  syncServerTime(sandbox.clock.now());
  expect(await closeHalf('0.02')).toMatchObject({ status: 'unknown' });
  expect(await closeHalf('0.015')).toMatchObject({ status: 'accepted', isEarlier: true });
  syncServerTime(Date.now());
  // Only the three orders of the first request.
  expect(await fetchFuturesListForTests('/orders/active', 'orders')).toHaveLength(3);
});

test.each<[Partial<SplitOrderInput>, string[], boolean]>([
  [{ low: '', high: '', count: 0 }, ['grid_order_low', 'grid_order_high', 'gird_row_count'], false],
  [{ low: '41000' }, ['gird_price_range_error'], false],
  [{ low: '40600' }, ['trade_grid_bottom_gt_cur_price'], false],
  [{ side: 'SELL', high: '40400' }, ['trade_grid_top_lt_cur_price'], false],
  [{}, [], true],
])(
  '%j: the errors are %j, and some orders are filled immediately: %s',
  (more, emptyErrors, willFilledPartial) => {
    const grid = calculateSplitOrder({ ...input, ...more }, { curPrice: 40_500 });
    expect(grid).toMatchObject({ emptyErrors, willFilledPartial });
  },
);
