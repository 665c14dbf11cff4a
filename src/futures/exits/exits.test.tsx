/*
 * Runs the app's own functions for take-profits, stop-losses and trailing stops against a sandbox
 * server, and checks what the server then holds and what the user sees. A typical test opens a
 * position, sets or replaces exits, moves the price, and reads back the positions, the pending
 * exits or the rendered notice. Failures are injected with `sandbox.simulate`, which has to come
 * right before the request that should fail, as a fault counts down its `times`. The helpers share
 * the `sandbox` variable, which is replaced before each test, so the counts of exits and positions
 * start from nothing.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import * as searches from '@/change/recovery/search';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { useToasts } from '@/component/toast/toasts';
import { type FuturesPosition } from '@/futures/account/customAsset';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { editTriggerOrder } from '@/futures/orders/editTriggerOrder';
import {
  refreshTriggers,
  useExitsOfPosition,
  useOpenTriggers,
  useTPSLByOrderId,
} from '@/futures/orders/liveTriggers';
import { cancelTriggerOrder, createTriggerOrder } from '@/futures/orders/triggerChanges';
import {
  checkTriggerForm,
  toTriggerForm,
  type TriggerForm,
  triggerRequestOf,
} from '@/futures/orders/triggerForm';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { queryFutures } from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { type Data, requireList, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { notifyUserChange } from '@/network/user/userChange';
import * as heldOrders from '@/order/submit/confirmDelayedOrder';
import { hasNoUnknownValues } from '@/order/terms';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import type { Exit, ExitMode } from './exit';
import { toExit } from './exitOrders';
import { replaceManualExits } from './replaceManualExits';
import { priceAtReturn, returnAtPrice } from './returnAtPrice';
import { setManualExits } from './setManualExits';
import { toTrailingStopInput, type TrailingStopInput } from './trailingStopInput';
import { sendTrailingStop } from './useCreatePositionTrack';

// The sandbox has its own clock. Tests that search for a lost request set the app to its time, as the search compares times.
let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
// Undoes what outlives a test in the app's modules: a search for a lost request that is still
// running, and the clock, which some tests set to sandbox time. The result of `close` is returned
// so that vitest can wait for it before the next sandbox starts.
afterEach(() => {
  notifyUserChange();
  syncServerTime(Date.now());
  return sandbox.close();
});

/**
 * Has to be a pair of the coin that `movePrice` moves, or no exit would be reached.
 */
const symbol = 'BTC.PERP/USDT';
/** Pending exits of positions, orders and trigger orders. */
const exits = () =>
  fetchFuturesListForTests('/smart_trigger/active', 'triggers', {
    trigger_function: 'POSITION,ORDER,TRIGGER',
    state: 'SUBMITTED,WAITING',
  });
/** Multiplies the current price, so that several calls add up. */
const movePrice = async (factor: number) => {
  await sandbox.movePrice('BTC', factor);
};
const positions = async () => toCustomAsset(await firstValueFrom(queryFutures('/account'))).positions;
/** Places an order, by default a market order for 2000 USDT. */
const open = async (side: 'BUY' | 'SELL', more: Data = {}) => {
  // An `amount` in `more` replaces the default size and type together, so such a call must name
  // its own `type`. Without an `amount`, the rest of `more` is dropped.
  const size = more.amount ? more : { type: 'MARKET', spending: '2000' };
  return firstValueFrom(postCustomOrder({ symbol, side, position_side: 'BOTH', ...size }));
};
const openPosition = async (side: 'BUY' | 'SELL') => {
  await open(side);
  // Takes the first position of the account, which is unambiguous because the tests hold one
  // position at a time. The error below stops a test early instead of letting it continue with
  // `undefined`.
  const [position] = await positions();
  if (!position) throw new Error('There is no position');
  return position;
};
const latestPrice = async () => {
  const [index] = await fetchFuturesListForTests('/indexes', undefined, { symbols: symbol });
  // Without an index in the answer this is `NaN`, and the prices derived from it would read "NaN".
  return Number(index?.mark_price);
};
const quantity = { amount: '0.01' };
/** Suppresses the notices about outcomes. */
const ignoreOutcome = () => {};

/** Profit of a closed position after fees, without funding payments, and its average closing price. */
const paidFor = async ({ position_id }: FuturesPosition): Promise<[paid: number, price: unknown]> => {
  // The first entry of the history is the right one because each test that calls this closes a
  // single position.
  const [ended] = await fetchFuturesListForTests('/positions/history', 'positions');
  const query = { position_ids: position_id, is_active: false };
  const { cashflows } = toRecordOrEmpty(
    await firstValueFrom(queryFutures('/positions/cashflow_summary', query)),
  );
  // `cashflows` is keyed by position id, with a list of `items` under each id.
  const items = requireList(toRecordOrEmpty(cashflows)[position_id], 'items');
  const counted = items.filter(({ type }) => type !== 'funding');
  // Sums the first coin of each item. An item whose first coin has no amount turns the sum into
  // `NaN`, which fails the comparisons of the callers instead of passing unnoticed.
  const paid = counted.reduce((sum, { coins }) => sum + Number(toRecordList(coins)[0]?.amount), 0);
  return [paid, ended?.close_avg_price];
};

