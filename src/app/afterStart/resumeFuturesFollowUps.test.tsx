/*
 * Breaks off futures actions that take several requests, and checks that the app finishes them
 * after a restart: the exits of a new order, the replacement of an edited order or a moved
 * stop-loss, and the second half of a reversal. A test first prepares its orders, then calls
 * `loseNext`, starts the action without awaiting it, and waits until the server shows the intended
 * halfway state. After `restart`, it compares the orders, positions and triggers on the server
 * with the expected result. Other tests skip the restart and pass data and a reply straight to a
 * handler, through `runLate` or `remainingOf`.
 */
import { firstValueFrom, NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { createFollowUp, type FollowUpHandler } from '@/change/recovery/followUps';
import { ownPendingRequestsKey } from '@/change/recovery/pendingRequests';
import * as searches from '@/change/recovery/search';
import { writeStoredList } from '@/change/recovery/storedList';
import { AlertOb } from '@/component/alert/AlertOb';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { fetchPosition, refetchAccount } from '@/futures/account/livePosition';
import type { Exit } from '@/futures/exits/exit';
import { exitRequestOf } from '@/futures/exits/exitOrders';
import { exitsFollowUp } from '@/futures/exits/exitsFollowUp';
import { replacedExitFollowUp } from '@/futures/exits/replacedExit';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { sendTrailingStop } from '@/futures/exits/useCreatePositionTrack';
import { createFutureOrder, futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { distantOrderForTests } from '@/futures/open/manual/distantOrderForTests';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { editOrderFollowUp } from '@/futures/orders/replaceOrder';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import * as triggerRequests from '@/futures/orders/triggerRequests';
import { reverseWithRequest } from '@/futures/reverse/reverseManual';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import * as delayedOrders from '@/order/submit/confirmDelayedOrder';
import { hasNoUnknownValues } from '@/order/terms';
import { signedIn } from '../../../sandbox/core/signedIn';
import { orderPath, remainingOf, restartsForTests, watchNotices } from './restartsForTests';

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

const { sandbox, loseNext, resume, restart } = restartsForTests();
const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5 });
const openOrders = () => fetchFuturesListForTests('/orders/active', 'orders');
/**
 * The prices are converted to numbers, so that the tests compare values and not the way the server
 * writes them.
 */
const triggers = async () =>
  (await firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol))).map(({ trigger_price }) =>
    Number(trigger_price),
  );

const placeWithExits = (exits: readonly Exit[], order = distantOrderForTests(symbol)) =>
  createFutureOrder(order, {
    // Only large orders need a verification.
    askUserToVerify: () => NEVER,
    confirmPrice: () => ({ about: 'price', ask: () => of(true) }),
    // The follow-up carries the form and the exits, because a restarted app has nothing else from
    // this call. The form is the one that `createFutureOrder` passes in.
    followUp: (form) => createFollowUp(exitsFollowUp, { placed: { as: 'order', form }, exits }),
    onOutcome: () => {},
  });
/** Places an order with exits. Its response is lost. */
const loseOrder = async (exits: readonly Exit[]) => {
  // The loss has to be set up before the order is sent. The order isn't awaited, since its
  // response won't come; the open order on the server shows that it has arrived.
  await loseNext(orderPath);
  void placeWithExits(exits);
  await vi.waitFor(async () => expect(await openOrders()).toHaveLength(1));
};

test('sets the take-profit and stop-loss of a lost order after a restart, once, and for its own user only', async () => {
  await loseOrder([
    { mode: 'tp', by: 'price', value: '45000' },
    { mode: 'sl', by: 'price', value: '38000' },
  ]);

  // Another user on the same device must not trigger the stored step. The pause leaves time for a
  // wrong request before the check.
  restart(of('another user'));
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(await triggers()).toEqual([]);

  // The response to the stop-loss is lost, too, and the app is closed again.
  // With "?", the prefix matches only requests that create a trigger order.
  await loseNext('/futureApiHostV2/smart_trigger?');
  restart();
  // Both exits are on the server, but one response is missing, so the next start finds a step that
  // is done without the app knowing it.
  await vi.waitFor(async () => expect(await triggers()).toHaveLength(2));
  restart();
  // Enough time to set them twice by mistake.
  await new Promise((resolve) => setTimeout(resolve, 3000));
  // Starts the app once more, to see that the finished recovery isn't repeated either.
  restart();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  // Sorted, because the order in which the two exits were created doesn't matter.
  expect((await triggers()).toSorted()).toEqual([38_000, 45_000]);
});

