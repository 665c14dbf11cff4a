/*
 * Tests the marks that `UserMarks` reports, with a sandbox as the server. Each test creates or
 * loads orders through the app's own request functions, opens `Chart`, and reads the latest marks
 * with `currentMarks`. As marks arrive asynchronously, expectations about new data are wrapped in
 * `waitFor`. `openChart` has to run before `currentMarks`, because it creates the list that
 * `Chart` appends to.
 */
import { act, cleanup, render, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { futuresBotOrders } from '@/bot/list/futuresBotOrders';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { setManualExits } from '@/futures/exits/setManualExits';
import { setOneClickExits } from '@/futures/exits/setOneClickExits';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { changeIndicatorSetting } from '@/market/chart/indicators/indicatorSetting';
import { setSelectedBotIds } from '@/market/chart/selectedBotIds';
import type { PriceMarks } from '@/market/views/chart/VelkorKlineView';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { cancelCustomOrder, getSpotOrder } from '@/spot/orders/orderRequests';
import { createCustomOrder } from '@/spot/orders/placeSpotOrder';
import { signedIn } from '../../../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../../../sandbox/startSandbox';
import { UserMarks } from './UserMarks';

// Counts the page as active and focused, since there is no navigation in these tests and the hooks
// take this state into account when they load data.
vi.mock(import('@/base/activity/usePageActive'), () => ({
  usePageFocused: () => true,
  usePageActive: () => true,
}));

let sandbox: Sandbox;
// A new sandbox for each test, so that orders and positions of one test don't show up in the next.
// The start time is fixed to make runs comparable; `Date.UTC` counts months from 0, so 5 is June.
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
// Unmounts the components first, so that they don't outlive their server. Returning the result of
// `close` lets Vitest wait for it if it is a promise.
afterEach(() => {
  cleanup();
  return sandbox.close();
});

/** All marks that the chart has received, the latest last. */
let drawings: PriceMarks[];
const Chart = ({ symbol }: { symbol?: ExchangeSymbol }) => {
  const [marks, setMarks] = useState<PriceMarks>({});
  // Compares by identity: a render with the same object adds nothing, but a new object with equal
  // content does. The length of the list thus reveals needless updates.
  if (drawings.at(-1) !== marks) drawings.push(marks);
  // Without a symbol, only `UserMarks` is unmounted. `Chart` keeps its state and can still receive
  // what is reported at that moment.
  return symbol && <UserMarks symbol={symbol} onChange={setMarks} />;
};
const openChart = (symbol: ExchangeSymbol) => {
  drawings = [];
  return render(<Chart symbol={symbol} />);
};
const currentMarks = () => drawings.at(-1) ?? {};

test('shows open spot orders and the average price, and removes everything when unmounted', async () => {
  const pair = { base: 'BTC', quote: 'USDT' };
  const type = ExchangeOrderType.limit;
  const { orderId = '' } = await firstValueFrom(
    createCustomOrder({ ...pair, type, side: 'buy', price: '40000', amount: '0.01' }),
  );
  // The price is a number here, although the order was sent with a text. The checks use
  // `toContainEqual`, so other open orders of the user don't matter.
  const line = { price: 40_000, side: 'buy' };
  // Must not affect spot charts, as it is the setting of futures charts.
  changeIndicatorSetting({ showOrderInfo: false });
  const { rerender } = openChart(pairForTests('BTC/USDT'));
  await waitFor(() => expect(currentMarks().placedOrders).toContainEqual(line));
  // Of the bitcoin that the demo user has already: the order above isn't filled.
  await waitFor(() => expect(Number(currentMarks().averagePrice)).toBeGreaterThan(0));

  // An unchanged response must not trigger a render.
  const before = drawings.length;
  await act(() => queries.refresh(['spotOrders']));
  expect(drawings).toHaveLength(before);

  const order = await firstValueFrom(getSpotOrder('BTC/USDT', orderId));
  if (!order) throw new Error('There is no order');
  await firstValueFrom(cancelCustomOrder(order));
  // The order was cancelled by a direct request, so the chart's list is loaded again here rather
  // than waiting for an update.
  await act(() => queries.refresh(['spotOrders']));
  await waitFor(() => expect(currentMarks().placedOrders).not.toContainEqual(line));

  // Expects the reset without `waitFor`: the marks must be gone as soon as the rerender is done.
  rerender(<Chart />);
  expect(currentMarks()).toEqual({});
});

test('has no average price if the quote coin is not a dollar coin', async () => {
  openChart(pairForTests('ETH/BTC'));
  // Marks are `{}` at first, so waiting for `placedOrders` ensures that the average price below
  // comes from the hook and not from the initial state.
  await waitFor(() => expect(currentMarks().placedOrders).toBeDefined());
  expect(currentMarks().averagePrice).toBe('');
});

test('shows average price, liquidation price, take-profit and open orders of a futures position', async () => {
  const symbol = 'BTC.PERP/USDT';
  const placeOrder = (order: Data) =>
    // "BOTH": in one-way mode, orders don't say whether they belong to a long or a short position.
    firstValueFrom(postCustomOrder({ symbol, position_side: 'BOTH', ...order }));
  // The market order opens a long position. The limit order to sell stays open as long as the
  // market is below its price of 150000, so it appears as a placed order and not as part of the
  // position.
  await placeOrder({ side: 'BUY', type: 'MARKET_QTY', amount: '0.2' });
  await placeOrder({ side: 'SELL', type: 'LIMIT', price: '150000', amount: '0.01' });
  const positions = await fetchFuturesListForTests('/account', 'positions');
  const positionId = String(positions[0]?.position_id);
  // Needs the id of the position, which exists only after the market order. That is why the
  // positions are fetched in between.
  await setManualExits({ symbol, positionSide: 'LONG', positionId }, [
    { mode: 'tp', by: 'price', value: '140000' },
  ]);

  changeIndicatorSetting({ showOrderInfo: true });
  openChart(pairForTests(symbol, { isSpot: false }));
  await waitFor(() => {
    expect(currentMarks().placedOrders).toEqual([{ price: 150_000, side: 'sell' }]);
    // Without the prices at the end of the labels.
    expect(currentMarks().positionLines?.map(({ tag }) => tag.replace(/ [\d.,]+$/, ''))).toEqual([
      'Avg. price',
      'Liquidation price',
      'Take-profit',
    ]);
  });
});

test('shows the orders of the selected bots in a futures chart', async () => {
  const pair = pairForTests('BTC.PERP/USDT', { isSpot: false });
  // Fetched before the chart opens, to have a bot whose number of orders is known. The test can't
  // say anything without one, hence the error.
  const [bot] = await queries.fetch(futuresBotOrders(pair));
  if (!bot) throw new Error('No bot has orders');
  // Hides the user's manual orders, but not those of selected bots.
  changeIndicatorSetting({ showOrderInfo: false });
  const { unmount } = openChart(pair);
  // Once the lines are defined, the futures marks have been reported, so the empty list of orders
  // below is a result and not just a state of loading.
  await waitFor(() => expect(currentMarks().positionLines).toBeDefined());
  expect(currentMarks().placedOrders).toEqual([]);
  unmount();
  // Selected while no chart is open. The second chart starts with an empty `drawings`, so marks of
  // the first can't satisfy the expectation.
  setSelectedBotIds(pair.base, pair.quote, [bot.id], { isFuture: true });
  openChart(pair);
  await waitFor(() => expect(currentMarks().placedOrders).toHaveLength(bot.orders.length));
});

test('updates the lines of a one-click position with its take-profit, and removes them when it is closed', async () => {
  const symbol = pairForTests('BTC.PERP/USDT', { isSpot: false });
  // A position can only be opened after these are loaded.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  /** Shows no messages about outcomes. */
  const noop = () => {};
  const investInfo = { invest: '100' };
  const opened = await openOneClick(
    { symbol, side: 'BUY', leverage: 10, investInfo, available: '1000', mode: 'Market' },
    noop,
  );
  if (opened.status !== 'accepted') throw new Error('No position was opened');
  const { hm_order_id } = opened.reply;
  // Loads the order anew for each step, because setting exits and closing should start from its
  // current state.
  const loadOrder = () => firstValueFrom(OneClickAPI.getOrder({ hm_order_id }));
  const order = await loadOrder();
  const average = Number(order.active_position_avg_price);
  /** Price of a line, or 0 if there is none. */
  const lineOf = (name: string) =>
    currentMarks().positionLines?.find(({ tag }) => tag.startsWith(name))?.price ?? 0;
  const setTakeProfit = async (value: string) =>
    setOneClickExits(await loadOrder(), [{ mode: 'tp', by: 'percent', value }], noop);

  openChart(symbol);
  await waitFor(() => expect(lineOf('Avg. price')).toBeCloseTo(average, 1));
  // The position is long, so it is liquidated at a price below the average.
  expect(lineOf('Liquidation price')).toBeLessThan(average);
  expect(lineOf('Take-profit')).toBe(0);

  // With a leverage of 10, a return of 10% needs a price change of 1%, plus the fees.
  await act(() => setTakeProfit('10'));
  // Three digits allow a difference of less than 0.0005. So 1.011 (1% for the return and 0.1% for
  // fees) is told apart from 1.010, which would lack the fees.
  await waitFor(() => expect(lineOf('Take-profit') / average).toBeCloseTo(1.011, 3));
  await act(() => setTakeProfit('20'));
  await waitFor(() => expect(lineOf('Take-profit') / average).toBeCloseTo(1.021, 3));

  await act(async () => closeOneClick(await loadOrder(), noop));
  // Expects an empty list, not undefined: the chart still receives position lines, but none are
  // left.
  await waitFor(() => expect(currentMarks().positionLines).toEqual([]));
});