/**
 * Ties exits to a position. Other tests pass `orderId` or `triggerId` in the place of
 * `positionId`, which attaches the exits to an order that hasn't opened a position yet.
 */
const targetOf = ({ position_side: positionSide, position_id: positionId }: FuturesPosition) => ({
  symbol,
  positionSide,
  positionId,
});
/** Without leverage and fees, the return of a position is its price change. */
const entryOf = ({ position_side, avgPrice: price }: FuturesPosition) => ({
  isLong: position_side === 'LONG',
  price,
  leverage: 1,
  fee: 0,
});
/** Exit at a price change in percent, in favour of the position for a take-profit and against it for a stop-loss. */
const guard = (position: FuturesPosition, mode: ExitMode, percent: number): Exit => ({
  mode,
  by: 'price',
  value: priceAtReturn(entryOf(position), (percent / 100) * (mode === 'tp' ? 1 : -1)).toFixed(1),
});

// `factor` is where the price ends, as a multiple of the opening price. It lies 3% away, while the
// exit is set at 2%, so the price passes the exit with some margin. A take-profit of a long
// position opened at 60000 is thus set at 61200, and the price goes to 61800.
test.each<['BUY' | 'SELL', ExitMode, factor: number]>([
  ['BUY', 'tp', 1.03],
  ['BUY', 'sl', 0.97],
  ['SELL', 'tp', 0.97],
  ['SELL', 'sl', 1.03],
])('after %s, the %s triggers at its price, with the estimated profit', async (side, mode, factor) => {
  const position = await openPosition(side);
  const [outcome] = await setManualExits(targetOf(position), [guard(position, mode, 2)]);
  expect(outcome).toMatchObject({ status: 'accepted' });
  // Moves the price in the opposite direction first, which must not trigger the exit.
  await movePrice(2 - factor);
  // For a long take-profit, the price is now at 2 − 1.03 = 0.97 of the opening price. An exit with
  // the wrong trigger direction would have closed the position here. The next move multiplies by
  // 1.03 ÷ 0.97, which cancels this one and leaves exactly 1.03.
  expect(await positions()).toHaveLength(1);

  // Now `factor` times the opening price.
  await movePrice(factor / (2 - factor));
  expect(await positions()).toEqual([]);
  // Uses the average price at which the position really closed, not the trigger price, so that the
  // distance between the two doesn't count as an error of the estimate.
  const [paid, price] = await paidFor(position);
  // With a leverage of 1, the return is a fraction of the opening value, so this value turns it
  // into money. `Math.abs` makes the formula independent of the sign of the quantity.
  const value = Math.abs(Number(position.positionQuantity)) * Number(position.avgPrice);
  // Replaces the fee of 0 from `entryOf`, as `paid` is net of fees. For 2000 USDT and a move of
  // 3%, the real closing fee is 0.0005 × 2060 = 1.03, but the estimate takes 0.0005 × 2000 = 1.
  // The difference of 0.03 is within the tolerance of 0.05.
  const estimate = returnAtPrice({ ...entryOf(position), fee: '0.0005' }, String(price)).times(value);
  // The estimate calculates the closing fee from the opening price.
  expect(Math.abs(estimate.toNumber() - paid)).toBeLessThan(0.05);
});

// The fields of an exit decide the type of its order: neither limit nor quantity closes the
// position, a limit sends a limit order at that price, and a quantity sells just this amount at
// the market price.
test.each<[Partial<Exit>, sent: object]>([
  [{}, { type: 'close' }],
  [{ limit: '90000' }, { type: 'limit', price: '90000' }],
  [{ quantity: '0.001' }, { type: 'market_qty', amount: '0.001' }],
])('sends an exit with %o as %o', async (how, sent) => {
  const position = await openPosition('BUY');
  await setManualExits(targetOf(position), [{ ...guard(position, 'tp', 2), ...how }]);
  // `toMatchObject` compares the length of arrays too, so this also checks that one exit was sent,
  // not several.
  expect(await exits()).toMatchObject([sent]);
});

test('keeps the take-profit if the stop-loss is rejected, and shows a notice until the user closes it', async () => {
  const position = await openPosition('BUY');
  render(<OverlayHost />);
  // A trigger price of 0 makes the server reject the stop-loss without any injected fault, while
  // the take-profit in the same call is valid. `OverlayHost` has to be rendered before, as it
  // displays the notice.
  await act(() =>
    setManualExits(targetOf(position), [
      guard(position, 'tp', 2),
      { ...guard(position, 'sl', 2), value: '0' },
    ]),
  );
  const { textContent } = await screen.findByRole('dialog');
  expect(textContent).toContain('Your stop-loss was not set: invalid trigger price');
  // For a long position, `GREATER_EQUAL` identifies the take-profit: it triggers when the price
  // rises to it. A stop-loss would have `LESS_EQUAL`.
  expect(await exits()).toMatchObject([{ trigger_type: 'GREATER_EQUAL' }]);
});

