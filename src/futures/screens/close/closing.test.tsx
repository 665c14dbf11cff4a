import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentProps } from 'react';
import { EMPTY, firstValueFrom, NEVER, of, type Subscription } from 'rxjs';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import * as searches from '@/change/recovery/search';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import * as alerts from '@/component/alert/AlertOb';
import * as notices from '@/component/alert/showPersistentNotice';
import * as banners from '@/component/banner/showSuccessBanner';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import * as toasts from '@/component/toast/toast';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { fetchPosition, refetchAccount } from '@/futures/account/livePosition';
import { closeManualPosition } from '@/futures/close/closeManualPosition';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { cancelOrder } from '@/futures/orders/cancelOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { editTriggerOrder } from '@/futures/orders/editTriggerOrder';
import { exitsFollowUpOfEdit } from '@/futures/orders/replaceOrder';
import { exitsFollowUpOfTriggerEdit } from '@/futures/orders/replaceTriggerOrder';
import * as triggerChanges from '@/futures/orders/triggerChanges';
import { triggerRequestOf } from '@/futures/orders/triggerForm';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import * as feeRates from '@/futures/pair/feeRates';
import { queryCashflows } from '@/futures/records/cashflows';
import { queryFutures } from '@/futures/requests';
import { TrialFundAPI } from '@/futures/trialFund/TrialFundAPI';
import { useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import type { Data } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { notifyUserChange } from '@/network/user/userChange';
import * as slippage from '@/order/submit/checkSlippage';
import * as heldOrders from '@/order/submit/confirmDelayedOrder';
import { type CustomOrderSide, hasNoUnknownValues } from '@/order/terms';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { closeAll } from './closeAll';
import { closeAllManual } from './closeAllManual';
import { ClosePartForm } from './ClosePartForm';
import { quantityOfShare, useCloseSize } from './CloseSizeFields';
import { CloseSplitForm } from './CloseSplitForm';
import { openCloseSheet } from './openCloseSheet';

// The original functions, as some tests replace those of the module.
const { createTriggerOrder, sendTriggerOrder: sendTrigger } = triggerChanges;

let sandbox: Sandbox;
/** Keeps the account loaded, as on open pages. */
let accountSubscription: Subscription;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
  accountSubscription = customAssets.values$.subscribe();
});
afterEach(() => {
  accountSubscription.unsubscribe();
  return sandbox.close();
});

