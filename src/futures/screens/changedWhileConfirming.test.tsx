/*
 * Checks that an action is sent only if its terms still hold after the market or the position has
 * changed during a confirmation. The tests run against a sandbox server: they place an order,
 * change something while the question is open, and compare both the reported outcome and what the
 * server then holds. `sheet.whileOpen` is the shared hook for the change: the mocked question runs
 * it, waits for it and then answers yes. The trigger test needs no question and moves the price
 * before it submits the edit.
 */
import { act, renderHook } from '@testing-library/react';
import { defer, firstValueFrom, NEVER, type Observable, of, type Subscription } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { useToasts } from '@/component/toast/toasts';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { fetchPosition, refetchAccount } from '@/futures/account/livePosition';
import * as oneClickRequests from '@/futures/oneClick/OneClickAPI';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { editTriggerOrder } from '@/futures/orders/editTriggerOrder';
import { createTriggerOrder } from '@/futures/orders/triggerChanges';
import { triggerRequestOf } from '@/futures/orders/triggerForm';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import * as depth from '@/market/depth/requestOrderBook';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import * as slippage from '@/order/submit/checkSlippage';
import { hasNoUnknownValues } from '@/order/terms';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useReversePositionAction } from './reverse/useReversePositionAction';

// The price moves while the user confirms changes of open positions and orders. In the outcomes, `done: 0` means that no request
// has succeeded.

/** Each question runs `whileOpen` before it is confirmed. */
const sheet = vi.hoisted(() => ({ whileOpen: async () => {} }));
/**
 * `defer` reads `whileOpen` on subscription, so a test can set it after this observable was
 * created. The answer comes only once the change is complete.
 */
const confirmLater = (): Observable<boolean> => defer(() => sheet.whileOpen().then(() => true));
// Vitest moves this call above the imports, which is why `sheet` is created with `vi.hoisted`. The
// other exports of the module stay real.
vi.mock('@/component/alert/showQuestion', async (load) => ({
  ...(await load<object>()),
  // The arrow function delays the access to `confirmLater`, which isn't initialised yet when the
  // mocked module loads.
  showQuestion: () => confirmLater(),
}));

const symbol = pairForTests('BTC.PERP/USDT', { amount: 4 });
let sandbox: Sandbox;
let accountSubscription: Subscription;
let price = 0;
// The order matters: the dependencies need the origin of the running sandbox, and the price must
// come from that sandbox before a test moves it.
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
  accountSubscription = customAssets.values$.subscribe();
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(symbol);
  SetAppPreferences('enableFuturesCloseSlippageConfirm', false);
  price = await firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));
});
// Unsubscribes before the server closes. The result of `close` is returned so that Vitest can wait
// for it.
afterEach(() => {
  accountSubscription.unsubscribe();
  return sandbox.close();
});

/**
 * Returns a function for `whileOpen`; the price doesn't move until a question runs it.
 */
const moveBy = (factor: number) => async () => {
  await sandbox.movePrice('BTC', factor);
};
/**
 * Relative to the price at the start of the test, even after a move. With a price of 60000,
 * `at(0.98)` is "58800".
 */
const at = (factor: number) => (price * factor).toFixed(0);
/**
 * `order` is spread last, so a test can override the defaults, such as the side.
 */