test('reports a stop-loss that is only set for one of several parts', async () => {
  const position = await openPosition('BUY');
  render(<OverlayHost />);
  // Both exits have the same mode, so their outcomes have to be summarised in one text. As one
  // part is accepted, "was not set" would be wrong, and the notice has to say that a part is
  // missing.
  const part = { ...guard(position, 'sl', 2), quantity: '0.001' };
  await act(() => setManualExits(targetOf(position), [part, { ...part, value: '0' }]));
  const { textContent } = await screen.findByRole('dialog');
  expect(textContent).toContain('Only a part of your stop-loss was set: invalid trigger price');
  expect(await exits()).toHaveLength(1);
});

test('reports that only a part of the stop-loss is set if it is rejected for one of several orders', async () => {
  const orders = await Promise.all(
    [40000, 41000].map((price) => open('BUY', { type: 'LIMIT', price: String(price), amount: '0.01' })),
  );
  // One exit for two targets makes two requests, one for each order.
  const targets = orders.map(({ id: orderId }) => ({ symbol, positionSide: 'LONG' as const, orderId }));
  render(<OverlayHost />);
  // The path ends in `?` to match requests that create a trigger order. Reading the list uses
  // `/smart_trigger/active`, so it doesn't use up the fault. With `times: 1`, one of the two
  // creations fails, and the test doesn't depend on which.
  await sandbox.simulate('faults', { path: '/futureApiHostV2/smart_trigger?', kind: 'errorCode', times: 1 });
  await act(() => setManualExits(targets, [{ mode: 'sl', by: 'price', value: '30000' }]));
  expect((await screen.findByRole('dialog')).textContent).toContain('Only a part of your stop-loss was set');
  expect(await exits()).toHaveLength(1);
});

test('reports that the stop-loss and trailing stop were not changed if that fails', async () => {
  const position = await openPosition('BUY');
  /** Sets a trailing stop that closes after a reversal by `callbackValue` percent, and replaces `old`. */
  const follow = (callbackValue: string, old?: FutureTriggerOrder) =>
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, old);
  await setManualExits(targetOf(position), [guard(position, 'sl', 2)]);
  // Read before the trailing stop exists, so the first entry can only be the stop-loss.
  // Afterwards, the trailing stop is recognised by its `callback_value`.
  const [stop] = await firstValueFrom(queryPendingTriggers(symbol));
  await follow('20');
  const trailingStop = (await firstValueFrom(queryPendingTriggers(symbol))).find(
    ({ callback_value }) => callback_value,
  );
  render(<OverlayHost />);
  /** Rejects the next creation ("?"), or the next cancellation (an id). */
  const reject = (path: string) =>
    sandbox.simulate('faults', {
      path: `/futureApiHostV2/smart_trigger${path}`,
      kind: 'errorCode',
      times: 1,
    });
  const readAndClose = async (text: string) => {
    expect((await screen.findByRole('dialog')).textContent).toContain(text);
    await userEvent.click(screen.getByRole('button'));
    // Waits until the notice is gone. Otherwise the next `findByRole` could find this old dialog
    // and compare its text.
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  };

  await reject('?');
  // The `id` makes this a replacement of the existing stop-loss. That is why the notice has to say
  // "not changed" instead of "not set": the old one is still there when the creation of the new
  // one fails.
  const tighter = { ...guard(position, 'sl', 1), id: stop?.trigger_id };
  await act(() =>
    replaceManualExits(targetOf(position), [tighter], {
      displayedIds: [tighter.id ?? ''],
      // Size of the position: enough for the exit.
      openQuantity: async () => new SafeDecimal(1),
    }),
  );
  await readAndClose('Your stop-loss was not changed');

  await reject('?');
  await act(() => follow('10', trailingStop));
  await readAndClose('Your trailing stop was not changed');

  // Only cancelling the old stop fails now, which needs no notice: the position is protected. The first tap creates the new stop,
  // the second one only tries to cancel the old one again.
  for (const _tap of [1, 2]) {
    // The fault is injected again for each tap, as it lasts for one request. Both taps pass the
    // same old stop, whose cancellation fails each time, so both end as rejected.
    await reject(`/${trailingStop?.trigger_id}`);
    expect(await act(() => follow('10', trailingStop))).toMatchObject({ status: 'rejected' });
    expect(screen.queryByRole('dialog')).toBeNull();
  }
});