const symbol = pairForTests('BTC.PERP/USDT');
const placeOrder = (order: Data) =>
  firstValueFrom(postCustomOrder({ symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH', ...order }));
/** Opens a long position of 0.03 BTC. */
const openPosition = async () => {
  await placeOrder({ type: 'MARKET_QTY', amount: '0.03' });
  const positions = await fetchFuturesListForTests('/account', 'positions');
  const position = await fetchPosition(String(positions[0]?.position_id));
  if (!position) throw new Error('There is no position');
  return position;
};

test.each([
  // A full share isn't rounded, others are rounded down to three decimals.
  ['0.0157', 1, '0.0157'],
  ['-0.0157', 1, '0.0157'],
  ['0.0157', 0.5, '0.007'],
])('of a position of %s, a share of %s closes a quantity of %s', (held, share, quantity) => {
  expect(quantityOfShare(held, share, 3)).toBe(quantity);
});

test('does not close what another device adds right before the press', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const { result, rerender } = renderHook(({ openQuantity }) => useCloseSize(openQuantity, symbol), {
    initialProps: { openQuantity: '0.05' },
  });
  // A displayed value counts as read after one second.
  vi.advanceTimersByTime(3000);
  rerender({ openQuantity: '0.5' });
  expect(result.current.getClosedPart()).toEqual({ quantity: '0.05', share: 1 });
  vi.advanceTimersByTime(1000);
  expect(result.current.getClosedPart()).toEqual({ quantity: '0.5', share: 1 });
});

test('does not place closing orders for a size that has changed right before the press', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const showErrorToast = vi.spyOn(toasts, 'showErrorToast');
  const position = await openPosition();
  // `methodTabs` would be the selector of the closing method.
  const formOf = (displayed: typeof position) => (
    <CloseSplitForm position={displayed} methodTabs={null} onDone={() => {}} />
  );
  const { rerender } = render(formOf(position));
  for (const [name, text] of [
    ['Lowest price', '80000'],
    ['Highest price', '90000'],
    ['Number of orders', '2'],
  ] as const)
    await userEvent.type(screen.getByRole('textbox', { name }), text);
  vi.advanceTimersByTime(3000);
  await placeOrder({ type: 'MARKET_QTY', amount: '0.01' });
  rerender(formOf({ ...position, positionQuantity: '0.04' }));
  await userEvent.click(screen.getByRole('button', { name: 'Place orders for 0.04 BTC' }));
  await vi.waitFor(() => expect(showErrorToast).toHaveBeenCalledWith(new OutdatedError()));
  expect((await firstValueFrom(getActiveOrders())).rows).toEqual([]);
});

test('estimates the profit at the market price if the limit can be filled immediately', async () => {
  vi.spyOn(feeRates, 'useKnownFeeRate').mockReturnValue(feeRates.DEFAULT_FEE_RATE);
  const zero = new SafeDecimal(0);
  const resultOf = vi.fn<ComponentProps<typeof ClosePartForm>['resultOf']>(() => ({
    result: zero,
    booked: zero,
  }));
  const onSend = vi.fn();
  const settings = {
    symbol,
    openQuantity: '0.03',
    lockKey: 'test',
    limitSide: 'SELL',
    onDone: () => {},
  } as const;
  render(<ClosePartForm {...settings} resultOf={resultOf} onSend={onSend} />);
  const field = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Price' });
  // Suggested once the price is known.
  await waitFor(() => expect(Number(field.value)).toBeGreaterThan(0));
  const marketPrice = Number(field.value);
  const estimateAt = async (limit: number) => {
    await userEvent.clear(field);
    await userEvent.type(field, String(limit));
    await waitFor(() => expect(resultOf).toHaveBeenCalled());
    return Number(resultOf.mock.lastCall?.[0].price) / marketPrice;
  };
  expect(await estimateAt(Math.round(marketPrice / 2))).toBeCloseTo(1, 1);
  expect(await estimateAt(Math.round(marketPrice * 2))).toBeCloseTo(2, 1);
});

test('after the last part is closed, states the result of the whole position', async () => {
  const onSend = vi.fn<ComponentProps<typeof ClosePartForm>['onSend']>(async () => ({
    status: 'stopped',
    done: 0,
  }));
  // The last part has lost 8 USDT, those before have earned 74.
  const resultOf = () => ({ result: new SafeDecimal(-8), booked: new SafeDecimal(74) });
  render(
    <ClosePartForm
      {...{ symbol, openQuantity: '0.03', lockKey: 'test', resultOf, onSend }}
      onDone={() => {}}
    />,
  );
  await userEvent.click(screen.getByRole('button', { name: /^Close 0.03/ }));
  expect(onSend.mock.calls[0]?.[0].closeProfitText(new SafeDecimal(66))).toContain('+66.00 USDT');
});

test.each([
  ['a part', '0.01', undefined, 'Part of the position is closed'],
  ['a part at a limit below the market', '0.01', 0.999, 'Part of the position is closed'],
  ['everything at a limit below the market', '0.03', 0.999, 'Position closed'],
  ['everything at a limit above the market', '0.03', 1.01, 'The closing order is placed'],
])('says whether %s is closed', async (_, quantity, limit, title) => {
  const showBanner = vi.spyOn(banners, 'showSuccessBanner').mockReset();
  const position = await openPosition();
  const price = limit ? (Number(position.avgPrice) * limit).toFixed(1) : undefined;
  await closeManualPosition({ position, quantity, price }, { symbol });
  await vi.waitFor(() => expect(JSON.stringify(showBanner.mock.calls)).toContain(title));
});

test('keeps the chosen part of the position while the user compares ways to close it', async () => {
  const position = await openPosition();
  render(<SheetHost />);
  onTestFinished(() => act(discardSheets));
  act(() => openCloseSheet(position));
  const quantity = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Amount to close' });
  await userEvent.clear(await quantity());
  await userEvent.type(await quantity(), '0.01');
  for (const name of ['Split', 'Market']) {
    await userEvent.click(screen.getByRole('tab', { name }));
    expect((await quantity()).value).toBe('0.01');
  }
});

test('splits the whole position into orders that leave nothing open', async () => {
  const position = await openPosition();
  render(<CloseSplitForm position={position} methodTabs={null} onDone={() => {}} />);
  for (const [name, text] of [
    ['Lowest price', '80000'],
    ['Highest price', '90000'],
    // 0.03 BTC can't be divided by 7 without a remainder.
    ['Number of orders', '7'],
  ] as const)
    await userEvent.type(screen.getByRole('textbox', { name }), text);
  await userEvent.click(screen.getByRole('button', { name: 'Place orders for 0.03 BTC' }));
  const placed = async () => (await firstValueFrom(getActiveOrders())).rows.map(({ qty }) => qty);
  await vi.waitFor(async () => expect(await placed()).toHaveLength(7));
  expect(SafeDecimal.sum(0, ...(await placed())).toFixed()).toBe('0.03');
});

test('closes a part, then the rest, and never reverses the position', async () => {
  const readFreeBalance = async () => {
    const balances = await fetchFuturesListForTests('/account', 'balances');
    return Number(balances.find(({ coin }) => coin === 'USDT')?.free);
  };
  const before = await readFreeBalance();
  const position = await openPosition();
  expect(await closeManualPosition({ position, quantity: '0.01' }, { symbol })).toMatchObject({
    status: 'accepted',
  });
  expect(await fetchPosition(position.position_id)).toMatchObject({ positionQuantity: '0.02' });

  // The sheet still shows the initial size.
  const tooMuch = await closeManualPosition({ position, quantity: '0.03' }, { symbol });
  expect(tooMuch).toMatchObject({ error: { message: expect.stringContaining('Size 0.02 BTC') } });

  // The market falls after the sheet was read: the message shows the realized profit.
  await sandbox.movePrice('BTC', 0.9);
  const closeProfitText = vi.fn();
  // Called with the total profit of the position, once it is closed.
  await closeManualPosition({ position, quantity: '0.02' }, { symbol, closeProfitText: closeProfitText });
  await vi.waitFor(() => expect(closeProfitText).toHaveBeenCalledOnce());
  const [total] = closeProfitText.mock.calls[0] ?? [];
  // 0.02 BTC have lost a tenth of their value.
  expect(Number(total)).toBeLessThan(-50);
  expect(Number(total)).toBeCloseTo((await readFreeBalance()) - before, 4);
  expect(await closeManualPosition({ position, quantity: '0.02' }, { symbol })).toMatchObject({
    status: 'rejected',
    error: new OutdatedError(),
  });
  expect(await firstValueFrom(queryFutures('/account'))).toMatchObject({ positions: [] });
});

test('states no result if trial funds have paid a part of it, also if that has used them up', async () => {
  // It pays a tenth of costs and losses, up to 10 USDT.
  const [coupon] = await firstValueFrom(TrialFundAPI.getCouponList());
  await firstValueFrom(TrialFundAPI.redeemCoupon({ coupon_id: coupon?.coupon_id }));
  const position = await openPosition();
  await sandbox.movePrice('BTC', 0.9);
  const closeProfitText = vi.fn();
  await closeManualPosition({ position, quantity: '0.03' }, { symbol, closeProfitText });
  await vi.waitFor(() => expect(closeProfitText).toHaveBeenCalledWith(undefined));
});

test('does not close a part of a position that another device has reversed', async () => {
  const displayed = { ...(await openPosition()), positionQuantity: '-0.03' };
  expect(await closeManualPosition({ position: displayed, quantity: '0.01' }, { symbol })).toMatchObject({
    status: 'rejected',
    error: expect.any(OutdatedError),
  });
});

test('reports a closed position only to the user who has closed it', async () => {
  const position = await openPosition();
  const [closeProfitText, showBanner] = [vi.fn(), vi.spyOn(banners, 'showSuccessBanner')];
  await closeManualPosition({ position, quantity: '0.03' }, { symbol, closeProfitText });
  notifyUserChange();
  // The message would follow after the account and the profit have loaded.
  await refetchAccount();
  await firstValueFrom(queryCashflows([position.position_id], true));
  await refetchAccount();
  expect([closeProfitText, showBanner].flatMap(({ mock }) => mock.calls)).toEqual([]);
});

test('closes a third once if the response is lost and the user presses again', async () => {
  const position = await openPosition();
  // Market orders that close a position use this path.
  await sandbox.simulate('faults', { path: '/futureApiHostV2/order/twap', kind: 'lostResponse', times: 1 });
  // Simulates a search that doesn't find the order in time.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  const closeThird = (quantity: string) =>
    closeManualPosition({ position, quantity, share: 1 / 3 }, { symbol });
  expect(await closeThird('0.01')).toMatchObject({ status: 'unknown' });
  // A third of the remaining position. The same share makes this a retry, despite the other quantity.
  expect(await closeThird('0.006')).toMatchObject({ status: 'accepted', isEarlier: true });
  expect(await fetchPosition(position.position_id)).toMatchObject({ positionQuantity: '0.02' });
});

test('closes all listed positions, including those in the demo currency, and no others', async () => {
  SymbolDataProvider.init();
  const demoPair = `BTC.PERP/${VIRTUAL_CURRENCY}`;
  await renderHook(() => useApplyVirtualCoin()).result.current.applyVirtualCoin();
  for (const pair of [demoPair, 'BTC.PERP/USDT', 'ETH.PERP/USDT'])
    await placeOrder({ symbol: pair, type: 'MARKET_QTY', amount: '0.01' });
  await refetchAccount();
  // Unlike `positions`, `positionIdMap` includes positions in the demo currency.
  const positions = Object.values(customAssets.read()?.positionIdMap ?? {}).flatMap(
    (position) => position ?? [],
  );
  const bitcoinPositions = positions.filter(({ symbol: pair }) => pair.startsWith('BTC'));
  expect(bitcoinPositions).toHaveLength(2);
  render(<OverlayHost />);
  let closing: Promise<unknown> | undefined;
  act(() => void (closing = closeAllManual(bitcoinPositions)));
  await screen.findByText(/BTC\/VUSD, BTC\/USDT/);
  await userEvent.click(await screen.findByRole('button', { name: 'Close all' }));
  await act(() => closing);
  expect(await fetchFuturesListForTests('/account', 'positions')).toMatchObject([
    { symbol: 'ETH.PERP/USDT' },
  ]);
});

test.each([
  ['an order of another device', [{ qty: '0.02' }]],
  ['an own order that was open', []],
])('after a position has grown by %s, closing all leaves %j', async (by, left) => {
  const order = { symbol: symbol.symbol, type: 'MARKET_QTY', amount: '0.01' } as const;
  await placeOrder(order);
  await refetchAccount();
  const isOwn = by.startsWith('an own');
  const limit = String(Math.round(Number(customAssets.read()?.positions[0]?.avgPrice) * 0.99));
  if (isOwn) await placeOrder({ type: 'LIMIT', price: limit, amount: '0.01' });
  render(<OverlayHost />);
  let closing: Promise<unknown> | undefined;
  act(() => void (closing = closeAllManual(customAssets.read()?.positions ?? [])));
  const confirmButton = await screen.findByRole('button', { name: 'Close all' });
  await (isOwn ? sandbox.movePrice('BTC', 0.97) : placeOrder(order));
  await userEvent.click(confirmButton);
  await act(() => closing);
  expect(await fetchFuturesListForTests('/account', 'positions')).toMatchObject(left);
});

// What happened to the position, the order that would close the rest of it, and the expected number of requests.
test.each([
  ['reversed', [{ side: 'BUY', quantity: '0.01' }], 0],
  ['closed', [], 0],
  ['reduced', [{ side: 'SELL', quantity: '0.005' }], 1],
] as const)(
  'after the only position was %s meanwhile, closing all sends a request only for what is left of it',
  async (_, current, requests) => {
    vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(true));
    vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(true));
    const close = vi.fn(async () => ({ successPositions: [], errorPositions: [], openPositions: [] }));
    await closeAll<{ side: CustomOrderSide; quantity: string }>({
      lockKey: 'all',
      positions: [{ side: 'SELL', quantity: '0.01' }],
      idOf: () => '1',
      pairOf: () => symbol.symbol,
      orderOf: (position) => ({ symbol: symbol.symbol, ...position }),
      totals: null,
      readOpen: async () => current,
      close,
    });
    expect(close).toHaveBeenCalledTimes(requests);
  },
);

