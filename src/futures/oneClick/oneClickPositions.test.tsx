/*
 * Runs one-click positions against a sandbox server and checks that what the app displays agrees
 * with what the server books. Typically a test opens a position, changes the sandbox's price,
 * clock or responses, and fetches the order again, since an order fetched earlier is a snapshot.
 * Changes go through the app's own functions, which report a refusal as an outcome with a status.
 * Price changes multiply the current price, so successive steps within a test compound. The
 * sandbox starts anew for each test.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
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
import { queries } from '@/network/query/queries';
import { OneClickAPI } from './OneClickAPI';
import { fetchOneClickOrder, fetchSettledOrder } from './oneClickChanges';
import {
  newPosition,
  oneClickSandboxForTests,
  openPosition,
  profitOf,
  silent,
  symbol,
} from './oneClickSandboxForTests';
import { useActiveOrderList } from './orderLists';
import { getTotalProfit } from './profits';

const { simulate, movePrice, stopClock } = oneClickSandboxForTests();
/**
 * Used for the displayed profits and prices. It has to match what the sandbox charges, or the
 * comparisons with booked amounts fail.
 */
const fee = { taker: '0.0005' };

test.each(['BUY', 'SELL'] as const)(
  'increases, reduces and closes a %s position: the list follows, and the profit is the displayed one',
  async (side) => {
    const { result } = renderHook(() => useActiveOrderList('running'));
    await waitFor(() => expect(result.current).toBeDefined());
    // The list may already contain positions, so the test compares with this count instead of
    // expecting 0 and 1.
    const before = result.current?.length ?? 0;
    const order = await openPosition({ side });
    await waitFor(() => expect(result.current).toHaveLength(before + 1));
    expect(result.current?.[0]).toMatchObject({ hm_order_id: order.hm_order_id, side });

    await addToOneClickPosition(order, '50', silent);
    const raised = await fetchOneClickOrder(order.hm_order_id);
    expect(raised.quote_invest).toBe('150');

    // Rounded to 3 decimals, so it may not be exactly half. The remaining quantity is therefore
    // compared with the total minus this text, not with the total divided by two.
    const half = (Number(raised.position_qty) / 2).toFixed(3);
    // A part of 0 is refused as an outcome, not thrown, and the position can still be reduced
    // afterwards.
    expect((await closeOneClickPart(raised, '0', silent)).status).toBe('rejected');
    expect((await closeOneClickPart(raised, half, silent)).status).toBe('accepted');
    const lowered = await fetchOneClickOrder(order.hm_order_id);
    expect(Number(lowered.position_qty)).toBeCloseTo(Number(raised.position_qty) - Number(half), 8);

    // The same rise is a gain for the long position and a loss for the short one, so both signs of
    // the profit are covered.
    await movePrice(1.02);
    // The state just before closing. The displayed profit below is calculated from it, as it still
    // has the open quantity.
    const last = await fetchOneClickOrder(order.hm_order_id);
    await closeOneClick(last, silent);
    await waitFor(() => expect(result.current).toHaveLength(before));
    // `fetchSettledOrder` waits for the final amounts. The sandbox reports them two seconds after the end.
    const booked = fetchSettledOrder(order.hm_order_id);
    // Shifted while `booked` is still pending: the call above isn't awaited, so that the wait for
    // the final amounts is running when they become available.
    await simulate('clock', { shift: 2000 });
    const ended = await booked;
    expect(ended.is_settling).toBe(false);
    const { orders: past } = await firstValueFrom(OneClickAPI.getEndedOrders());
    expect(past[0]).toMatchObject({ hm_order_id: order.hm_order_id });
    const trades = await firstValueFrom(OneClickAPI.getHistories({ base: order.base, quote: 'USDT' }));
    // The latest trade, which closed the position.
    const { price } = trades.at(-1) as unknown as { price: string };
    // Uses the price at which the position was really closed, not the one expected from the rise,
    // so that both sides of the comparison describe the same trade.
    const shown = SimpleFuturesTPSLUtils.tpslPriceToProfit(price, { order: last, takerFee: fee.taker });
    expect(profitOf(ended)).toBeCloseTo(shown.toNumber(), 4);
    // The price of 0 makes no difference, as the position has ended.
    expect(getTotalProfit(ended, 0).toNumber()).toBeCloseTo(shown.toNumber(), 4);
  },
);

// The last column is the return as a signed fraction of the investment. With 100 invested, 0.1 is
// a profit of 10 and -0.1 a loss of 10.
test.each([
  ['BUY', 'tp', '0.1'],
  ['SELL', 'tp', '0.1'],
  ['BUY', 'sl', '-0.1'],
  ['SELL', 'sl', '-0.1'],
] as const)('a %s position closes at its %s of %s, at the displayed price', async (side, mode, value) => {
  const order = await openPosition({ side });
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
  // `movePrice` takes a factor, not a price. With a leverage of 10, a return of 10 % needs a
  // change of about 1 % plus fees, so a long position's take profit is slightly above 1.01.
  const priceFactor = shown.div(order.active_position_avg_price ?? 1).toNumber();
  // Stops 0.1 % short of the trigger. The direction depends on the factor, not on `mode`: the take
  // profit of a short position and the stop loss of a long one are both below the entry.
  await movePrice(priceFactor * (priceFactor > 1 ? 0.999 : 1.001));
  expect((await fetchOneClickOrder(order.hm_order_id)).status).toBe('open');
  // Multiplies the price reached above: 0.999 × 1.002 ≈ 1.001 of the trigger, or 1.001 × 0.998 ≈
  // 0.999 when falling. Both are about 0.1 % beyond it.
  await movePrice(priceFactor > 1 ? 1.002 : 0.998);
  const ended = await fetchOneClickOrder(order.hm_order_id);
  expect(ended.status).not.toBe('open');
  // The price moves slightly beyond the trigger: 0.1 % of it is 1 % of the investment.
  expect(Math.abs(profitOf(ended) - Number(value) * 100)).toBeLessThan(1.5);
});