test('reports a stop-loss as unchanged if it was to close more than its order has opened', async () => {
  const price = await latestPrice();
  // Rests 2% below the price, so that the stop-loss can be attached to an order that is still
  // open. The later move to 0.97 fills it, and the stop-loss at 0.8 stays out of reach.
  const { id: orderId } = await open('BUY', {
    type: 'LIMIT',
    price: (price * 0.98).toFixed(1),
    amount: '0.01',
  });
  const stop: Exit = { mode: 'sl', by: 'price', value: (price * 0.8).toFixed(1), quantity: '0.01' };
  await setManualExits({ symbol, positionSide: 'LONG', orderId }, [stop]);
  await movePrice(0.97);
  // Adds to the position that the limit order has opened, so the position is now larger than the
  // 0.01 coins of this order.
  const position = await openPosition('BUY');
  const [old] = await firstValueFrom(queryPendingTriggers(symbol));
  render(<OverlayHost />);
  // One request for the part that the order has opened, and one for the rest.
  await sandbox.simulate('faults', { path: '/futureApiHostV2/smart_trigger?', kind: 'errorCode', times: 2 });
  const id = old?.trigger_id ?? '';
  // The new quantity of 0.015 exceeds the 0.01 of the order, so it is sent as two requests. Both
  // have to fail here: if one succeeded, the stop-loss would have changed in part.
  await act(() =>
    replaceManualExits(targetOf(position), [{ ...stop, id, quantity: '0.015' }], {
      displayedIds: [id],
      openQuantity: async () => new SafeDecimal(1),
    }),
  );
  const { textContent } = await screen.findByRole('dialog');
  expect(textContent).toContain('Your stop-loss was not changed');
  // Each failed request could be reported by itself, and the one for the rest has no old exit of
  // its own. The user must still not read that there is no stop-loss, as the old one remains.
  expect(textContent).not.toContain('was not set');
  expect(await exits()).toHaveLength(1);
});

test('shows a notice that a stop-loss may be missing after a server error', async () => {
  const position = await openPosition('BUY');
  render(<OverlayHost />);
  // Unlike `errorCode`, which is a clear rejection, `serverError` leaves open whether the server
  // has created the stop-loss. The app then has to search for it.
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'serverError',
    times: 1,
  });
  // The search for the stop-loss times out.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  await act(() => setManualExits(targetOf(position), [guard(position, 'sl', 2)]));
  const { textContent } = await screen.findByRole('dialog');
  // Says "may not be set", because neither the answer nor the search has settled it. A definite
  // statement could be wrong in either direction.
  expect(textContent).toContain('your stop-loss may not be set');
});

test('retrying a missing stop-loss adds no second one after another device has set it', async () => {
  syncServerTime(sandbox.clock.now());
  const position = await openPosition('BUY');
  render(<OverlayHost />);
  // Hits the first attempt of this device. It is used up by then, so the stop-loss of the other
  // device, which is set afterwards, is accepted.
  await sandbox.simulate('faults', { path: '/futureApiHostV2/smart_trigger?', kind: 'errorCode', times: 1 });
  const stop = guard(position, 'sl', 2);
  await act(() => setManualExits(targetOf(position), [stop]));
  // Checks the reason before the click, so that the button belongs to the expected notice.
  const retry = async (reason: string) => {
    await waitFor(() => expect(screen.getByRole('dialog').textContent).toContain(reason));
    await userEvent.click(screen.getByRole('button', { name: 'Try again' }));
  };

  // Another device sets a stop-loss, at another price.
  await setManualExits(targetOf(position), [guard(position, 'sl', 3)], ignoreOutcome);
  await retry('Your stop-loss was not set');
  await waitFor(() =>
    expect(screen.getByRole('dialog').textContent).toContain(
      'Your stop-loss was not changed: Something changed',
    ),
  );
  // The one stop-loss is that of the other device. The retry compares the server's exits with what
  // this device knew, and sends nothing when they differ.
  expect(await exits()).toHaveLength(1);
  // A further retry would meet the same change, so the second notice offers none.
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull();
});

test('exits move from a filled order to its position, and end with it, without re-rendering other rows', async () => {
  const price = await latestPrice();
  const { id } = await open('BUY', { type: 'LIMIT', price: (price * 0.98).toFixed(1), ...quantity });
  const { id: other } = await open('BUY', { type: 'LIMIT', price: (price * 0.5).toFixed(1), ...quantity });
  const ofOrder = renderHook(() => useTPSLByOrderId(id));
  // Counts the renders for an order that nothing happens to. It would grow if any change of the
  // trigger list gave this hook a new result.
  let renderCount = 0;
  renderHook(() => {
    renderCount += 1;
    return useTPSLByOrderId(other);
  });
  // The limits are chosen for two moves by 0.97. After the first, the price is at 0.97 of the
  // initial one: below the order at 0.98, but between the exits at 0.95 and 1.05. After the second
  // it is at 0.9409, which reaches the stop-loss.
  const [tp, sl] = [(price * 1.05).toFixed(1), (price * 0.95).toFixed(1)];
  await act(() =>
    setManualExits({ symbol, positionSide: 'LONG', orderId: id }, [
      { mode: 'tp', by: 'price', value: tp },
      { mode: 'sl', by: 'price', value: sl },
    ]),
  );
  // Brings the prices to one decimal, so that the format of the server doesn't matter. An exit
  // that isn't loaded yet reads "NaN", which doesn't match, and `waitFor` tries again.
  const pricesOf = (...triggers: { trigger_price?: string }[]) =>
    triggers.map(({ trigger_price }) => Number(trigger_price).toFixed(1));
  await waitFor(() => {
    const { tpOrder = {}, slOrder = {} } = ofOrder.result.current;
    expect(pricesOf(tpOrder, slOrder)).toEqual([tp, sl]);
  });

  // Fills the order, but not the other one, whose price is much lower.
  await act(() => movePrice(0.97));
  const [position] = await positions();
  const ofPosition = renderHook(() => useExitsOfPosition(position?.position_id ?? ''));
  await waitFor(() => {
    const { tpOrders, slOrders } = ofPosition.result.current;
    expect(pricesOf(...tpOrders, ...slOrders)).toEqual([tp, sl]);
  });
  // The exits are loaded (`isKnown`) and complete (`isCounted`), and none belongs to the order any more.
  expect(ofOrder.result.current).toEqual({ isKnown: true, isCounted: true, exits: [] });

  // The price is now 94% of the initial one, below the stop-loss.
  await act(() => movePrice(0.97));
  await waitFor(() => expect(ofPosition.result.current).toMatchObject({ tpOrders: [], slOrders: [] }));
  expect(await positions()).toEqual([]);
  // The first render, and one when the exits were loaded.
  expect(renderCount).toBe(2);
});