// The positions that are still open after both orders were rejected.
test.each([
  [['ETH/USDT'], 'Not closed: ETH/USDT'],
  [[], 'These positions are closed already.'],
])('does not report a position as open that a stop order has closed first: %j', async (left, text) => {
  vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(true));
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(true));
  const showToast = vi.spyOn(toasts, 'toast');
  let open = ['BTC/USDT', 'ETH/USDT'];
  await closeAll<string>({
    lockKey: 'all',
    positions: open,
    idOf: (pair) => pair,
    pairOf: (pair) => pair,
    orderOf: () => ({ symbol: symbol.symbol, side: 'SELL', quantity: '0.01' }),
    totals: null,
    readOpen: async () => open,
    close: async (errorPositions) => {
      open = left;
      return { successPositions: [], errorPositions: [...errorPositions], openPositions: [] };
    },
  });
  expect(showToast.mock.calls.map(([message]) => message)).toEqual([text]);
});

test('changes an open order, and does not place it again once it is gone', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const orders = async () => (await firstValueFrom(getActiveOrders())).rows;
  const [order] = await orders();
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  const edited = { price: '51000', amount: '0.02' };
  // `askUserToVerify` is only called for large orders.
  const handlers = { confirm: () => of(true), askUserToVerify: () => NEVER };
  expect(await editOrder(order, edited, symbol, { ...handlers, confirm: () => of(false) })).toMatchObject({
    status: 'stopped',
    // Number of successful requests.
    done: 0,
  });
  // Exceeds the balance: this must be detected before the old order is cancelled.
  expect(await editOrder(order, { ...edited, amount: '5' }, symbol, handlers)).toMatchObject({
    status: 'rejected',
    done: 0,
    error: { code: 'TRADE_BASE_TOO_HIGH' },
  });
  expect(await orders()).toMatchObject([{ id: order.id }]);
  expect(await editOrder(order, edited, symbol, handlers)).toMatchObject({ status: 'accepted' });
  expect(await orders()).toMatchObject([{ price: edited.price, qty: edited.amount }]);
  expect(await editOrder(order, edited, symbol, handlers)).toMatchObject({
    status: 'rejected',
    error: { code: 'ORDER_GONE' },
  });
  expect(await orders()).toHaveLength(1);
});