const placeLimit = () =>
  firstValueFrom(
    postCustomOrder({
      symbol: symbol.symbol,
      side: 'BUY',
      position_side: 'BOTH',
      type: 'LIMIT',
      price: '40000',
      amount: '0.01',
    }),
  );
const latestOrder = async () => {
  const [order] = (await firstValueFrom(getActiveOrders({ symbol: symbol.symbol }))).rows;
  // Narrows the type for the callers, too: an order with unknown values can't be passed on to be
  // edited. Throwing here shows a failed preparation at once instead of a confusing failure later.
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  return order;
};
/**
 * The quantity equals the 0.01 that `placeLimit` orders, so the stop-loss covers the whole order.
 */
const setStop = (orderId: string, value: string) =>
  setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', orderId }, [
    { mode: 'sl', by: 'price', value, quantity: '0.01' },
  ]);

const openLong = async () => {
  // The amount of 0.02 can be halved: one test protects only 0.01 of the position. The id comes
  // from the first position in the account, so no other position may be open before this call.
  const order = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const;
  await firstValueFrom(postCustomOrder({ ...order, type: 'MARKET_QTY', amount: '0.02' }));
  const [row] = await fetchFuturesListForTests('/account', 'positions');
  const position = await fetchPosition(String(row?.position_id));
  if (!position) throw new Error('There is no position');
  return position;
};

/**
 * Returns the move as a function instead of making it. The preparation creates a trigger order as
 * well, so the test can call `loseNext` only between the two, or the wrong response would be lost.
 */
const moveStopLoss = async () => {
  const { position_id: positionId } = await openLong();
  const target = { symbol: symbol.symbol, positionSide: 'LONG', positionId } as const;
  const exit = { mode: 'sl', by: 'price', value: '38000', quantity: '0.02' } as const;
  await setManualExits(target, [exit]);
  const [old] = await firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));
  return () =>
    replaceManualExits(target, [{ ...exit, value: '35000', id: old?.trigger_id }], {
      displayedIds: [old?.trigger_id ?? ''],
      // Stands for the whole position, which is also the quantity of the old and the new
      // stop-loss.
      openQuantity: async () => new SafeDecimal('0.02'),
    });
};
const moveTrailingStop = async () => {
  const position = await openLong();
  // Without `old`, this creates the first trailing stop. With it, the same call replaces that one.
  const follow = (callbackValue: string, old?: FutureTriggerOrder) =>
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, old, () => {});
  await follow('20');
  const [old] = await firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));
  return () => follow('10', old);
};

// The form's "10" is a percentage, which is sent as 0.1.
test.each([
  ['stop-loss', moveStopLoss, { trigger_price: '35000' }],
  ['trailing stop', moveTrailingStop, { callback_value: '0.1' }],
])('cancels the old %s after a restart, if only the new one was set', async (_, prepare, moved) => {
  const move = await prepare();
  await loseNext('/futureApiHostV2/smart_trigger?');
  void move();
  const exits = () => firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));
  // The new exit is set before the old one is cancelled, so the position stays protected in
  // between. Two exits at once mark the point at which only the cancellation is missing.
  await vi.waitFor(async () => expect(await exits()).toHaveLength(2));
  restart();
  // The list must have exactly one entry, so this fails as long as the old exit is still there.
  await vi.waitFor(async () => expect(await exits()).toMatchObject([moved]));
});