test('exits at the same price read as one, and are changed and cancelled together', async () => {
  const position = await openPosition('BUY');
  const target = targetOf(position);
  const stop = guard(position, 'sl', 2);
  // Both parts share the price of `stop`, 2% below the opening, and are displayed as one exit of
  // 0.001 + 0.0021 = 0.0031. The third exit is at 3% and stays separate.
  const parts = ['0.001', '0.0021'].map((part) => ({ ...stop, quantity: part }));
  await setManualExits(target, [...parts, { ...guard(position, 'sl', 3), quantity: '0.001' }]);
  const { result } = renderHook(() => useExitsOfPosition(position.position_id));
  const expectAmounts = (...amounts: string[]) =>
    waitFor(() => expect(result.current.slOrders.map(({ amount }) => amount).toSorted()).toEqual(amounts));
  await expectAmounts('0.001', '0.0031');

  // `equal_ids` is set on an exit that stands for several at the same price, which tells the
  // merged one from the single one.
  const merged = result.current.slOrders.find(({ equal_ids }) => equal_ids);
  const exit = merged && toExit(merged);
  if (!exit?.id) throw new Error('There is no stop-loss for both parts');
  // Lists everything that the user saw, including the parts behind the merged exit. An exit that
  // the server has but this list lacks would look like a change by another device.
  const displayedIds = [exit.id, ...(exit.equalIds ?? [])];
  await act(() =>
    replaceManualExits(target, [{ ...exit, value: guard(position, 'sl', 1).value }], {
      displayedIds: [...displayedIds, ...result.current.slOrders.map(({ trigger_id }) => trigger_id)],
      openQuantity: async () => new SafeDecimal(1),
    }),
  );
  await expectAmounts('0.001', '0.0031');
  // Counts the trigger orders on the server, where nothing is merged for display. Three existed
  // before, so the two parts were replaced by one order of 0.0031.
  expect(await exits()).toHaveLength(2);

  await act(() => setManualExits(target, [{ ...guard(position, 'sl', 3), quantity: '0.002' }]));
  // The new 0.002 joins the existing 0.001 at 3%, while 0.0031 has moved to 1%. The merged exit is
  // therefore a different one from before, and is looked up again.
  await expectAmounts('0.003', '0.0031');
  const both = result.current.slOrders.find(({ equal_ids }) => equal_ids);
  if (both) await act(() => cancelTriggerOrder(both, ignoreOutcome));
  await expectAmounts('0.0031');
  // One order is left on the server, so cancelling the merged exit has cancelled both of its
  // parts.
  expect(await exits()).toHaveLength(1);
});

test('lists the stop-losses of two orders apart, but those of a split order as one', async () => {
  // All four orders have the same terms, and so do their stop-losses. What tells them apart is the
  // client id of the order.
  const limit = { symbol, side: 'BUY', position_side: 'BOTH', type: 'LIMIT', price: '30000', ...quantity };
  const place = async (clientId: string) => {
    const { id: orderId } = await firstValueFrom(postCustomOrder(limit, clientId));
    const stop = { mode: 'sl', by: 'price', value: '20000' } as const;
    await act(() => setManualExits({ symbol, positionSide: 'LONG', orderId }, [stop], ignoreOutcome));
  };
  // The ids `split-0` and `split-1` share their stem and count as one order. Four stop-losses thus
  // give three rows: one, other, and both splits together.
  for (const id of ['one', 'other', 'split-0', 'split-1']) await place(id);
  const { result } = renderHook(() => useOpenTriggers('TP_SL'));
  await waitFor(() => expect(result.current).toHaveLength(3));
  expect(result.current?.filter(({ equal_ids }) => equal_ids)).toHaveLength(1);
});