test('keeps the order if losses elsewhere leave too little margin for its replacement', async () => {
  // The loss on ETH leaves too little margin for the same amount of BTC, but enough for a smaller one.
  await placeOrder({ symbol: 'ETH.PERP/USDT', type: 'MARKET_QTY', amount: '2' });
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.68' });
  await sandbox.simulate('price', { coin: 'ETH', factor: 0.9 });
  // The new price applies from the next second on.
  await sandbox.simulate('clock', { shift: 3000 });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  const handlers = { confirm: () => of(true), askUserToVerify: () => NEVER };
  expect(await editOrder(order, { price: '49990', amount: '0.68' }, symbol, handlers)).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  const smaller = { price: '49990', amount: '0.5' };
  expect(await editOrder(order, smaller, symbol, handlers)).toMatchObject({ status: 'accepted' });
});

test('replaces an order that was open while many others were filled', async () => {
  await placeOrder({ type: 'LIMIT', price: '30000', amount: '0.01' });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  // More than a page of the history, which starts with the orders that were placed last.
  for (let i = 0; i < 51; i += 1) await placeOrder({ type: 'MARKET_QTY', amount: '0.001' });
  const handlers = { confirm: () => of(true), askUserToVerify: () => NEVER };
  expect(await editOrder(order, { price: '31000', amount: '0.01' }, symbol, handlers)).toMatchObject({
    status: 'accepted',
  });
});