/** Places an order with a stop-loss and edits it. Loses the response of `path`, and waits until only `remaining` is open. */
const loseEdit = async (path: string, remaining: readonly object[]) => {
  await placeLimit();
  const shown = await latestOrder();
  // The stop-loss is set after `shown` was read, so the account is fetched again before the edit.
  await setStop(shown.id, '35000');
  await refetchAccount();
  await loseNext(path);
  const answers = { confirm: () => of(true), askUserToVerify: () => NEVER };
  void editOrder(shown, { price: '41000', amount: '0.01' }, symbol, answers);
  // Tells how far the edit has come: an empty list after the cancellation, or the order at 41,000
  // after the new one was placed. The price matters, because the old order at 40,000 is also a
  // single open order.
  await vi.waitFor(async () => expect(await openOrders()).toMatchObject(remaining));
};

const stopLoss = { mode: 'sl', by: 'price', value: '38000' } as const;
/** Each loses the response to an order with a stop-loss, and then sets a different stop-loss on another device. */
const stopsFromElsewhere = {
  'an open order': async () => {
    await loseOrder([stopLoss]);
    // Each case uses 36,000, which is neither the 38,000 of a new order nor the 35,000 of an
    // edited one. The remaining price thus shows which stop-loss has won.
    await setStop((await latestOrder()).id, '36000');
  },
  'an edited order': async () => {
    await loseEdit(orderPath, [{ price: '41000' }]);
    await setStop((await latestOrder()).id, '36000');
  },
  'a filled order': async () => {
    // The current price and a missing limit price turn the distant order into one that is filled
    // at once.
    const curPrice = await firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));
    const prices = { curPrice, markPrice: curPrice, price: undefined };
    await loseNext(orderPath);
    void placeWithExits([stopLoss], { ...distantOrderForTests(symbol), orderType: 'MARKET', ...prices });
    const positions = () => fetchFuturesListForTests('/account', 'positions');
    await vi.waitFor(async () => expect(await positions()).toHaveLength(1));
    const [position] = await positions();
    // A filled order has become a position, so the stop-loss is attached to the position's id.
    const target = { positionSide: 'LONG', positionId: String(position?.position_id) } as const;
    await setManualExits({ symbol: symbol.symbol, ...target }, [{ ...stopLoss, value: '36000' }]);
  },
};

test.each(Object.entries(stopsFromElsewhere))(
  'sets no second stop-loss for %s after a restart, if another device has set one',
  async (_, setElsewhere) => {
    const { find } = watchNotices();
    await setElsewhere();
    restart();
    // The expected price is there from the start, so only the notice proves that the follow-up has
    // run and decided against a second stop-loss.
    await find('stop-loss saved');
    expect(await triggers()).toEqual([36_000]);
  },
);

test('sets no second stop-loss when the user repeats a lost order, if another device has set one', async () => {
  const { find } = watchNotices();
  // The app has to be running before the order is sent, because this test never restarts it.
  resume();
  // The search for the order times out.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  await loseNext(orderPath);
  // The mocked search finds nothing once, which leaves the outcome open. The repeated order below
  // searches for real and is accepted.
  expect(await placeWithExits([stopLoss])).toMatchObject({ status: 'unknown' });
  await setStop((await latestOrder()).id, '36000');
  expect(await placeWithExits([stopLoss])).toMatchObject({ status: 'accepted' });
  await find('stop-loss saved');
  expect(await triggers()).toEqual([36_000]);
});

test('offers to open the other position after a restart, if only the old one was closed', async () => {
  const order = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const;
  await firstValueFrom(postCustomOrder({ ...order, type: 'MARKET_QTY', amount: '0.02' }));
  const [position] = await fetchFuturesListForTests('/account', 'positions');
  // The same order serves both steps. Selling 0.02 closes the long position of 0.02, and selling
  // 0.02 again opens a short one of that size.
  const sell = { ...order, side: 'SELL', type: 'MARKET_QTY', amount: '0.02' } as const;
  await loseNext(orderPath);
  // The first order closes the position, the second one opens the other.
  void reverseWithRequest(
    String(position?.position_id),
    [sell, sell],
    () => NEVER,
    () => {},
  );
  // No position means that the first order has worked and the second hasn't been carried out. A
  // restart before this point would test a different step.
  await vi.waitFor(async () => expect(await fetchFuturesListForTests('/account', 'positions')).toEqual([]));
  const { press } = watchNotices();
  restart();
  // The opposite position is only offered. It's opened after the user has pressed the button.
  await press();
  await vi.waitFor(async () =>
    expect(await fetchFuturesListForTests('/account', 'positions')).toMatchObject([
      { position_side: 'SHORT' },
    ]),
  );
  expect(AlertOb).toHaveBeenCalledOnce();
});