const placeOrder = (order: Data) =>
  firstValueFrom(postCustomOrder({ symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH', ...order }));

// "silent": the order book never responds, so the latest price is used instead.
test.each([
  [1.05, 'live', true],
  [0.95, 'live', false],
  [1.05, 'silent', true],
])(
  'changing the price of an order while the market moves by %d with a %s book: sent is %s',
  async (factor, book, isSent) => {
    if (book === 'silent') vi.spyOn(depth, 'requestOrderBook').mockReturnValue(NEVER);
    // At 90% of the price, this purchase stays open in each case, as the market falls to 95% at
    // the lowest.
    await placeOrder({ type: 'LIMIT', price: at(0.9), amount: '0.01' });
    const open = async () => (await firstValueFrom(getActiveOrders())).rows;
    const [order] = await open();
    if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
    sheet.whileOpen = moveBy(factor);
    // After a fall by 5%, this limit is above the market, so the order would be filled at once.
    const edited = { price: at(0.98), amount: '0.01' };
    // `askUserToVerify` is needed for large orders only.
    const outcome = await editOrder(order, edited, symbol, {
      confirm: confirmLater,
      // Never answers, so the test would time out if the edit waited for a verification.
      askUserToVerify: () => NEVER,
    });
    // The rejection must come before any request succeeds, so the old order is still there with
    // its old price.
    expect(outcome).toMatchObject(isSent ? { status: 'accepted' } : { error: new OutdatedError(), done: 0 });
    expect(await open()).toMatchObject([{ price: isSent ? edited.price : order.price }]);
    // Removes the spy on the order book, so that the next case with a live book gets real data.
    vi.restoreAllMocks();
  },
);

test.each([
  [1.05, true],
  // The price is below the new trigger price, so that the order would wait for its return.
  [0.95, false],
])(
  'changing a trigger price below the market, which moves by %d meanwhile: sent is %s',
  async (factor, isSent) => {
    // The first trigger price, 90%, is below the market before and after both moves, so the order
    // is still pending when it is edited.
    const form = {
      priceType: 'LASTPRICE',
      orderType: 'MARKET_QTY',
      price: '',
      triggerPrice: at(0.9),
      amount: '0.01',
    } as const;
    const terms = {
      order: { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' },
      symbolInfo: symbol,
      currentPrice: price,
      // The order has no take-profit or stop-loss.
      exitOrders: [],
    } as const;
    await firstValueFrom(createTriggerOrder(triggerRequestOf(form, terms), 'first'));
    const open = () => firstValueFrom(queryPendingTriggers(symbol.symbol));
    const [order] = await open();
    if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
    // `terms` keeps the old price, like a form that was opened before.
    await sandbox.movePrice('BTC', factor);
    // At 98%, the new trigger is below the starting price. It remains so after a rise to 105%, but
    // is above the market after a fall to 95%, which changes the direction in which the price must
    // move to reach it.
    const triggerPrice = at(0.98);
    const outcome = await editTriggerOrder({ ...form, triggerPrice }, { ...terms, order });
    expect(outcome).toMatchObject(isSent ? { status: 'accepted' } : { error: new OutdatedError(), done: 0 });
    // Exactly one order may be pending: the edit must neither add a second one nor lose the first.
    expect(await open()).toMatchObject([{ trigger_price: isSent ? triggerPrice : form.triggerPrice }]);
  },
);

// A purchase becomes worse if the price rises.
test.each([
  [1.05, false],
  [0.95, true],
])('adding to a one-click position while the price moves by %d: sent is %s', async (factor, isSent) => {
  // This position exists only in the mocked responses below.
  const leg = { base: symbol.base, quote: symbol.quote, side: 'BUY', leverage: '10' };
  const order = transferOrderAPIToUI({ hm_order_id: '1', status: 'open', quote_invest: '100', ...leg });
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  vi.spyOn(oneClickRequests, 'precheckAddPosition').mockReturnValue(of({}));
  // Kept in a variable because the mocked position can't be read back from the sandbox. The calls
  // show whether something was sent.
  const add = vi.spyOn(oneClickRequests, 'addPosition').mockReturnValue(of({}));
  // A question to confirm, during which the price moves.
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(
    of({ about: 'slippage', ask: confirmLater }),
  );
  sheet.whileOpen = moveBy(factor);
  // `latestPrice` is the price before the question. A rise to 105% makes this purchase worse than
  // agreed; a fall to 95% doesn't.
  const outcome = await addToOneClickPosition(order, '50', () => {}, { latestPrice: price });
  expect(outcome).toMatchObject(isSent ? { status: 'accepted' } : { error: new OutdatedError(), done: 0 });
  expect(add).toHaveBeenCalledTimes(isSent ? 1 : 0);
  vi.restoreAllMocks();
});

// Reversing a long position sells, which becomes worse if the price falls. If it uses most of the balance, the margin for the
// opposite position is only available once it is closed.
test.each([
  ['with a large balance left', 0.01, 1.05, true],
  ['with a large balance left', 0.01, 0.95, false],
  ['that uses most of the balance', 0.9, 1.05, true],
  ['that uses most of the balance', 0.9, 0.95, false],
  // The price is still acceptable, but the loss leaves too little margin for a new position of the same size.
  ['that uses the whole balance', 0.98, 0.991, false],
])(
  'reversing a position %s (share %d) while the price moves by %d: sent is %s',
  async (_, share, factor, isSent) => {
    // Loads the balance first, as `read` below only returns what is already there.
    await refetchAccount();
    const available = Number(customAssets.read()?.balanceMap.USDT?.available);
    const leverage = 10;
    // Must precede the order, whose size assumes this leverage.
    await sandbox.simulate('futures/leverage', { symbol: symbol.symbol, leverage });
    // The share is the part of the balance used as margin. With 10000 available, a share of 0.9
    // and a price of 60000, the amount is 90000 / 60000 = 1.5. In the last case, 0.98 of the
    // balance carries 9.8 times its value: a fall by 0.9% costs about 0.088 of the balance and
    // leaves 0.912, but the same size needs about 0.971 as margin, even before fees.
    await placeOrder({ type: 'MARKET_QTY', amount: ((available * share * leverage) / price).toFixed(4) });
    const [row] = await fetchFuturesListForTests('/account', 'positions');
    const position = await fetchPosition(String(row?.position_id));
    if (!position) throw new Error('There is no position');
    // Set only now, so that the position is opened and read at the old price.
    sheet.whileOpen = moveBy(factor);
    const toasts = renderHook(useToasts);
    const { result } = renderHook(() => useReversePositionAction(position));
    // `act` waits for the whole action, including the question and the price move, before the
    // toast is read.
    await act(() => result.current.reversePositionAction());
    expect(toasts.result.current.at(-1)?.text).toMatch(isSent ? 'Position reversed' : /^Something changed/);
    const [reversed] = await fetchFuturesListForTests('/account', 'positions');
    // Still "LONG" after a rejection: the position must not be closed if its opposite can't be
    // opened.
    expect(reversed).toMatchObject({ position_side: isSent ? 'SHORT' : 'LONG' });
  },
);

test('asks again if the position has shrunk before its reversal is confirmed', async () => {
  await placeOrder({ type: 'MARKET_QTY', amount: '0.02' });
  const [row] = await fetchFuturesListForTests('/account', 'positions');
  const position = await fetchPosition(String(row?.position_id));
  if (!position) throw new Error('There is no position');
  let questions = 0;
  // Sells half of the position during the first question only. The second question then finds the
  // position unchanged, so the reversal can go ahead.
  sheet.whileOpen = async () => {
    questions += 1;
    if (questions === 1) await placeOrder({ type: 'MARKET_QTY', side: 'SELL', amount: '0.01' });
  };
  const { result } = renderHook(() => useReversePositionAction(position));
  await act(() => result.current.reversePositionAction());
  const [reversed] = await fetchFuturesListForTests('/account', 'positions');
  // The new position has the size that was left, 0.01, not the 0.02 that the first question was
  // about. `Math.abs` makes the check independent of the sign of a short quantity.
  expect([questions, reversed?.position_side, Math.abs(Number(reversed?.qty))]).toEqual([2, 'SHORT', 0.01]);
});

test('does not close a position to reverse it while its pair is under maintenance', async () => {
  await placeOrder({ type: 'MARKET_QTY', amount: '0.02' });
  const [row] = await fetchFuturesListForTests('/account', 'positions');
  const position = await fetchPosition(String(row?.position_id));
  if (!position) throw new Error('There is no position');
  // `true` stands for a pair under maintenance whose explanation was shown, at which the action
  // must stop.
  const explain = vi.spyOn(SymbolMaintainUtils, 'showMaintainSheetIfNeed').mockReturnValue(true);
  const { result } = renderHook(() => useReversePositionAction(position));
  await act(() => result.current.reversePositionAction());
  expect(explain).toHaveBeenCalledOnce();
  // A reversal closes the position before it opens the opposite one, so an unchanged quantity
  // shows that it stopped before the first step.
  expect(await fetchFuturesListForTests('/account', 'positions')).toMatchObject([{ qty: row?.qty }]);
  explain.mockRestore();
});