test('a stop-loss of a part that the price reaches while it is moved closes this part once', async () => {
  const position = await openPosition('BUY');
  const target = targetOf(position);
  const part = { ...guard(position, 'sl', 5), quantity: '0.01' };
  await setManualExits(target, [part]);
  const [old] = await firstValueFrom(queryPendingTriggers(symbol));
  // The new stop-loss arrives after the old one has triggered.
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'lateRequest',
    delay: 1500,
    times: 1,
  });
  const id = old?.trigger_id ?? '';
  // Not awaited, because the price has to move while the new stop-loss is still on its way.
  const moving = replaceManualExits(target, [{ ...part, value: guard(position, 'sl', 10).value, id }], {
    displayedIds: [id],
    openQuantity: async () => new SafeDecimal(1),
  });
  // The 500 ms give the request time to leave, and end well before the 1500 ms after which it
  // arrives.
  await new Promise((resolve) => setTimeout(resolve, 500));
  // At 0.94, the price has passed the old stop-loss at 0.95, but not the new one at 0.90. The
  // position loses 0.01 once.
  await movePrice(0.94);
  const left = new SafeDecimal(position.positionQuantity).minus('0.01').toFixed();
  expect(await positions()).toMatchObject([{ positionQuantity: left }]);
  await moving;
  // A new stop-loss that stayed behind would close another 0.01 at 0.90, although the user asked
  // for one exit of this part.
  expect(await exits()).toEqual([]);
});

test('does not say that the old stop-loss still holds if the price has reached it before it was moved', async () => {
  const position = await openPosition('BUY');
  const target = targetOf(position);
  await setManualExits(target, [guard(position, 'sl', 5)]);
  const [old] = await firstValueFrom(queryPendingTriggers(symbol));
  render(<OverlayHost />);
  const toasts = renderHook(useToasts);
  const fault = { path: '/futureApiHostV2/smart_trigger?', kind: 'lateRequest', delay: 1500, times: 1 };
  await sandbox.simulate('faults', fault);
  const id = old?.trigger_id ?? '';
  // The stop-loss has no quantity here, so the old one closes the whole position while the new one
  // is delayed.
  const moving = replaceManualExits(target, [{ ...guard(position, 'sl', 10), id }], {
    displayedIds: [id],
    openQuantity: async () => new SafeDecimal(1),
  });
  await new Promise((resolve) => setTimeout(resolve, 500));
  await movePrice(0.94);
  await act(() => moving);
  const text = 'This order is filled, triggered or cancelled already.';
  await waitFor(() => expect(toasts.result.current).toContainEqual(expect.objectContaining({ text })));
  // A notice that the stop-loss was not changed would suggest that the old one still protects the
  // position. That one has been triggered, so a toast has to suffice.
  expect(screen.queryByRole('dialog')).toBeNull();
});

// The stops close after a reversal by 1%, or by 700 USDT.
test.each<['BUY' | 'SELL', TrailingStopInput, direction: number]>([
  ['BUY', { callbackType: 'CALLBACK_RATE', callbackValue: '1' }, 1],
  ['SELL', { callbackType: 'CALLBACK_RANGE', callbackValue: '700' }, -1],
])(
  'after %s, a trailing stop of %o follows the price and closes when it turns',
  async (side, form, direction) => {
    const position = await openPosition(side);
    expect(await sendTrailingStop(position, form, undefined, ignoreOutcome)).toMatchObject({
      reply: 'create_track_success',
    });
    // The first move goes in favour of the position, which must not close it. For a long one, the
    // price is then at 1.05.
    await movePrice(1 + 0.05 * direction);
    expect(await positions()).toHaveLength(1);
    // Turns back by 2% of the price reached, which exceeds the reversal of 1%. For the short
    // position, it is 0.95 × 0.02 = 0.019 of the opening price, which exceeds 700 if that price is
    // above about 36842.
    await movePrice(1 - 0.02 * direction);
    expect(await positions()).toEqual([]);
    const [paid] = await paidFor(position);
    // The long position closes at about 1.05 × 0.98 = 1.029 and the short one at 0.95 × 1.02 =
    // 0.969 of the opening price, so both gain about 3%, far more than the fees. An exit that
    // didn't follow the price could not ensure this.
    expect(paid).toBeGreaterThan(0);
  },
);

test('edits and cancels a pending trailing stop, and sends nothing without changes', async () => {
  const position = await openPosition('BUY');
  const { result } = renderHook(() => useExitsOfPosition(position.position_id));
  // The activation price is 10% above the opening price and isn't reached, so the stop stays
  // `WAITING`. It is rounded to a whole number so that it reads the same after its way to the
  // server and back.
  const form: TrailingStopInput = {
    callbackType: 'CALLBACK_RATE',
    callbackValue: '1.5',
    toggleActivation: true,
    activationPrice: String(Math.round(Number(position.avgPrice) * 1.1)),
  };
  // Reads the displayed stop at the time of each call. The test therefore waits for the hook to
  // show the last change before it sends the next one.
  const send = (changed: TrailingStopInput) =>
    sendTrailingStop(position, changed, result.current.trailingStop, ignoreOutcome);
  /** `callback_value` is a fraction, while the form contains a percentage. */
  const expectCallbackValue = (value?: string) => () =>
    expect(result.current.trailingStop?.callback_value).toBe(value);
  await act(() => send(form));
  await waitFor(expectCallbackValue('0.015'));
  expect(result.current.trailingStop?.origin_order_state).toBe('WAITING');
  expect(toTrailingStopInput(result.current.trailingStop)).toEqual(form);
  // An empty reply means that nothing was sent.
  expect(await send(form)).toMatchObject({ reply: '' });

  expect(await act(() => send({ ...form, callbackValue: '2' }))).toMatchObject({
    reply: 'edit_track_success',
  });
  await waitFor(expectCallbackValue('0.02'));
  // The edit leaves one trailing stop, so the old one is gone.
  expect(await exits()).toHaveLength(1);
  const { trailingStop } = result.current;
  if (trailingStop) await act(() => cancelTriggerOrder(trailingStop, ignoreOutcome));
  // Without an argument, this expects `undefined`: no trailing stop is displayed any more.
  await waitFor(expectCallbackValue());
});

