/*
 * Plays through changes that stop halfway because the app closes or a response is lost, and checks
 * how the app completes them at its next start. Typically, a test makes the sandbox execute a
 * request without answering, waits until the server shows the result, and calls `restart`, which
 * empties the app's memory and subscribes to `resumeFollowUps` again. What is stored survives
 * this, so that requests and their next steps can be found. The test then compares the server's
 * state and the notices with what it expects. All tests share `sandbox` and `running`, which are
 * renewed before each one.
 */
import { defer, firstValueFrom, map, NEVER, of, type Subscription, switchMap, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { botData } from '@/bot/card/botState';
import { adjustGrid } from '@/bot/change/adjust/adjustFuturesGrid';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { commitReinvestment } from '@/bot/change/money/reinvest';
import { addFundsParams } from '@/bot/change/position/add';
import { reducePosition } from '@/bot/change/position/reduce';
import { readBot } from '@/bot/change/readBot';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, type FollowUpHandler } from '@/change/recovery/followUps';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import { ownPendingRequestsKey } from '@/change/recovery/pendingRequests';
import * as searches from '@/change/recovery/search';
import { writeStoredList } from '@/change/recovery/storedList';
import { AlertOb } from '@/component/alert/AlertOb';
import * as notices from '@/component/alert/showPersistentNotice';
import { redeem } from '@/earn/money/redeem';
import { reinvestFollowUp } from '@/earn/money/reinvest';
import { principalOf } from '@/earn/products/holdingOf';
import { earnProduct } from '@/earn/products/productQueries';
import { doStakeBatch } from '@/earn/requests/changes';
import { StakingModuleTag } from '@/earn/terms';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { fetchPosition, refetchAccount } from '@/futures/account/livePosition';
import { closeOneClickPart } from '@/futures/close/closeOneClick';
import type { Exit } from '@/futures/exits/exit';
import { exitRequestOf } from '@/futures/exits/exitOrders';
import { exitsFollowUp } from '@/futures/exits/exitsFollowUp';
import { partExitsFollowUp } from '@/futures/exits/partExitsFollowUp';
import { replacedExitFollowUp } from '@/futures/exits/replacedExit';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { removePartExit, setPartExit } from '@/futures/exits/setOneClickExits';
import { sendTrailingStop } from '@/futures/exits/useCreatePositionTrack';
import { openQuantityOf } from '@/futures/oneClick/figures';
import { fetchOneClickOrder } from '@/futures/oneClick/oneClickChanges';
import { createFutureOrder, futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { distantOrderForTests } from '@/futures/open/manual/distantOrderForTests';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { editOrderFollowUp } from '@/futures/orders/replaceOrder';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import * as triggerRequests from '@/futures/orders/triggerRequests';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { reverseWithRequest } from '@/futures/reverse/reverseManual';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { notifyUserChange } from '@/network/user/userChange';
import * as delayedOrders from '@/order/submit/confirmDelayedOrder';
import { submitOrder } from '@/order/submit/submitOrder';
import { hasNoUnknownValues } from '@/order/terms';
import { createSpotOrder } from '@/spot/orders/createSpotOrder';
import { editSpotFollowUp, editSpotOrder } from '@/spot/orders/editSpotOrder';
import { findSpotOrder } from '@/spot/orders/findSpotOrder';
import * as spotRequests from '@/spot/orders/orderRequests';
import { _convertOrderObservable, getSpotOrder } from '@/spot/orders/orderRequests';
import { sellLaterFollowUp } from '@/spot/screens/quickTrade/sellLaterFollowUp';
import { sellCoins } from '@/wallet/moveToUS/sellCoins';
import { signedIn } from '../../../sandbox/core/signedIn';
import { memeCoins } from '../../../sandbox/market/coins';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { resumeFollowUps } from './resumeFollowUps';

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

let sandbox: Sandbox;
/**
 * Holds what must be unsubscribed after a test: the account, and one entry for each start of the
 * app.
 */
let running: Subscription[] = [];
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  // The app takes its time from the sandbox, whose clock starts at a fixed moment. `afterEach`
  // sets it back to the real time, so that other tests aren't affected.
  syncServerTime(sandbox.clock.now());
  setDependenciesForTests(sandbox.origin, signedIn);
  forgetPendingChanges();
  await loadAllTexts();
  running = [customAssets.values$.subscribe()];
});
afterEach(() => {
  for (const one of running) one.unsubscribe();
  syncServerTime(Date.now());
  return sandbox.close();
});

const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5 });
/** Manual futures orders and spot orders are both sent to this path. */
const orderPath = '/futureApiHostV2/apis/fapi/v2/order';
/** The server executes the next request to this path, but the app gets no response. */
const loseNext = (path: string) => sandbox.simulate('faults', { path, kind: 'lostResponse', times: 1 });
/** Clears what the app has in memory, as a restart does, and keeps what is stored. */
const restart = (userId = signedIn.getUserId()) => {
  // The user is set before `resumeFollowUps` starts, so the search already runs for that user.
  // Subscriptions from earlier starts are not ended here, but in `afterEach`.
  setDependenciesForTests(sandbox.origin, { ...signedIn, getUserId: () => userId });
  running.push(resumeFollowUps());
};