test('does not report a filled order as cancelled, even if the response is lost', async () => {
  const order = {
    id: String((await placeOrder({ type: 'MARKET_QTY', amount: '0.01' })).id),
    symbol: symbol.symbol,
    timestamp: sandbox.clock.now(),
  };
  // After this error, the app can't know whether the order was cancelled, as after a lost response.
  sandbox.faults.add({ path: '/futureApiHostV2/order/', kind: 'serverError', times: 1 });
  expect(await cancelOrder(order)).toMatchObject({ status: 'rejected', error: { code: 'ORDER_GONE' } });
});

test('moves the stop-loss of an order to its replacement if it fits the new price', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  await setManualExits({ symbol: order.symbol, positionSide: 'LONG', orderId: order.id }, [
    { mode: 'sl', by: 'price', value: '48000', watched: 'MARKPRICE' },
  ]);
  const handlers = { confirm: () => of(true), askUserToVerify: () => NEVER };
  // The new price is below the stop-loss, which would trigger immediately.
  expect(await editOrder(order, { price: '47000', amount: '0.01' }, symbol, handlers)).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  const outcome = await editOrder(order, { price: '51000', amount: '0.02' }, symbol, handlers);
  if (outcome.status !== 'accepted') throw new Error(outcome.status);
  const exitOrders = await firstValueFrom(queryPendingTriggers());
  expect(exitOrders).toMatchObject([
    { trigger_order_id: outcome.reply.id, trigger_price: '48000', trigger_price_type: 'MARKPRICE' },
  ]);
  // Closes all that the new order opens.
  expect(exitOrders[0]?.amount).toBeUndefined();
});

