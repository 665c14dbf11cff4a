import { act, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { EMPTY, firstValueFrom, NEVER, of, type Subscription } from 'rxjs';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import * as searches from '@/change/recovery/search';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import * as toasts from '@/component/toast/toast';
import { customAssets } from '@/futures/account/futuresAccount';
import { listForTests } from '@/futures/account/listForTests';
import { readPosition, refetchAccount } from '@/futures/account/livePosition';
import { closeByHand } from '@/futures/close/closeByHand';
import { replaceByHand } from '@/futures/exits/replaceByHand';
import { setByHand } from '@/futures/exits/setByHand';
import { postCustomOrder } from '@/futures/open/byHand/postOrder';
import { cancelOrder } from '@/futures/orders/cancelOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { editTriggerOrder } from '@/futures/orders/editTriggerOrder';
import * as triggerChanges from '@/futures/orders/triggerChanges';
import { toTriggerForm, triggerRequestOf } from '@/futures/orders/triggerForm';
import { waitingTriggers } from '@/futures/orders/triggerRequests';
import { askFutures } from '@/futures/requests';
import { useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import type { Data } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { notifyUserChange } from '@/network/user/userChange';
import * as heldOrders from '@/order/submit/confirmDelayedOrder';
import { hasNoUnknownValues } from '@/order/terms';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { closeAllByHand } from './closeAllByHand';
import { shareOf, useClosedSize } from './ClosePartForm';

const { createTriggerOrder, sendTrigger } = triggerChanges;

let sandbox: Sandbox;
let reading: Subscription;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
  reading = customAssets.values$.subscribe();
});
afterEach(() => {
  reading.unsubscribe();
  return sandbox.close();
});