/** Notices that are shown from now on. */
const watchNotices = () => {
  const show = vi.spyOn(notices, 'showPersistentNotice');
  // Leaves out notices that are plain texts, as `flatMap` drops the empty arrays.
  const shown = () => show.mock.calls.flatMap(([notice]) => (typeof notice === 'object' ? notice : []));
  return {
    /** Waits for a notice with this text. */
    find: (text: string) => vi.waitFor(() => expect(shown().at(-1)?.content).toContain(text), noticeTimeout),
    /** Waits for a notice with a button, and presses it. */
    press: async () => {
      // Takes the newest notice that has a button, even if one without a button was shown after
      // it. `find` above, in contrast, looks only at the very last notice.
      const findButton = () => shown().findLast(({ next }) => next)?.next;
      await vi.waitFor(() => expect(findButton()).toBeDefined(), noticeTimeout);
      findButton()?.open();
    },
  };
};
/** Requests are searched for every 5 seconds. */
const noticeTimeout = 12_000;

const openOrders = () => fetchFuturesListForTests('/orders/active', 'orders');
const triggers = async () =>
  (await firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol))).map(({ trigger_price }) =>
    Number(trigger_price),
  );

const placeWithExits = (exits: readonly Exit[], order = distantOrderForTests(symbol)) =>
  createFutureOrder(order, {
    // Only large orders need a verification.
    askUserToVerify: () => NEVER,
    confirmPrice: () => ({ about: 'price', ask: () => of(true) }),
    // The exits are handed over together with the form, so that a later start knows what to set
    // once it has found the order.
    followUp: (form) => createFollowUp(exitsFollowUp, { placed: { as: 'order', form }, exits }),
    onOutcome: () => {},
  });
/** Places an order with exits. Its response is lost. */
const loseOrder = async (exits: readonly Exit[]) => {
  // The fault has to be in place before the order is sent, and it applies to one request only.
  await loseNext(orderPath);
  // Isn't awaited, because the app gets no response and is still looking for the order when the
  // test goes on. The wait below asks the server instead.
  void placeWithExits(exits);
  await vi.waitFor(async () => expect(await openOrders()).toHaveLength(1));
};

test('sets the take-profit and stop-loss of a lost order after a restart, once, and for its own user only', async () => {
  await loseOrder([
    { mode: 'tp', by: 'price', value: '45000' },
    { mode: 'sl', by: 'price', value: '38000' },
  ]);

  // Another user on the same device must not get the exits of this order, though its request is
  // still stored.
  restart(of('another user'));
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(await triggers()).toEqual([]);

  // The response to the stop-loss is lost, too, and the app is closed again.
  // With "?", the prefix matches only requests that create a trigger order.
  await loseNext('/futureApiHostV2/smart_trigger?');
  restart();
  // Both are set, although the app got no response to one of them. The next start has to find out
  // from the server that it exists.
  await vi.waitFor(async () => expect(await triggers()).toHaveLength(2));
  restart();
  // Enough time to set them twice by mistake.
  await new Promise((resolve) => setTimeout(resolve, 3000));
  restart();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  // `toSorted` compares the prices as text, which gives the right order here because both have
  // five digits.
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
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  return order;
};
const setStop = (orderId: string, value: string) =>
  setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', orderId }, [
    { mode: 'sl', by: 'price', value, quantity: '0.01' },
  ]);

const openLong = async () => {
  const order = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const;
  // A market order is filled at once, so the account lists the position right afterwards. Its id
  // is then used to load the full position.
  await firstValueFrom(postCustomOrder({ ...order, type: 'MARKET_QTY', amount: '0.02' }));
  const [row] = await fetchFuturesListForTests('/account', 'positions');
  const position = await fetchPosition(String(row?.position_id));
  if (!position) throw new Error('There is no position');
  return position;
};

const moveStopLoss = async () => {
  const { position_id: positionId } = await openLong();
  const target = { symbol: symbol.symbol, positionSide: 'LONG', positionId } as const;
  const exit = { mode: 'sl', by: 'price', value: '38000', quantity: '0.02' } as const;
  await setManualExits(target, [exit]);
  const [old] = await firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));
  // Returns the move instead of making it, so that a test can lose the response to the move alone.
  return () =>
    replaceManualExits(target, [{ ...exit, value: '35000', id: old?.trigger_id }], {
      displayedIds: [old?.trigger_id ?? ''],
      openQuantity: async () => new SafeDecimal('0.02'),
    });
};
const moveTrailingStop = async () => {
  const position = await openLong();
  // Without `old`, this sets a first trailing stop. With it, the new one replaces `old`.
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
  // `prepare` creates a trigger order itself, on the same path. It has to end before the fault is
  // set, or its own response would be lost.
  const move = await prepare();
  await loseNext('/futureApiHostV2/smart_trigger?');
  void move();
  const exits = () => firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));
  // The new exit is set before the old one is cancelled, so both exist for a while and the
  // position stays covered. The app is stopped here, when it doesn't know yet that the new one was
  // accepted.
  await vi.waitFor(async () => expect(await exits()).toHaveLength(2));
  restart();
  await vi.waitFor(async () => expect(await exits()).toMatchObject([moved]));
});