test('sets two take-profits of one order', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.02' });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  const takeProfit = { mode: 'tp', by: 'price', watched: 'MARKPRICE', quantity: '0.01' } as const;
  await setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', orderId: order?.id }, [
    { ...takeProfit, value: '90000' },
    { ...takeProfit, value: '95000' },
  ]);
  const prices = (await firstValueFrom(queryPendingTriggers())).map(({ trigger_price }) => trigger_price);
  expect(prices.toSorted()).toEqual(['90000', '95000']);
});

const stopLoss = { mode: 'sl', by: 'price', value: '40000', quantity: '0.01' } as const;

/** Each function creates an order with a stop-loss and returns another one that enlarges the order. */
const orderWithStop = {
  order: async () => {
    await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
    const [order] = (await firstValueFrom(getActiveOrders())).rows;
    if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
    await setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', orderId: order.id }, [stopLoss]);
    return () =>
      editOrder(order, { price: '50000', amount: '0.02' }, symbol, {
        confirm: () => of(true),
        askUserToVerify: () => NEVER,
      });
  },
  'trigger order': async () => {
    const sides = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const;
    const terms = { order: sides, symbolInfo: symbol, currentPrice: 100_000, exitOrders: [] };
    const form = {
      priceType: 'LASTPRICE',
      triggerPrice: '50000',
      orderType: 'MARKET_QTY',
      price: '',
      amount: '0.01',
    } as const;
    const { trigger_id: triggerId } = await firstValueFrom(
      createTriggerOrder(triggerRequestOf(form, terms), 'once'),
    );
    await setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', triggerId }, [stopLoss]);
    const all = await firstValueFrom(queryPendingTriggers());
    const order = all.find(({ trigger_id }) => trigger_id === triggerId);
    if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
    const exitOrders = all.filter(({ trigger_trigger_id }) => trigger_trigger_id === triggerId);
    return () => editTriggerOrder({ ...form, amount: '0.02' }, { ...terms, order, exitOrders });
  },
};
const stops = async () =>
  (await firstValueFrom(queryPendingTriggers())).filter(
    ({ trigger_price }) => trigger_price === stopLoss.value,
  );

test.each([
  // Paths for creating an order. The "?" excludes existing ones, whose paths continue with an id.
  ['order', 'apis/fapi/v2/order?'],
  ['trigger order', 'smart_trigger?'],
] as const)(
  'restores the stop-loss of a changed %s as soon as it is found after a lost response',
  async (kind, path) => {
    // The search compares the time of the request with those of the server's records.
    syncServerTime(sandbox.clock.now());
    forgetPendingChanges();
    const edit = await orderWithStop[kind]();
    await sandbox.simulate('faults', { path: `/futureApiHostV2/${path}`, kind: 'lostResponse', times: 1 });
    const showNotice = vi.spyOn(notices, 'showPersistentNotice').mockClear();
    // Simulates a search that doesn't find the order in time.
    vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
    const handlers = {
      'futures.guards': async () => exitsFollowUpOfEdit,
      'futures.triggerGuards': async () => exitsFollowUpOfTriggerEdit,
    };
    const following = trackRequests(handlers as unknown as FollowUpHandlers).subscribe();
    onTestFinished(() => {
      following.unsubscribe();
      syncServerTime(Date.now());
    });
    // The old order is cancelled.
    expect(await edit()).toMatchObject({ status: 'unknown', done: 1 });
    const saved = expect.objectContaining({ content: expect.stringContaining('stop-loss saved') });
    await vi.waitFor(() => expect(showNotice).toHaveBeenCalledWith(saved, expect.anything()), 12_000);
    expect(await stops()).toHaveLength(1);
  },
);