const symbol = pairForTests('BTC.PERP/USDT');
const place = (order: Data) =>
  firstValueFrom(postCustomOrder({ symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH', ...order }));
const open = async () => {
  await place({ type: 'MARKET_QTY', amount: '0.03' });
  const positions = await listForTests('/account', 'positions');
  const position = await readPosition(String(positions[0]?.position_id));
  if (!position) throw new Error('There is no position');
  return position;
};

test.each([
  ['0.0157', 1, '0.0157'],
  ['-0.0157', 1, '0.0157'],
  ['0.0157', 0.5, '0.007'],
])('of %s a share of %s is %s', (held, share, quantity) => {
  expect(shareOf(held, share, 3)).toBe(quantity);
});

test('what another device adds right before the press is not closed with it', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const { result, rerender } = renderHook(({ held }) => useClosedSize(held, symbol), {
    initialProps: { held: '0.05' },
  });
  vi.advanceTimersByTime(3000);
  rerender({ held: '0.5' });
  expect(result.current.meant()).toEqual({ quantity: '0.05', share: 1 });
  vi.advanceTimersByTime(1000);
  expect(result.current.meant()).toEqual({ quantity: '0.5', share: 1 });
});

test('a part is closed, then the rest; what is closed already is never turned round', async () => {
  const moneyNow = async () => {
    const balances = await listForTests('/account', 'balances');
    return Number(balances.find(({ coin }) => coin === 'USDT')?.free);
  };
  const before = await moneyNow();
  const position = await open();
  expect(await closeByHand({ position, quantity: '0.01' }, { symbol })).toMatchObject({ end: 'accepted' });
  expect(await readPosition(position.position_id)).toMatchObject({ positionQuantity: '0.02' });

  // The sheet still shows what was held at first.
  const tooMuch = await closeByHand({ position, quantity: '0.03' }, { symbol });
  expect(tooMuch).toMatchObject({ end: 'refused', error: new OutdatedError() });

  // The market falls after the sheet was read: told is what was booked.
  await sandbox.turn('price', { coin: 'BTC', factor: 0.9 });
  await sandbox.turn('clock', { shift: 2000 });
  const broughtText = vi.fn();
  await closeByHand({ position, quantity: '0.02' }, { symbol, broughtText });
  await vi.waitFor(() => expect(broughtText).toHaveBeenCalledOnce());
  const [total] = broughtText.mock.calls[0] ?? [];
  expect(Number(total)).toBeLessThan(-50);
  expect(Number(total)).toBeCloseTo((await moneyNow()) - before, 4);
  expect(await closeByHand({ position, quantity: '0.02' }, { symbol })).toMatchObject({
    end: 'refused',
    error: new OutdatedError(),
  });
  expect(await firstValueFrom(askFutures('/account'))).toMatchObject({ positions: [] });
});

test('a third of a position is closed once, though the answer was lost and the same is pressed again', async () => {
  const position = await open();
  await sandbox.turn('faults', { path: '/futureApiHostV2/order/twap', kind: 'lostAnswer', times: 1 });
  // No look finds it in time.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  const closeThird = (quantity: string) => closeByHand({ position, quantity, share: 1 / 3 }, { symbol });
  expect(await closeThird('0.01')).toMatchObject({ end: 'unknown' });
  // A third of what is left by now.
  expect(await closeThird('0.006')).toMatchObject({ end: 'accepted', isEarlier: true });
  expect(await readPosition(position.position_id)).toMatchObject({ positionQuantity: '0.02' });
});

test('all that a list shows is closed, practice too, and nothing else', async () => {
  const practice = `BTC.PERP/${VIRTUAL_CURRENCY}`;
  await renderHook(() => useApplyVirtualCoin()).result.current.applyVirtualCoin();
  for (const pair of [practice, 'BTC.PERP/USDT', 'ETH.PERP/USDT'])
    await place({ symbol: pair, type: 'MARKET_QTY', amount: '0.01' });
  await refetchAccount();
  const held = Object.values(customAssets.read()?.positionIdMap ?? {}).flatMap((position) => position ?? []);
  const shown = held.filter(({ symbol: pair }) => pair.startsWith('BTC'));
  expect(shown).toHaveLength(2);
  render(<OverlayHost />);
  let closing: Promise<unknown> | undefined;
  act(() => void (closing = closeAllByHand(shown)));
  await userEvent.click(await screen.findByRole('button', { name: 'Close all' }));
  await act(() => closing);
  expect(await listForTests('/account', 'positions')).toMatchObject([{ symbol: 'ETH.PERP/USDT' }]);
});

test('a position that has grown since all were shown is not closed with the others', async () => {
  const order = { symbol: symbol.symbol, type: 'MARKET_QTY', amount: '0.01' } as const;
  await place(order);
  await refetchAccount();
  render(<OverlayHost />);
  let closing: Promise<unknown> | undefined;
  act(() => void (closing = closeAllByHand(customAssets.read()?.positions ?? [])));
  const yes = await screen.findByRole('button', { name: 'Close all' });
  await place(order);
  await userEvent.click(yes);
  await act(() => closing);
  expect(await listForTests('/account', 'positions')).toMatchObject([{ qty: '0.02' }]);
});

test('an order is changed while it is open, and never placed again once it has gone', async () => {
  await place({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const orders = async () => (await firstValueFrom(getActiveOrders())).rows;
  const [order] = await orders();
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  const edited = { price: '51000', amount: '0.02' };
  const answers = { confirm: () => of(true), verify: () => NEVER };
  expect(await editOrder(order, edited, symbol, { ...answers, confirm: () => of(false) })).toMatchObject({
    end: 'stopped',
    done: 0,
  });
  // Nobody could pay for so much: it would be known too late once the old order has gone.
  expect(await editOrder(order, { ...edited, amount: '5' }, symbol, answers)).toMatchObject({
    end: 'refused',
    done: 0,
    error: { code: 'TRADE_BASE_TOO_HIGH' },
  });
  expect(await orders()).toMatchObject([{ id: order.id }]);
  expect(await editOrder(order, edited, symbol, answers)).toMatchObject({ end: 'accepted' });
  expect(await orders()).toMatchObject([{ price: edited.price, qty: edited.amount }]);
  expect(await editOrder(order, edited, symbol, answers)).toMatchObject({
    end: 'refused',
    error: { code: 'ORDER_GONE' },
  });
  expect(await orders()).toHaveLength(1);
});

test('an order stays where a loss elsewhere has left too little for another one in its place', async () => {
  await place({ symbol: 'ETH.PERP/USDT', type: 'MARKET_QTY', amount: '2' });
  await place({ type: 'LIMIT', price: '50000', amount: '0.68' });
  await sandbox.turn('price', { coin: 'ETH', factor: 0.9 });
  await sandbox.turn('clock', { shift: 3000 });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  const answers = { confirm: () => of(true), verify: () => NEVER };
  expect(await editOrder(order, { price: '49990', amount: '0.68' }, symbol, answers)).toMatchObject({
    end: 'refused',
    done: 0,
  });
  const smaller = { price: '49990', amount: '0.5' };
  expect(await editOrder(order, smaller, symbol, answers)).toMatchObject({ end: 'accepted' });
});

test('an order that has filled is never told as cancelled, whatever became of the answer', async () => {
  const order = {
    id: String((await place({ type: 'MARKET_QTY', amount: '0.01' })).id),
    symbol: symbol.symbol,
  };
  sandbox.faults.add({ path: '/futureApiHostV2/order/', kind: 'serverError', times: 1 });
  expect(await cancelOrder(order)).toMatchObject({ end: 'refused', error: { code: 'ORDER_GONE' } });
});

test('the stop-loss of an order goes over to the one in its place, if it fits the new price', async () => {
  await place({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  await setByHand({ symbol: order.symbol, positionSide: 'LONG', orderId: order.id }, [
    { mode: 'sl', by: 'price', value: '48000', watched: 'MARKPRICE', quantity: '0.01' },
  ]);
  const answers = { confirm: () => of(true), verify: () => NEVER };
  expect(await editOrder(order, { price: '47000', amount: '0.01' }, symbol, answers)).toMatchObject({
    end: 'refused',
    done: 0,
  });
  const end = await editOrder(order, { price: '51000', amount: '0.02' }, symbol, answers);
  if (end.end !== 'accepted') throw new Error(end.end);
  const guards = await firstValueFrom(waitingTriggers());
  expect(guards).toMatchObject([
    {
      trigger_order_id: end.reply.id,
      trigger_price: '48000',
      trigger_price_type: 'MARKPRICE',
      // All of the old order, all of the new one.
      amount: '0.02',
    },
  ]);
});

test('the stop-loss of a larger order closes all that this opens, and nothing of what it closes', async () => {
  await place({ type: 'MARKET_QTY', side: 'SELL', amount: '0.01' });
  const stop = { mode: 'sl', by: 'price', value: '40000', quantity: '0.02' } as const;
  const target = { symbol: symbol.symbol, positionSide: 'LONG' } as const;

  await place({ type: 'LIMIT', price: '50000', amount: '0.03' });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  await setByHand({ ...target, orderId: order.id }, [stop]);
  const answers = { confirm: () => of(true), verify: () => NEVER };
  await editOrder(order, { price: '50000', amount: '0.05' }, symbol, answers);
  expect(await firstValueFrom(waitingTriggers())).toMatchObject([{ amount: '0.04' }]);

  const terms = {
    order: { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const,
    symbolInfo: symbol,
    currentPrice: 100_000,
    guards: [],
  };
  const form = {
    priceType: 'LASTPRICE',
    triggerPrice: '50000',
    orderType: 'MARKET_QTY',
    price: '',
    amount: '0.03',
  } as const;
  const request = triggerRequestOf(form, terms);
  const { trigger_id: triggerId } = await firstValueFrom(createTriggerOrder(request, 'once'));
  await setByHand({ ...target, triggerId }, [stop]);
  const all = await firstValueFrom(waitingTriggers());
  const waiting = all.find(({ trigger_id }) => trigger_id === triggerId);
  if (!waiting || !hasNoUnknownValues(waiting)) throw new Error('There is no order');
  const guards = all.filter(({ trigger_trigger_id }) => trigger_trigger_id === triggerId);
  const edited = { ...toTriggerForm(waiting), amount: '0.06' };
  const end = await editTriggerOrder(edited, { ...terms, order: waiting, guards });
  const trigger_trigger_id = end.end === 'accepted' ? end.reply.trigger_id : '';
  expect(await firstValueFrom(waitingTriggers())).toContainEqual(
    expect.objectContaining({ trigger_trigger_id, amount: '0.05' }),
  );
});

const stopLoss = { mode: 'sl', by: 'price', value: '40000', quantity: '0.01' } as const;

/** An order with a stop-loss, and the way to make it larger. */
const guarded = {
  order: async () => {
    await place({ type: 'LIMIT', price: '50000', amount: '0.01' });
    const [order] = (await firstValueFrom(getActiveOrders())).rows;
    if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
    await setByHand({ symbol: symbol.symbol, positionSide: 'LONG', orderId: order.id }, [stopLoss]);
    return () =>
      editOrder(order, { price: '50000', amount: '0.02' }, symbol, {
        confirm: () => of(true),
        verify: () => NEVER,
      });
  },
  'trigger order': async () => {
    const sides = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const;
    const terms = { order: sides, symbolInfo: symbol, currentPrice: 100_000, guards: [] };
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
    await setByHand({ symbol: symbol.symbol, positionSide: 'LONG', triggerId }, [stopLoss]);
    const all = await firstValueFrom(waitingTriggers());
    const order = all.find(({ trigger_id }) => trigger_id === triggerId);
    if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
    const guards = all.filter(({ trigger_trigger_id }) => trigger_trigger_id === triggerId);
    return () => editTriggerOrder({ ...form, amount: '0.02' }, { ...terms, order, guards });
  },
};
const stops = async () =>
  (await firstValueFrom(waitingTriggers())).filter(({ trigger_price }) => trigger_price === stopLoss.value);

test.each([
  ['order', 'apis/fapi/v2/order?'],
  ['trigger order', 'smart_trigger?'],
] as const)(
  'a changed %s whose answer is lost gets its stop-loss back as soon as it is seen',
  async (kind, path) => {
    syncServerTime(sandbox.clock.now());
    const edit = await guarded[kind]();
    await sandbox.turn('faults', { path: `/futureApiHostV2/${path}`, kind: 'lostAnswer', times: 1 });
    const told = vi.spyOn(toasts, 'toast');
    // No look finds it in time.
    vi.spyOn(searches, 'searchUntilFound').mockImplementationOnce(async (look) => {
      look();
      vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
      return undefined;
    });
    onTestFinished(() => {
      vi.useRealTimers();
      syncServerTime(Date.now());
    });
    expect(await edit()).toMatchObject({ end: 'unknown', done: 1 });
    await vi.waitFor(async () => {
      await vi.advanceTimersByTimeAsync(1000);
      expect(told).toHaveBeenCalledWith('Order changed');
    }, 5000);
    expect(await stops()).toMatchObject([{ amount: '0.02' }]);
  },
);

test.each(['order', 'trigger order'] as const)(
  'a changed %s whose stop-loss is refused is not told as changed',
  async (kind) => {
    const edit = await guarded[kind]();
    const told = vi.spyOn(toasts, 'toast');
    render(<OverlayHost />);
    const create = vi.spyOn(triggerChanges, 'sendTrigger');
    create.mockImplementation(async (request, tools, more) => {
      if (request.trigger_price === stopLoss.value) throw new Error('No more stops');
      return sendTrigger(request, tools, more);
    });
    await act(async () => expect(await edit()).toMatchObject({ end: 'accepted' }));
    expect((await screen.findByRole('dialog')).textContent).toContain('Your stop-loss was not set');
    expect(told).not.toHaveBeenCalled();
    act(notifyUserChange);
  },
);

test('a stop-loss stays with what has filled of an order, and what is ordered on top gets its own', async () => {
  const price = await firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));
  await sandbox.turn('futures/leverage', { symbol: symbol.symbol, leverage: 20 });
  // So large that half of it fills first.
  await place({ type: 'LIMIT', price: (price * 0.99).toFixed(0), amount: '0.5' });
  const find = async () => {
    const [order] = (await firstValueFrom(getActiveOrders())).rows;
    if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
    return order;
  };
  const placed = await find();
  const stop = { mode: 'sl', by: 'price', value: (price * 0.9).toFixed(0), quantity: '0.5' } as const;
  await setByHand({ symbol: placed.symbol, positionSide: 'LONG', orderId: placed.id }, [stop]);
  await sandbox.turn('price', { coin: 'BTC', factor: 0.985 });
  await sandbox.turn('clock', { shift: 2000 });
  const order = await find();
  expect(order).toMatchObject({ filled: '0.25' });
  const edited = { price: (price * 0.95).toFixed(0), amount: '0.7' };
  const end = await editOrder(order, edited, symbol, { confirm: () => of(true), verify: () => NEVER });
  expect(end).toMatchObject({ end: 'accepted' });
  expect((await firstValueFrom(waitingTriggers())).map(({ amount }) => amount).toSorted()).toEqual([
    '0.2',
    '0.5',
  ]);
});

test('a take-profit that has fired is not replaced: it would close as much again', async () => {
  const { position_id: positionId } = await open();
  const target = { symbol: symbol.symbol, positionSide: 'LONG', positionId } as const;
  const exit = { mode: 'tp', by: 'price', quantity: '0.01' } as const;
  await setByHand(target, [{ ...exit, value: '90000' }]);
  const [replaced] = await firstValueFrom(waitingTriggers());
  if (!replaced) throw new Error('There is no take-profit');
  const change = () =>
    replaceByHand(target, [{ ...exit, value: '95000', id: replaced.trigger_id }], {
      held: async () => new SafeDecimal('0.02'),
    });
  expect(await change()).toMatchObject({ end: 'accepted', reply: ['tp'] });
  expect(await firstValueFrom(waitingTriggers())).toMatchObject([{ trigger_price: '95000' }]);
  expect(await change()).toMatchObject({ end: 'refused', error: { code: 'ORDER_GONE' } });
  expect(await firstValueFrom(waitingTriggers())).toHaveLength(1);
});

test.each([
  ['is told when it is not confirmed', EMPTY, { end: 'stopped', done: 1 }],
  // The exchange knows of no such confirmation: the order was sent with it.
  ['goes out with its confirmation', of('made up'), { end: 'refused', error: { code: 49999901 } }],
  [
    'stays here if its user says no to the price of now',
    of('made up'),
    { end: 'stopped', done: 1 },
    of(false),
  ],
])('a large order in place of a small one %s', async (_name, confirmation, ended, isWanted = of(true)) => {
  vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(isWanted);
  await sandbox.turn('futures/leverage', { symbol: symbol.symbol, leverage: 20 });
  await place({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  const large = { price: '51000', amount: '1' };
  const onCancelled = vi.fn();
  const verify = vi.fn(() => confirmation);
  const answers = { confirm: () => of(true), verify, onCancelled };
  expect(await editOrder(order, large, symbol, answers)).toMatchObject(ended);
  // The sheet of the old order has gone by then: it would cover the page for the code.
  expect(onCancelled).toHaveBeenCalledBefore(verify);
});