/** Places an order with a stop-loss and edits it. Loses the response of `path`, and waits until only `remaining` is open. */
const loseEdit = async (path: string, remaining: readonly object[]) => {
  await placeLimit();
  const shown = await latestOrder();
  // The old order gets a stop-loss of 35,000, which an edit has to carry over to the order that
  // replaces it.
  await setStop(shown.id, '35000');
  await refetchAccount();
  // Set only now, as `placeLimit` above also sends its order to `orderPath` and would use up the
  // fault.
  await loseNext(path);
  const answers = { confirm: () => of(true), askUserToVerify: () => NEVER };
  void editOrder(shown, { price: '41000', amount: '0.01' }, symbol, answers);
  // `remaining` tells how far the edit got: an empty list if the old order is cancelled and the
  // new one isn't placed yet, or the order at 41,000 if it is.
  await vi.waitFor(async () => expect(await openOrders()).toMatchObject(remaining));
};

const stopLoss = { mode: 'sl', by: 'price', value: '38000' } as const;
/** Each loses the response to an order with a stop-loss, and then sets a different stop-loss on another device. */
const stopsFromElsewhere = {
  'an open order': async () => {
    await loseOrder([stopLoss]);
    await setStop((await latestOrder()).id, '36000');
  },
  'an edited order': async () => {
    await loseEdit(orderPath, [{ price: '41000' }]);
    await setStop((await latestOrder()).id, '36000');
  },
  'a filled order': async () => {
    const curPrice = await firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));
    const prices = { curPrice, markPrice: curPrice, price: undefined };
    await loseNext(orderPath);
    // Starts from the distant order and overrides its type and prices, so that it is filled at
    // once and becomes a position.
    void placeWithExits([stopLoss], { ...distantOrderForTests(symbol), orderType: 'MARKET', ...prices });
    const positions = () => fetchFuturesListForTests('/account', 'positions');
    await vi.waitFor(async () => expect(await positions()).toHaveLength(1));
    const [position] = await positions();
    // After the order is filled, the exit belongs to the position, so the position's id is used
    // instead of the order's.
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
    // The notice shows that the follow-up has ended. Without this wait, the check below could pass
    // before the app has done anything.
    await find('stop-loss saved');
    expect(await triggers()).toEqual([36_000]);
  },
);

test('sets no second stop-loss when the user repeats a lost order, if another device has set one', async () => {
  const { find } = watchNotices();
  // The app isn't restarted in this test: the follow-ups run while the user places the order a
  // second time.
  running.push(resumeFollowUps());
  // The search for the order times out.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  await loseNext(orderPath);
  // The order is on the server, but the app can't tell, as its search was made to find nothing.
  expect(await placeWithExits([stopLoss])).toMatchObject({ status: 'unknown' });
  await setStop((await latestOrder()).id, '36000');
  // The same order with the same exits. The app gets a clear result this time, and the follow-up
  // has to notice the stop-loss of 36,000 instead of adding one at 38,000.
  expect(await placeWithExits([stopLoss])).toMatchObject({ status: 'accepted' });
  await find('stop-loss saved');
  expect(await triggers()).toEqual([36_000]);
});

test('notifies the user after a restart if the money of a lost redemption has not been invested again', async () => {
  // The test starts at midnight UTC, around which earn products accept no transactions for a minute.
  sandbox.clock.shift(minute);
  syncServerTime(sandbox.clock.now());
  const { find } = watchNotices();
  const tag = StakingModuleTag.fsArbitrageV2;
  // `staleTime: 0` makes the query ask the server instead of using a cached product.
  const seen = await queries.fetch({ ...earnProduct(tag, '311'), staleTime: 0 });
  const lineOf = (id: string) => ({ product: { product_id: id, coin: 'USDT' }, amount: '150' });
  // Moves 150 USDT from part 313 of the portfolio to part 314.
  const change = { lines: [lineOf('313')], reinvestedLines: [lineOf('314')] };
  // Only the redemption loses its response. The investment is the next step, which the app hasn't
  // begun when it is closed.
  await loseNext('/stakingHost/unstake');
  void redeem({ tag, displayedProduct: seen, portfolioId: '311', ...change, onOutcome: () => {} });
  const held = async () => {
    const { composite_products: parts } = await queries.fetch({ ...earnProduct(tag, '311'), staleTime: 0 });
    return parts?.map((part) => principalOf(part).toNumber());
  };
  // Parts 312, 313 and 314: the second one was redeemed, but its money is not yet invested in the third.
  await vi.waitFor(async () => expect(await held()).toEqual([300, 0, 0]));
  // Another device invests less in the same part.
  const other = { product_id: '314', coin: 'USDT', amount: '20', unique_id: 'another device', repeat: false };
  // 20 USDT is not the missing 150, so the follow-up must not take it for the reinvestment.
  await firstValueFrom(doStakeBatch({ module_tag: tag, unique_id: 'another batch', orders: [other] }));
  restart();
  await find('The money has been redeemed');
});