test('sets no second trailing stop after another device has set one', async () => {
  const position = await openPosition('BUY');
  const follow = (callbackValue: string) =>
    // `undefined`: this device displayed no trailing stop.
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, undefined, ignoreOutcome);
  // Plays the other device. The second call, which also passes no old stop, is the one under test.
  await follow('20');
  expect(await follow('10')).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError) });
  expect((await exits()).map(({ callback_value }) => Number(callback_value))).toEqual([0.2]);
});

test('after a lost response, the next tap replaces the old trailing stop without creating another one', async () => {
  syncServerTime(sandbox.clock.now());
  const position = await openPosition('BUY');
  const follow = (callbackValue: string, old?: FutureTriggerOrder) =>
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, old, ignoreOutcome);
  await follow('20');
  const [old] = await firstValueFrom(queryPendingTriggers(symbol));
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'lostResponse',
    times: 1,
  });
  // The search for the new stop times out.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  // The server has created the new stop, but the app doesn't know it. It must keep the old one in
  // this state, as cancelling it could leave the position without any, so two exist for now.
  expect(await follow('10', old)).toMatchObject({ status: 'unknown' });
  expect(await exits()).toHaveLength(2);
  // Passes the same old stop as before. The stop of 10% from the first tap is recognised and kept,
  // and what remains to be done is cancelling that of 20%.
  expect(await follow('10', old)).toMatchObject({ reply: 'edit_track_success' });
  expect((await exits()).map(({ callback_value }) => Number(callback_value))).toEqual([0.1]);
});

test('does not send a stop-loss without an order, as it would close any position of the pair', async () => {
  // Gives a request without an order something to close, and so makes the mistake possible that
  // the test rules out.
  await openPosition('BUY');
  const target = { symbol, positionSide: 'LONG', orderId: undefined } as const;
  const outcomes = await setManualExits(target, [{ mode: 'sl', by: 'price', value: '40000' }], ignoreOutcome);
  // The code shows that the app itself has rejected the exit, and the empty list below that
  // nothing has reached the server.
  expect(outcomes).toMatchObject([{ status: 'rejected', error: { code: 'NO_ORDER' } }]);
  expect(await exits()).toEqual([]);
});

test('edits a trigger order together with its take-profit', async () => {
  const price = await latestPrice();
  const at = (part: number) => (price * part).toFixed(1);
  const terms = {
    order: { symbol, side: 'BUY', position_side: 'BOTH' } as const,
    symbolInfo: pairForTests(symbol),
    currentPrice: price,
    // Exits of the order. It has none yet.
    exitOrders: [],
  };
  const first: TriggerForm = {
    priceType: 'LASTPRICE',
    orderType: 'MARKET_QTY',
    price: '',
    triggerPrice: at(1.05),
    ...quantity,
  };
  expect(checkTriggerForm(first, terms)).toBeUndefined();
  const { trigger_id } = await firstValueFrom(createTriggerOrder(triggerRequestOf(first, terms), 'first'));
  await setManualExits({ symbol, positionSide: 'LONG', triggerId: trigger_id }, [
    { mode: 'tp', by: 'price', value: at(1.1) },
  ]);
  // Takes the id of the order from the list on each render. Editing replaces the order, so a fixed
  // id would go on looking for the exits of the old one.
  const { result } = renderHook(() => {
    const waiting = useOpenTriggers('NORMAL');
    return { waiting, ...useTPSLByOrderId(waiting?.[0]?.trigger_id ?? '') };
  });
  await waitFor(() => expect(result.current.tpOrder).toBeDefined());
  const { waiting: [order] = [], tpOrder } = result.current;
  // Besides stopping the test, this narrows the types: the edit needs an order whose values are
  // all known.
  if (!order || !tpOrder || !hasNoUnknownValues(order)) throw new Error('There is no order');

  const known = { ...terms, order, exitOrders: [tpOrder] };
  // Moves the trigger from 5% above the price to 3% below it. The take-profit at 1.1 fits both,
  // and so must survive the edit unchanged.
  const form = { ...toTriggerForm(order), triggerPrice: at(0.97) };
  expect(checkTriggerForm(form, known)).toBeUndefined();
  // Above the take-profit, the position would be closed immediately.
  expect(checkTriggerForm({ ...form, triggerPrice: at(1.2) }, known)).toMatchObject({ code: 'GUARD_UNFIT' });
  // The server requires a verification of the new order (`askUserToVerify`). As that takes time, the user confirms the order
  // again. The old one is cancelled by then.
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'errorCode',
    code: 40300993,
    times: 1,
  });
  // Answers at once, as does the second confirmation below. Both are spies, so that the test can
  // check that the user is asked exactly once for each.
  const askUserToVerify = vi.fn(() => of('confirmed'));
  const askAgain = vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
  expect(await act(() => editTriggerOrder(form, { ...known, askUserToVerify }))).toMatchObject({
    status: 'accepted',
  });
  expect([askUserToVerify, askAgain].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  await waitFor(() => {
    // Comes from the take-profit before the edit, so the comparison shows that the price was
    // carried over to the new order. The trigger type has changed to `LESS_EQUAL`, as the new
    // trigger lies below the current price.
    const { trigger_price } = tpOrder;
    expect(result.current).toMatchObject({
      waiting: [{ trigger_type: 'LESS_EQUAL' }],
      tpOrder: { trigger_price },
    });
  });

  // Triggers the order. Its take-profit moves to the opened position.
  await act(() => movePrice(0.96));
  expect(await positions()).toMatchObject([{ position_side: 'LONG' }]);
  const triggers = await exits();
  // `POSITION` instead of `TRIGGER` shows that the take-profit now belongs to the opened position.
  expect(triggers).toMatchObject([{ trigger_function: 'POSITION' }]);
});