// The last value: how often the user is asked before the new order is placed.
test.each([
  ['the cancellation of the old one', '/futureApiHostV2/order/', 1],
  ['the new one', orderPath, 0],
])(
  'completes an edited order with its stop-loss after a restart, if the response to %s was lost',
  async (_, path, questions) => {
    const confirmDelayed = vi.spyOn(delayedOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
    const { find, press } = watchNotices();
    // After a lost cancellation, the new order has not been placed yet.
    await loseEdit(path, questions ? [] : [{ price: '41000' }]);
    restart();
    // A lost cancellation leaves an order to be placed, which needs the user's press. If the new
    // order exists already, the app only reports it and goes on to the stop-loss.
    await (questions ? press() : find('Order placed'));
    await vi.waitFor(async () => expect(await openOrders()).toMatchObject([{ price: '41000', qty: '0.01' }]));
    await vi.waitFor(async () => expect(await triggers()).toEqual([35_000]));
    // The mock agrees to any question, so an extra one wouldn't stop the edit. This count would
    // reveal it.
    expect(confirmDelayed).toHaveBeenCalledTimes(questions);
  },
);

/** Runs a step whose request was found after a restart. */
const runLate = <Data, Reply>(handler: FollowUpHandler<Data, Reply>, data: Data, reply: Reply) =>
  handler.run?.(data, {
    reply,
    since: 0,
    isLate: true,
    completed: [],
    // Does nothing, because the step is run without a stored entry whose progress could be saved.
    complete: async () => {},
    followUp: createFollowUp(handler, data),
  });

test('cancels the old stop-loss of a part after a restart, if the new one has closed that part', async () => {
  const { position_id: positionId } = await openLong();
  const target = { symbol: symbol.symbol, positionSide: 'LONG', positionId } as const;
  // Each stop-loss covers 0.01 of the 0.02, so when one triggers, the other half of the position
  // stays open.
  const partStop = (value: string) => ({ mode: 'sl', by: 'price', value, quantity: '0.01' }) as const;
  await setManualExits(target, [partStop('38000')]);
  // Read before the second stop-loss is created, so the first entry is surely the old one.
  const [old] = await firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));
  const [created] = await setManualExits(target, [partStop('65000')]);
  if (!old || created?.status !== 'accepted') throw new Error('There is no stop-loss');
  // The price has to fall below 65,000 but stay above 38,000. The new stop-loss then closes its
  // part, and only the old one remains, as the next line checks.
  await sandbox().movePrice('BTC', 0.9);
  expect(await triggers()).toEqual([38_000]);
  // Built from the same target and exit as the new stop-loss, so that request and reply belong
  // together.
  const request = exitRequestOf(target, partStop('65000'));
  expect(await runLate(replacedExitFollowUp, { request, old }, created.reply)).toBe(true);
  expect(await triggers()).toEqual([]);
});

test('sets the stop-loss of an order that an earlier version of the app has stored', async () => {
  const { id } = await placeLimit();
  const key = await ownPendingRequestsKey(futuresOrderLockKey(symbol.symbol));
  const placed = { as: 'order', form: distantOrderForTests(symbol) } as const;
  // The entry is written by hand in the stored form. Its kind must match a key of the handlers in
  // `resumeFollowUps`, and its current time keeps it from counting as sent long ago, which would
  // lead to a question.
  const sent = { id: 'earlier', since: 0, time: sandbox().clock.now(), key, kind: 'futures.exits' };
  const list = `followUps${await ownPendingRequestsKey('')}`;
  // The reply with the order's id is already part of the entry, so only the exits are left to be
  // set.
  await writeStoredList(list, [{ ...sent, data: { placed, exits: [stopLoss] }, reply: { id } }]);
  resume();
  await vi.waitFor(async () => expect(await triggers()).toEqual([38_000]));
});