/** Buys a coin that is to be sold later. The response to the purchase is lost. Returns the coin's orders, newest first. */
const losePurchase = async () => {
  const coin = memeCoins[0]?.name ?? '';
  const meme = pairForTests(`${coin}/USDT`, { amount: 4, precisionCost: 2, precision: 8 });
  const purchase = { symbol: meme, side: 'BUY', orderType: 'MARKET', amount: '50', curPrice: 1 } as const;
  // The user has had such coins before.
  await firstValueFrom(createSpotOrder(purchase));
  // Set after the first purchase, which has to complete normally.
  await loseNext(orderPath);
  void submitOrder({
    lockKey: 'spot/order/lost',
    pair: undefined,
    kind: 'spot.quickTrade',
    choice: purchase,
    precondition: noPrecondition('the test confirms nothing'),
    send: createSpotOrder,
    find: findSpotOrder,
    followUp: (order) => createFollowUp(sellLaterFollowUp, order),
  });
  const orders = async () => {
    const pair = { base: coin, quote: 'USDT' };
    // Open orders come from one query and ended ones from another. The open ones are put first, so
    // a new sale leads the list.
    const lists = [true, false].map((isOpen) => firstValueFrom(_convertOrderObservable(pair, isOpen)));
    return (await Promise.all(lists)).flat().map(({ exchangeCustomOrder }) => exchangeCustomOrder);
  };
  await vi.waitFor(async () => expect(await orders()).toHaveLength(2));
  return { meme, orders };
};

test('puts the coins of a lost purchase on sale after a restart', async () => {
  const { orders } = await losePurchase();
  restart();
  // The new sale, and the two purchases.
  await vi.waitFor(async () => expect(await orders()).toMatchObject([{ side: 'sell' }, {}, {}]));
});

test('puts no older coins on sale after a restart, if another device has sold the bought ones', async () => {
  const { press } = watchNotices();
  const { meme, orders } = await losePurchase();
  // Another device sells most of the bought coins.
  const amount = new SafeDecimal((await orders())[0]?.filled_amount ?? 0).times(0.9).toFixed(4);
  await firstValueFrom(
    createSpotOrder({ symbol: meme, side: 'SELL', orderType: 'MARKET', amount, curPrice: 1 }),
  );
  restart();
  // The app doesn't sell by itself here, but waits for the user to press the button, because most
  // of the bought coins are gone.
  await press();
  // Two purchases, the sale by the other device, and one sale of what is left.
  await vi.waitFor(async () => expect(await orders()).toHaveLength(4));
});

test('offers to open the other position after a restart, if only the old one was closed', async () => {
  const order = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const;
  await firstValueFrom(postCustomOrder({ ...order, type: 'MARKET_QTY', amount: '0.02' }));
  const [position] = await fetchFuturesListForTests('/account', 'positions');
  const sell = { ...order, side: 'SELL', type: 'MARKET_QTY', amount: '0.02' } as const;
  // Applies to the first of the two orders, so the position is closed but the app doesn't learn of
  // it.
  await loseNext(orderPath);
  // The first order closes the position, the second one opens the other.
  void reverseWithRequest(
    String(position?.position_id),
    [sell, sell],
    () => NEVER,
    () => {},
  );
  // An empty list proves that the first order was executed, and that the second one has not opened
  // a position yet.
  await vi.waitFor(async () => expect(await fetchFuturesListForTests('/account', 'positions')).toEqual([]));
  const { press } = watchNotices();
  restart();
  await press();
  await vi.waitFor(async () =>
    expect(await fetchFuturesListForTests('/account', 'positions')).toMatchObject([
      { position_side: 'SHORT' },
    ]),
  );
  expect(AlertOb).toHaveBeenCalledOnce();
});