test('does not show a position as unprotected while its exits are unknown', async () => {
  const position = await openPosition('BUY');
  await setManualExits(targetOf(position), [guard(position, 'sl', 2)]);
  // The list is loaded by two requests: one for exits, one for other trigger orders. Both fail.
  const fault = { path: '/futureApiHostV2/smart_trigger/active', kind: 'brokenJson', times: 2 };
  // Injected before the hook is rendered, so that it hits the first load of the list.
  await sandbox.simulate('faults', fault);
  // Collects the number of stop-losses at each render that claims to know them. The array only
  // grows, so a single premature 0 would keep it from ever equalling `[1]`.
  const known: number[] = [];
  renderHook(() => {
    const { isKnown, slOrders } = useExitsOfPosition(position.position_id);
    if (isKnown) known.push(slOrders.length);
  });
  // Time for both requests to fail. The next ones succeed.
  await new Promise((resolve) => setTimeout(resolve, 300));
  act(refreshTriggers);
  await waitFor(() => expect(known).toEqual([1]));
});

test('does not create a stop-loss twice after a lost response', async () => {
  syncServerTime(sandbox.clock.now());
  const position = await openPosition('BUY');
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger',
    kind: 'lostResponse',
    times: 1,
  });
  const [outcome] = await setManualExits(targetOf(position), [guard(position, 'sl', 20)]);
  const triggers = await exits();
  // The search isn't replaced by a mock here: it has to find the stop-loss that the server has
  // created, and take its id for the reply that was lost.
  expect(triggers).toHaveLength(1);
  // The reply has no other ids, such as the position's: they don't belong to this request.
  expect(outcome).toEqual({ status: 'accepted', reply: { trigger_id: triggers[0]?.trigger_id } });
});

/** Sets a stop-loss whose response is lost, and restarts the app before the outcome is known. */
const loseStop = async () => {
  const time = sandbox.clock.now();
  syncServerTime(time);
  const position = await openPosition('BUY');
  // Returned to the callers, so that their second attempt has the same terms as the lost one and
  // can be recognised as its repetition.
  const set = () => setManualExits(targetOf(position), [guard(position, 'sl', 20)]);
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'lostResponse',
    times: 1,
  });
  // Not awaited, as the app is still searching for the lost request at this point. The next line
  // makes sure that the stop-loss has reached the server before the search is ended.
  const unanswered = set();
  await waitFor(async () => expect(await exits()).toHaveLength(1));
  // Ends the search for the lost request, as a restart does.
  notifyUserChange();
  await unanswered;
  return { time, position, set };
};

test('finds a stop-loss after a lost response and a restart instead of sending it again', async () => {
  // Servers ignore client ids now, so the stop-loss must be found by its values.
  await sandbox.simulate('own-ids', { areKnown: false });
  const { time, set } = await loseStop();
  // The user tries again a minute later.
  syncServerTime(time + minute);
  // `isEarlier`: the first request has set it, and nothing was sent now.
  expect(await set()).toMatchObject([{ status: 'accepted', isEarlier: true }]);
  expect(await exits()).toHaveLength(1);
});

test('sets a stop-loss again that was cancelled after a lost response', async () => {
  const { position, set } = await loseStop();
  const [stop] = await exits();
  // Names the stop-loss by its id and pair, which is all that the cancellation gets here.
  const named = { trigger_id: String(stop?.trigger_id), symbol: position.symbol };
  expect(await cancelTriggerOrder(named, () => {})).toMatchObject({ status: 'accepted' });
  // The earlier request did succeed, but its stop-loss no longer exists. Taking that as the
  // outcome would leave the position unprotected, so a new one has to be sent.
  const [repeated] = await set();
  expect(repeated).toMatchObject({ status: 'accepted' });
  // Without `isEarlier`, the accepted outcome belongs to a request that was sent now.
  expect(repeated).not.toHaveProperty('isEarlier');
  expect(await exits()).toHaveLength(1);
});