test('a position is liquidated at the displayed price, and not before', async () => {
  const order = await openPosition();
  const [liquidation, entry] = [Number(order.maint_price), Number(order.active_position_avg_price)];
  const problemAt = (price: number) =>
    exitProblemOf(
      { mode: 'sl', by: 'price', value: String(price) },
      oneClickPositionToExit(order, symbol, fee.taker),
    );
  // The position is long, so it is liquidated below its entry. A stop loss one dollar above that
  // price can still work, one dollar below it would come too late.
  expect([problemAt(liquidation + 1), problemAt(liquidation - 1)?.code]).toEqual([undefined, 'LIQUIDATED']);
  // Ends 0.5 % above the liquidation price. The next step leads to 1.005 × 0.99 ≈ 0.995 of it,
  // just below.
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
  const { hm_order_id } = await openPosition();
  const market = Number((await fetchOneClickOrder(hm_order_id)).active_position_avg_price);
  // A buy order 2 % below the market can't be filled yet, so there is something to cancel.
  const order = await openPosition({ mode: 'Limit', price: (market * 0.98).toFixed(1) });
  // Cancelling uses the request that also closes positions.
  const send = vi.spyOn(OneClickAPI, 'close');
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/cancel`;
  // Affects a single request for this order. Later ones get through, so the app can find out what
  // has become of the order.
  await simulate('faults', { path, kind, times: 1 });
  // Not awaited, as the price has to change while the cancellation is still in progress.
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
  const market = Number((await openPosition()).active_position_avg_price);
  // Stops the clock, as the other half would be filled a few seconds later.
  stopClock();
  // A limit order this large is filled in two parts.
  const large = { investInfo: { invest: '3000' }, available: '5000' };
  // The larger balance is needed as well: the default of 1000 doesn't cover an investment of 3000.
  const { hm_order_id } = await openPosition({ ...large, mode: 'Limit', price: (market * 0.98).toFixed(1) });
  await movePrice(0.97);
  const half = await fetchOneClickOrder(hm_order_id);
  expect(half.limit_order_status).toBe('PartialFilled');
  const path = `/tradingBotApiHost/futures_lite/${hm_order_id}/cancel`;
  await simulate('faults', { path, kind: 'lostResponse', times: 1 });
  expect(await cancelOneClick(half, silent)).toMatchObject({ status: 'accepted' });
  // Cancelling ends the order but not what it has already bought: the position stays open with the
  // filled half, whereas an unfilled order becomes "canceled".
  expect(await fetchOneClickOrder(hm_order_id)).toMatchObject({ status: 'open', qty_long: half.qty_long });
});

test('a market order waits at its slippage limit, and continues when the limit is raised', async () => {
  const { result } = renderHook(() => useActiveOrderList('running'));
  const { hm_order_id } = await openPosition({ slippage: '0.00000001' });
  // Searches again at each call, because rendering replaces `result.current`.
  const listed = () => result.current?.find((order) => order.hm_order_id === hm_order_id);
  // The position is listed as running although nothing has been bought yet. `sub_state` tells the
  // two situations apart.
  await waitFor(() => expect(listed()).toMatchObject({ sub_state: 'open', position_qty: '0' }));
  // `status` names the market order whose limit changes, here the one that opens the position.
  const raised = { hm_order_id, slippage: '0.01', status: 'open' } as const;
  expect(await changeSlippage(raised, silent)).toMatchObject({ status: 'accepted' });
  await waitFor(() => expect(listed()).toMatchObject({ sub_state: 'running' }));
  expect(Number(listed()?.position_qty)).toBeGreaterThan(0);
});

test('does not send a position that the exchange would reject', async () => {
  const create = vi.spyOn(OneClickAPI, 'createOrder');
  // Returns "accepted" if nothing was refused, so that a missing check shows up as a wrong code.
  const codeOf = async (more: Partial<NewPosition>) => {
    const outcome = await openOneClick({ ...newPosition, ...more }, silent);
    return outcome.status === 'rejected' ? (outcome.error as { code: string }).code : outcome.status;
  };
  // Without tiers, the form can't display the selected leverage.
  queries.drop(leverageTiersOf(symbol.symbol).key);
  expect(await codeOf({})).toBe('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
  // The cases below need the tiers. Without them, they would be refused for the missing leverage
  // before reaching their own rule.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  expect(await codeOf({ leverage: 1000 })).not.toBe('accepted');
  expect(await codeOf({ available: '50' })).toBe('SF_BALANCE_NOT_ENOUGH');
  expect(await codeOf({ investInfo: { invest: '0.01' } })).toBe('SF_INVEST_GREATER_THAN');
  expect(await codeOf({ mode: 'Limit' })).toBe('TRADE_NO_LIMIT_PRICE');
  expect(await codeOf({ mode: 'Trigger' })).toBe('TriggerPriceRequired');
  // Shows that the refusals above came from the app itself, before a request was made.
  expect(create).not.toHaveBeenCalled();
  vi.restoreAllMocks();
});