test('offers to place the new spot order after a restart, if only the old one was cancelled', async () => {
  const pair = pairForTests('BTC/USDT', { amount: 6 });
  const order = { symbol: pair, side: 'BUY', orderType: 'LIMIT', price: '40000', curPrice: 1 } as const;
  const { id } = await firstValueFrom(createSpotOrder({ ...order, amount: '0.01' }));
  const shown = await firstValueFrom(getSpotOrder(pair.symbol, id));
  if (!shown) throw new Error('There is no order');
  const confirmDelayed = vi.spyOn(delayedOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
  // Kept before the spy replaces it, as the replacement calls the real function to cancel the
  // order on the server.
  const { cancelCustomOrder } = spotRequests;
  // The order is cancelled, but the response is lost.
  vi.spyOn(spotRequests, 'cancelCustomOrder').mockImplementation((one) =>
    cancelCustomOrder(one).pipe(switchMap(() => throwError(() => ({ isUnknown: true })))),
  );
  void editSpotOrder(
    shown,
    { price: '41000', amount: '0.02' },
    { symbol: pair, available: 1000, askUserToVerify: () => NEVER },
  );
  const isRunning = async () => (await firstValueFrom(getSpotOrder(pair.symbol, id)))?.isRunning;
  // Goes on when the server shows the old order as ended. The new one has not been placed, since
  // the app got an unclear result for the cancellation.
  await vi.waitFor(async () => expect(await isRunning()).toBe(false));
  const { press } = watchNotices();
  restart();
  await press();
  const open = () => firstValueFrom(_convertOrderObservable({ base: 'BTC', quote: 'USDT' }, true));
  await vi.waitFor(async () =>
    expect((await open())[0]).toMatchObject({ exchangeCustomOrder: { price: 41_000, amount: 0.02 } }),
  );
  expect(confirmDelayed).toHaveBeenCalledOnce();
});

/** Sells XRP for BTC. The BTC is sold for USDT only after `release` is called, as that order needs the received amount. */
const sellThroughBtc = async () => {
  const confirmSale = vi.spyOn(delayedOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
  const pairOf = (name: string) => pairForTests(name, { amount: 4 });
  const endedOrders = async (base: string, quote: string) =>
    (await firstValueFrom(_convertOrderObservable({ base, quote }, false))).map(
      ({ exchangeCustomOrder }) => exchangeCustomOrder,
    );
  // Counts the ended orders that the account already has for this pair, so that `soldAmounts` can
  // leave them out.
  const { length: earlier } = await endedOrders('BTC', 'USDT');
  const pairs = new Map(['XRP/BTC', 'BTC/USDT'].map((name) => [name, pairOf(name)]));
  // Holds back an answer about the first sale, which the app needs before it can size the second
  // one.
  const release = holdResponse('/?symbol=XRP/BTC');
  void sellCoins([{ coin: 'XRP', amount: '1500', worth: '0' }], pairs, of(true), () => {});
  await release.held;
  // The received BTC is the value of this sale minus its fee. With a value of 0.03 and a fee of
  // 0.00003, that is 0.02997, which becomes 0.0299 with four decimals.
  const [sale] = await endedOrders('XRP', 'BTC');
  return {
    confirmSale,
    release,
    btc: pairOf('BTC/USDT'),
    // Rounded down to the pair's decimals.
    received: new SafeDecimal(sale?.filled_value ?? 0).minus(sale?.fee ?? 0).toDecimalPlaces(4, 1),
    /** Sold amounts of BTC, newest first. */
    soldAmounts: async () => {
      const orders = await endedOrders('BTC', 'USDT');
      // With three earlier orders and five now, this keeps the first two, which are the new ones.
      return orders.slice(0, orders.length - earlier).map(({ amount }) => amount);
    },
  };
};

// The fraction of the received coins that another device sells, and when: before the app asks the user to confirm the second
// sale, or while the question is shown.
test.each([
  ['all of the received coins', 0, 'before'],
  ['only what another device has left of the received coins', 0.5, 'before'],
  ['nothing, as another device has sold the received coins,', 1, 'before'],
  ['nothing, as another device sells the received coins during the question,', 1, 'during'],
])('sells %s after a restart between the two sales of a coin', async (_, shareSoldElsewhere, time) => {
  const { confirmSale, release, btc, received, soldAmounts } = await sellThroughBtc();
  // Rounded down as well. If 0.0299 was received and half of it is sold, this is 0.0149, and 0.015
  // remains.
  const soldElsewhere = received.times(shareSoldElsewhere).toDecimalPlaces(4, 1).toNumber();
  const order = { symbol: btc, side: 'SELL', orderType: 'MARKET', curPrice: 1 } as const;
  const sellElsewhere = () => createSpotOrder({ ...order, amount: String(soldElsewhere) });
  // The other device's sale takes place while the question is open: `defer` creates it when the
  // app subscribes, and the answer comes after the order.
  if (time === 'during') confirmSale.mockImplementation(() => defer(sellElsewhere).pipe(map(() => true)));
  else if (soldElsewhere) await firstValueFrom(sellElsewhere());
  const { press } = watchNotices();
  restart();
  // Released after the restart, so the response goes to the run of the app that has ended, and the
  // new start has to find out the state by itself.
  release();
  const remaining = received.minus(soldElsewhere).toNumber();
  // A question is expected unless the coins were already gone before the app could ask.
  if (remaining || time === 'during') await press();
  // Newest first, without zeros. For a share of 0, this is only the app's own sale; for 0.5, the
  // app's sale followed by the other device's; for 1, only the other device's.
  const expected = [remaining, soldElsewhere].filter(Boolean);
  await vi.waitFor(async () => expect(await soldAmounts()).toEqual(expected));
  // Enough time to sell them twice by mistake.
  await new Promise((resolve) => setTimeout(resolve, 1000));
  restart();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(await soldAmounts()).toEqual(expected);
  expect(confirmSale).toHaveBeenCalledTimes(remaining || time === 'during' ? 1 : 0);
});

test('reports the second sale of a coin after a restart, if its response was lost', async () => {
  const { find } = watchNotices();
  const { confirmSale, release, received, soldAmounts } = await sellThroughBtc();
  await loseNext('/velkorSpotApiHost/order/');
  // There was no restart yet, so the running app goes on to the second sale by itself. That is why
  // no confirmation is expected at the end.
  release();
  await vi.waitFor(async () => expect(await soldAmounts()).toHaveLength(1));
  restart();
  await find('Sold. The USDT is in your spot account.');
  // One sale of the full received amount, so the restart didn't send it again.
  expect(await soldAmounts()).toEqual([received.toNumber()]);
  expect(confirmSale).not.toHaveBeenCalled();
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
    // After a lost cancellation, the app has to ask before it places the new order. If only the
    // response to the new order was lost, the order is there already and the app just reports it.
    await (questions ? press() : find('Order placed'));
    await vi.waitFor(async () => expect(await openOrders()).toMatchObject([{ price: '41000', qty: '0.01' }]));
    // The stop-loss of 35,000 belonged to the old order, so the app has set it again for the new
    // one.
    await vi.waitFor(async () => expect(await triggers()).toEqual([35_000]));
    expect(confirmDelayed).toHaveBeenCalledTimes(questions);
  },
);

const openOneClickWithPartExit = async () => {
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const terms = { symbol, side: 'BUY', leverage: 10, mode: 'Market' } as const;
  const outcome = await openOneClick(
    { ...terms, investInfo: { invest: '100' }, available: '1000' },
    () => {},
  );
  if (outcome.status !== 'accepted') throw new Error('There is no position');
  const { hm_order_id: id } = outcome.reply;
  const exit = { mode: 'sl', by: 'percent', value: '20', quantity: '0.005' } as const;
  await setPartExit(await fetchOneClickOrder(id), exit, () => {});
  // Loaded again to get the id of the exit, which didn't exist before the call above.
  const position = await fetchOneClickOrder(id);
  // The data that `partExitsFollowUp` needs later. The quantity is positive for both directions,
  // because of `abs`.
  const exits = {
    positionId: id,
    exitIds: (position.partExits ?? []).flatMap((part) => part.id ?? []),
    pair: 'BTC/USDT',
    openQuantity: openQuantityOf(position).abs().toFixed(),
  };
  return { position, exits };
};

test('offers after a restart to cancel the exits of parts, if the response to a partial close was lost', async () => {
  const { position, exits } = await openOneClickWithPartExit();
  const { press } = watchNotices();
  await loseNext(`/tradingBotApiHost/futures_lite/${exits.positionId}/liquidate`);
  const followUp = createFollowUp(partExitsFollowUp, exits);
  // Awaited, so the app has finished its attempt before the restart. The closed quantity is the
  // same as that of the exit.
  await closeOneClickPart(position, '0.005', () => {}, { followUp });
  restart();
  const partExits = async () => (await fetchOneClickOrder(exits.positionId)).partExits;
  expect(await partExits()).toHaveLength(1);
  await press();
  await vi.waitFor(async () => expect(await partExits()).toEqual([]));
});

const ignoreOutcome = () => {};
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const readLatestBot = async (reference: { id: string; orderType: string }) => {
  const bot = await firstValueFrom(readBot(reference));
  if (!bot) throw new Error('The bot is gone');
  return bot;
};
const startBot = async (request: OrderRequest) => {
  const { orderId: id = '', orderType } = await firstValueFrom(createOrder(request));
  return readLatestBot({ id, orderType });
};
/** Publishes the current price to the app, and returns it multiplied by `factor`. */
const botPriceAt = async (factor: number) => {
  const { base: b, quote: q } = perpetual;
  const p = await firstValueFrom(querySymbolTicker(b, q));
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
  return String(Math.round(p * factor));
};
/** Starts a futures grid, and sets its stop-loss after a profit. */
const startGridWithStop = async (stop: StopResult) => {
  const range = {
    top: await botPriceAt(1.4),
    bottom: await botPriceAt(0.6),
    row: 20,
    grid_type: 'geometric',
  };
  const grid = { ...perpetual, ...range, trend: 'long', leverage: '2', quote_investment: '600' };
  const bot = await startBot({ gridProParam: { type: 'future_grid_v4', ...grid } });
  // Raises the price so that the long grid has a profit before the stop-loss is set. The call
  // below then publishes the new price, and its result isn't needed.
  await sandbox.movePrice('BTC', 1.08);
  await botPriceAt(1);
  await changeStop(bot, 'stop-loss', stop, () => undefined, ignoreOutcome);
  return readLatestBot(bot);
};
const stopAt = async (factor: number) => ({ stop_type: 'price', price: await botPriceAt(factor) }) as const;

/** Changes of a grid that remove its stop-loss first. */
const changesWithoutStop = {
  'Reinvest the profit': {
    path: 'adjust_params',
    start: () => startGridWithStop({ stop_type: 'profit_ratio', price: '0.005' }),
    // `true`: the user has agreed to remove the stop-loss.
    change: (bot: ExchangeOrder) => commitReinvestment(bot, true, ignoreOutcome),
  },
  'Add money': {
    path: 'adjust_params',
    // `stopAt` runs before the grid starts, so its 0.9 refers to the price before the rise of 8%.
    // The condition of 0.8 below refers to the price after it: 0.8 × 1.08 = 0.864 of the first
    // price. It lies below the stop-loss, which is why the two conflict.
    start: async () => startGridWithStop(await stopAt(0.9)),
    change: async (bot: ExchangeOrder) => {
      const addition = addFundsParams(bot, { investment: '100', condition: await botPriceAt(0.8) });
      return adjustGrid(bot, addition, ignoreOutcome, { conflictingStop: 'stop-loss' });
    },
  },
  Reduce: {
    path: 'reduce',
    start: async () => startGridWithStop(await stopAt(0.9)),
    change: async (bot: ExchangeOrder) => {
      const reduction = { amount: '0.001', condition: await botPriceAt(0.8) };
      const risks = { conflictingStop: 'stop-loss' } as const;
      return reducePosition(bot, reduction, () => of(true), ignoreOutcome, risks);
    },
  },
};

/** Closes the app during a change. `release` ends a request that a test has delayed. */
const restartDuring = async (change: Promise<unknown>, release?: () => void) => {
  // Clears the data of the running app before the response is released, so that the app can't
  // handle it as usual.
  notifyUserChange();
  release?.();
  // All tests have bots with the same ids, so a running change would block those of the next test.
  await change;
  restart();
};

test.each(
  Object.entries(changesWithoutStop).flatMap(([name, about]) =>
    [false, true].map((hasArrived) => ({ name, hasArrived, ...about })),
  ),
)(
  'reports after a restart that a stop-loss was removed in vain, unless the change arrived: $name (arrived: $hasArrived)',
  async ({ name, hasArrived, path, start, change }) => {
    const bot = await start();
    // Makes sure that there is a stop-loss to lose. Otherwise, the wait for its removal would pass
    // at once.
    expect(Number(botData(bot).loss_stop)).toBeGreaterThan(0);
    const showNotice = vi.spyOn(notices, 'showPersistentNotice');
    // Used for both ways to interrupt the change: `holdResponse` gets it as it is, the sandbox
    // with the host's path in front.
    const address = `/future_grid_v4/${bot.id}/${path}/`;
    if (!hasArrived)
      await sandbox.simulate('faults', { path: `/tradingBotApiHost${address}`, kind: 'drop', times: 1 });
    // The app is closed before it gets the response, or during the search for a lost request.
    const release = hasArrived ? holdResponse(address) : undefined;
    const changing = change(bot);
    await release?.held;
    await vi.waitFor(async () => expect(botData(await readLatestBot(bot)).loss_stop).toBeFalsy(), 5000);
    await restartDuring(changing, release);
    // Enough time for a needless notice.
    if (hasArrived) await new Promise((resolve) => setTimeout(resolve, 1500));
    const message = { title: `BTC/USDT · ${name}`, content: expect.stringContaining('was taken off') };
    const findNotice = () => {
      // Plain texts only warn of unanswered changes in earlier tests, whose bots had the same id.
      const shown = showNotice.mock.calls.flatMap(([notice]) => (typeof notice === 'string' ? [] : notice));
      // `toMatchObject` compares the lengths, too: an empty list means that no notice was shown,
      // and otherwise there must be exactly one.
      expect(shown).toMatchObject(hasArrived ? [] : [message]);
    };
    // For an arrived change, the first check passes at once if nothing was shown, so the test
    // relies on the fixed wait above. For a lost one, the notice can take several seconds.
    await vi.waitFor(findNotice, 10_000);
  },
);

test('offers after a restart to change the coins of a basket, if only its new rule was set', async () => {
  const coins = (bitcoin: string, ether: string) => [
    { base: 'BTC', percent: bitcoin },
    { base: 'ETH', percent: ether },
  ];
  const rule = (rebalance_param: string) => ({
    rebalance_enabled: true,
    rebalance_trigger_type: 'threshold',
    rebalance_param,
  });
  const bot = await startBot({
    smartRebalance: { quote: 'USDT', investment: '200', portfolio: coins('0.9', '0.1'), ...rule('0.01') },
  });
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  const path = `/TRADE_HOST/orders/smart_rebalance/${bot.id}/update_portfolio`;
  await sandbox.simulate('faults', { path, kind: 'drop', times: 1 });
  // Two steps: the rule changes from 0.01 to 0.03, and the shares from 0.9 and 0.1 to 0.5 each.
  // Only the request for the shares is dropped.
  const changing = changeBasket(bot, { portfolio: coins('0.5', '0.5'), rule: rule('0.03') });
  const basket = async () => (await readLatestBot(bot)).exchangeSROrder;
  await vi.waitFor(async () => expect((await basket())?.rebalanceParam).toBe('0.03'), 5000);
  await restartDuring(changing);
  // The request that the notice's button sends must not be dropped.
  sandbox.faults.clear();
  await vi.waitFor(() => expect(showNotice).toHaveBeenCalledOnce(), 5000);
  const [notice] = showNotice.mock.calls[0] ?? [];
  expect(notice).toMatchObject({ title: 'BTC, ETH · Coins and shares' });
  if (typeof notice === 'object') notice.next?.open();
  await vi.waitFor(
    async () => expect((await basket())?.coins.map(({ percent }) => Number(percent))).toEqual([0.5, 0.5]),
    5000,
  );
});

/** Runs a step whose request was found after a restart. */
const runLate = <Data, Reply>(handler: FollowUpHandler<Data, Reply>, data: Data, reply: Reply) =>
  handler.run?.(data, {
    reply,
    since: 0,
    isLate: true,
    completed: [],
    // Progress isn't recorded, so each call runs the step from its beginning.
    complete: async () => {},
    followUp: createFollowUp(handler, data),
  });

test('cancels the old stop-loss of a part after a restart, if the new one has closed that part', async () => {
  const { position_id: positionId } = await openLong();
  const target = { symbol: symbol.symbol, positionSide: 'LONG', positionId } as const;
  // Each stop-loss covers 0.01, half of the position, so that closing one part leaves the other
  // open.
  const partStop = (value: string) => ({ mode: 'sl', by: 'price', value, quantity: '0.01' }) as const;
  await setManualExits(target, [partStop('38000')]);
  const [old] = await firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));
  const [created] = await setManualExits(target, [partStop('65000')]);
  if (!old || created?.status !== 'accepted') throw new Error('There is no stop-loss');
  // The price falls below 65,000 but stays above 38,000. So the new stop-loss fires and closes its
  // half, while the old one is left waiting.
  await sandbox.movePrice('BTC', 0.9);
  expect(await triggers()).toEqual([38_000]);
  const request = exitRequestOf(target, partStop('65000'));
  // The new stop-loss is no longer pending, but it did its work, so the old one has to go. `true`
  // means that the step is done.
  expect(await runLate(replacedExitFollowUp, { request, old }, created.reply)).toBe(true);
  expect(await triggers()).toEqual([]);
});