test.each([
  ['was sent long ago', () => sandbox().clock.shift(11 * minute), ['Set now: Stop-loss 38,000']],
  [
    'has a stop-loss that the price has passed',
    () => sandbox().movePrice('BTC', 0.5),
    ['would close the position'],
  ],
])('asks before it sets the stop-loss of a lost order that %s', async (_, pass, texts) => {
  const curPrice = await firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));
  const prices = { curPrice, markPrice: curPrice, price: undefined };
  await loseNext(orderPath);
  void placeWithExits([stopLoss], { ...distantOrderForTests(symbol), orderType: 'MARKET', ...prices });
  await vi.waitFor(async () =>
    expect(await fetchFuturesListForTests('/account', 'positions')).toHaveLength(1),
  );
  const { find, press } = watchNotices();
  setDependenciesForTests(sandbox().origin, signedIn);
  await pass();
  // The sandbox's clock may have moved by 11 minutes. The app has to learn this before it
  // restarts, or the order would still look recent.
  syncServerTime(sandbox().clock.now());
  restart();
  for (const text of texts) await find(text);
  // Nothing may be set before the user agrees. After the press, the original 38,000 is used in
  // both cases.
  expect(await triggers()).toEqual([]);
  await press();
  await vi.waitFor(async () => expect(await triggers()).toEqual([38_000]));
});

/** Cases in which a step has nothing left to do. */
const finishedSteps: Record<string, () => Promise<unknown>> = {
  'the user has set the stop-loss of an order': async () => {
    const { id } = await placeLimit();
    // The price differs from the 38,000 in the follow-up on purpose: a stop-loss that the user
    // chose counts, whatever its price.
    await setStop(id ?? '', '36000');
    const placed = { as: 'order', form: distantOrderForTests(symbol) } as const;
    return remainingOf(exitsFollowUp, { placed, exits: [stopLoss] }, { id });
  },
  'the new stop-loss was cancelled: the old one must stay': async () => {
    const { position_id: positionId } = await openLong();
    const target = { symbol: symbol.symbol, positionSide: 'LONG', positionId } as const;
    await setManualExits(target, [{ mode: 'sl', by: 'price', value: '38000', quantity: '0.02' }]);
    const [old] = await firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));
    if (!old) throw new Error('There is no stop-loss');
    const request = { ...target, type: 'CLOSE', side: 'SELL', position_side: 'LONG' } as const;
    const kinds = { trigger_type: 'LESS_EQUAL', trigger_price_type: 'LASTPRICE' } as const;
    // No trigger order has the id in this reply, so the new stop-loss neither waits nor has
    // triggered. Cancelling the old one would leave the position without protection, so the check
    // below expects it to be still there.
    const isFinished = await runLate(
      replacedExitFollowUp,
      { request: { ...request, ...kinds }, old },
      { trigger_id: 'cancelled' },
    );
    expect(await triggers()).toEqual([38_000]);
    // Turns the handler's `true` into the word that the shared test expects. Any falsy result is
    // passed on and fails the test.
    return isFinished && 'nothing';
  },
  'the edited futures order was filled': async () => {
    const order = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH', type: 'MARKET_QTY' } as const;
    // The market order is filled at once, although `old` below still describes it as unfilled, as
    // an edit would have stored it before.
    const { id } = await firstValueFrom(postCustomOrder({ ...order, amount: '0.01' }));
    const edited = { price: '41000', amount: '0.01' };
    return remainingOf(
      editOrderFollowUp,
      { old: { ...order, id, timestamp: 0, filled: '0' }, edited, symbol, exits: [] },
      true,
    );
  },
};

test.each(Object.entries(finishedSteps))('has nothing left to do after a restart, if %s', async (_, run) =>
  expect(await run()).toBe('nothing'),
);