test.each([
  // Paths of single orders: an id that starts with 1 follows, while the paths of lists continue with a name.
  ['order', getActiveOrders, 'order/1'],
  ['trigger order', queryPendingTriggers, 'smart_trigger/1'],
] as const)(
  'asks before it places a changed %s if the cancellation got no response: another device may have replaced it',
  async (kind, list, path) => {
    const edit = await orderWithStop[kind]();
    const confirm = vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(of(false));
    await sandbox.simulate('faults', { path: `/futureApiHostV2/${path}`, kind: 'lostResponse', times: 1 });
    expect(await edit()).toMatchObject({ status: 'stopped', done: 1 });
    expect(confirm).toHaveBeenCalledOnce();
    expect(await firstValueFrom<unknown>(list())).toMatchObject(kind === 'order' ? { rows: [] } : []);
  },
);

test.each(['order', 'trigger order'] as const)(
  'shows no success message for a changed %s if its stop-loss is rejected',
  async (kind) => {
    const edit = await orderWithStop[kind]();
    const showToast = vi.spyOn(toasts, 'toast');
    render(<OverlayHost />);
    const create = vi.spyOn(triggerChanges, 'sendTriggerOrder');
    create.mockImplementation(async (request, tools, more) => {
      if (request.trigger_price === stopLoss.value) throw new Error('No more stops');
      return sendTrigger(request, tools, more);
    });
    await act(async () => expect(await edit()).toMatchObject({ status: 'accepted' }));
    expect((await screen.findByRole('dialog')).textContent).toContain('Your stop-loss was not set');
    expect(showToast).not.toHaveBeenCalled();
    // Closes the dialog.
    act(notifyUserChange);
  },
);

test('does not replace a take-profit that is gone: it may have closed its amount already', async () => {
  const { position_id: positionId } = await openPosition();
  const target = { symbol: symbol.symbol, positionSide: 'LONG', positionId } as const;
  const exit = { mode: 'tp', by: 'price', quantity: '0.01' } as const;
  await setManualExits(target, [{ ...exit, value: '90000' }]);
  const [replaced] = await firstValueFrom(queryPendingTriggers());
  if (!replaced) throw new Error('There is no take-profit');
  const change = async () =>
    replaceManualExits(target, [{ ...exit, value: '95000', id: replaced.trigger_id }], {
      displayedIds: (await firstValueFrom(queryPendingTriggers())).map(({ trigger_id }) => trigger_id),
      openQuantity: async () => new SafeDecimal('0.02'),
    });
  expect(await change()).toMatchObject({ status: 'accepted', reply: ['tp'] });
  expect(await firstValueFrom(queryPendingTriggers())).toMatchObject([{ trigger_price: '95000' }]);
  expect(await change()).toMatchObject({ status: 'rejected', error: { code: 'ORDER_GONE' } });
  expect(await firstValueFrom(queryPendingTriggers())).toHaveLength(1);
});

// Name, result of the verification, expected outcome, and whether the user accepts the current price.
test.each([
  ['is reported as not placed without a confirmation', EMPTY, { status: 'stopped', done: 1 }],
  // The exchange doesn't know this confirmation, which shows that the order was sent with it.
  ['is sent with its confirmation', of('made up'), { status: 'rejected', error: { code: 49999901 } }],
  [
    'is not sent if the user rejects the current price',
    of('made up'),
    { status: 'stopped', done: 1 },
    of(false),
  ],
])(
  'a large order in place of a small one %s',
  async (_name, confirmation, expectedOutcome, isWanted = of(true)) => {
    vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(isWanted);
    await sandbox.simulate('futures/leverage', { symbol: symbol.symbol, leverage: 20 });
    await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
    const [order] = (await firstValueFrom(getActiveOrders())).rows;
    if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
    const large = { price: '51000', amount: '1' };
    const onCancelled = vi.fn();
    const askUserToVerify = vi.fn(() => confirmation);
    const handlers = { confirm: () => of(true), askUserToVerify, onCancelled };
    expect(await editOrder(order, large, symbol, handlers)).toMatchObject(expectedOutcome);
    // The sheet of the old order must be closed by then, or it would cover the verification page.
    expect(onCancelled).toHaveBeenCalledBefore(askUserToVerify);
  },
);