test('sets the stop-loss of an order that an earlier version of the app has stored', async () => {
  const { id } = await placeLimit();
  const key = await ownPendingRequestsKey(futuresOrderLockKey(symbol.symbol));
  // Changes to the follow-up's data have to keep this shape readable, since a device can still
  // hold such an entry.
  const placed = { as: 'order', form: distantOrderForTests(symbol) } as const;
  const sent = { id: 'earlier', since: 0, time: sandbox.clock.now(), key, kind: 'futures.exits' };
  const list = `followUps${await ownPendingRequestsKey('')}`;
  // Written before `resumeFollowUps` starts, so that the first search already finds it. The entry
  // holds the reply with the order's id, for which the exits are then set.
  await writeStoredList(list, [{ ...sent, data: { placed, exits: [stopLoss] }, reply: { id } }]);
  running.push(resumeFollowUps());
  await vi.waitFor(async () => expect(await triggers()).toEqual([38_000]));
});

test.each([
  ['was sent long ago', () => sandbox.clock.shift(11 * minute), ['Set now: Stop-loss 38,000']],
  [
    'has a stop-loss that the price has passed',
    () => sandbox.movePrice('BTC', 0.5),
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
  // Closes the app before the time or the price changes, so that it can't complete the step while
  // the order is still fresh.
  setDependenciesForTests(sandbox.origin, signedIn);
  await pass();
  // Passes the shifted clock on to the app, which otherwise couldn't tell that the order is 11
  // minutes old. In the other case, only the price has changed.
  syncServerTime(sandbox.clock.now());
  restart();
  for (const text of texts) await find(text);
  expect(await triggers()).toEqual([]);
  await press();
  await vi.waitFor(async () => expect(await triggers()).toEqual([38_000]));
});

/** What remains of a step whose request was found after a restart. */
const remainingOf = async <Data, Reply>(handler: FollowUpHandler<Data, Reply>, data: Data, reply: Reply) =>
  handler.remaining?.(data, { reply, since: 0, completed: [] });

/** Cases in which a step has nothing left to do. */
const finishedSteps: Record<string, () => Promise<unknown>> = {
  'the user has set the stop-loss of an order': async () => {
    const { id } = await placeLimit();
    // The price differs from the 38,000 of the follow-up, but nothing is left to do, since the
    // order already has a stop-loss.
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
    // The request for a new stop-loss, whose reply below names a trigger order that isn't on the
    // server. The follow-up must not take this for a stop-loss that has fired, and cancel the old
    // one.
    const request = { ...target, type: 'CLOSE', side: 'SELL', position_side: 'LONG' } as const;
    const kinds = { trigger_type: 'LESS_EQUAL', trigger_price_type: 'LASTPRICE' } as const;
    const isFinished = await runLate(
      replacedExitFollowUp,
      { request: { ...request, ...kinds }, old },
      { trigger_id: 'cancelled' },
    );
    // The result alone isn't enough: cancelling the old stop-loss would leave the position without
    // one.
    expect(await triggers()).toEqual([38_000]);
    // Turns the `true` of a finished step into the word that the shared check expects.
    return isFinished && 'nothing';
  },
  'the exits of parts were cancelled': async () => {
    const { position, exits } = await openOneClickWithPartExit();
    // Once the exits in `exitIds` are gone, there is nothing to offer, though the result of the
    // close is unclear.
    for (const id of exits.exitIds) await removePartExit(position, id, () => {});
    return remainingOf(partExitsFollowUp, exits, 'unclear');
  },
  'the redeemed money was invested': () => {
    const order = { product_id: '313', coin: 'USDT', amount: '150' };
    // As `since` is 0, earlier investments of the demo account count as the reinvestment.
    const reinvestment = { compositeId: '311', redeemed: order, next: [order], since: 0 };
    return remainingOf(reinvestFollowUp, reinvestment, true);
  },
  'the edited spot order was filled': async () => {
    const pair = pairForTests('BTC/USDT', { amount: 6 });
    // Above the market price, so that the order is filled at once.
    const order = { symbol: pair, side: 'BUY', orderType: 'LIMIT', price: '90000', curPrice: 1 } as const;
    const { id } = await firstValueFrom(createSpotOrder({ ...order, amount: '0.01' }));
    const edited = { price: '41000', amount: '0.01' };
    // Hands over the id of an order that has been filled. Placing the edited one now would buy
    // another 0.01 BTC.
    return remainingOf(editSpotFollowUp, { old: { id, symbol: pair.symbol }, edited, symbol: pair }, true);
  },
  'the edited futures order was filled': async () => {
    const order = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH', type: 'MARKET_QTY' } as const;
    // A market order is filled at once, so the edit comes too late and the new order must not be
    // placed.
    const { id } = await firstValueFrom(postCustomOrder({ ...order, amount: '0.01' }));
    const edited = { price: '41000', amount: '0.01' };
    return remainingOf(
      editOrderFollowUp,
      { old: { ...order, id, timestamp: 0, filled: '0' }, edited, symbol, exits: [] },
      true,
    );
  },
};

// Each case prepares its own state and returns its result, so a new case needs only an entry in
// `finishedSteps`.
test.each(Object.entries(finishedSteps))('has nothing left to do after a restart, if %s', async (_, run) =>
  expect(await run()).toBe('nothing'),
);
