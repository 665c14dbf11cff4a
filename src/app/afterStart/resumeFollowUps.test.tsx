import { firstValueFrom, NEVER, of, type Subscription, switchMap, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp } from '@/change/recovery/followUps';
import { AlertOb } from '@/component/alert/AlertOb';
import * as notices from '@/component/alert/showPersistentNotice';
import { redeem } from '@/earn/money/redeem';
import { principalOf } from '@/earn/products/holdingOf';
import { earnProduct } from '@/earn/products/productQueries';
import { StakingModuleTag } from '@/earn/terms';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { fetchPosition, refetchAccount } from '@/futures/account/livePosition';
import { exitsFollowUp } from '@/futures/exits/exitsFollowUp';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { sendTrailingStop } from '@/futures/exits/useCreatePositionTrack';
import { createFutureOrder } from '@/futures/open/manual/createFutureOrder';
import { distantOrderForTests } from '@/futures/open/manual/newTriggerOrderForTests';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { reverseWithRequest } from '@/futures/reverse/reverseManual';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import * as spotRequests from '@/order/spot/orderRequests';
import { _convertOrderObservable, getSpotOrder } from '@/order/spot/orderRequests';
import * as heldOrders from '@/order/submit/confirmDelayedOrder';
import { submitOrder } from '@/order/submit/submitOrder';
import { hasNoUnknownValues } from '@/order/terms';
import { editSpotOrder } from '@/spot/orders/editSpotOrder';
import { createSpotOrder, findSpotOrder } from '@/spot/orders/spotOrder';
import { sellLaterFollowUp } from '@/spot/screens/quickTrade/sellLaterFollowUp';
import { signedIn } from '../../../sandbox/core/signedIn';
import { memeCoins } from '../../../sandbox/market/coins';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { resumeFollowUps } from './resumeFollowUps';

vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

let sandbox: Sandbox;
let running: Subscription[] = [];
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  syncServerTime(sandbox.clock.now());
  setDependenciesForTests(sandbox.origin, signedIn);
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
  setDependenciesForTests(sandbox.origin, { ...signedIn, getUserId: () => userId });
  running.push(resumeFollowUps());
};

const openOrders = () => fetchFuturesListForTests('/orders/active', 'orders');
const triggers = async () =>
  (await firstValueFrom(queryPendingTriggers(symbol.symbol))).map(({ trigger_price }) =>
    Number(trigger_price),
  );

test('sets the take-profit and stop-loss of a lost order after a restart, once, and for its own user only', async () => {
  const exits = [
    { mode: 'tp', by: 'price', value: '45000', closesAll: true },
    { mode: 'sl', by: 'price', value: '38000', closesAll: true },
  ] as const;
  await loseNext(orderPath);
  void createFutureOrder(distantOrderForTests(symbol), {
    verify: () => NEVER,
    confirmPrice: () => ({ about: 'price', ask: () => of(true) }),
    followUp: (form, reportLate) =>
      createFollowUp(
        exitsFollowUp,
        { placed: { as: 'order', form }, exits, isByValue: false },
        { reportLate },
      ),
    onOutcome: () => {},
  });
  await vi.waitFor(async () => expect(await openOrders()).toHaveLength(1));

  restart(of('another user'));
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(await triggers()).toEqual([]);

  // The response to the stop-loss is lost, too, and the app is closed again.
  // With "?", the prefix matches only requests that create a trigger order.
  await loseNext('/futureApiHostV2/smart_trigger?');
  restart();
  await vi.waitFor(async () => expect(await triggers()).toHaveLength(2));
  restart();
  // Enough time to set them twice by mistake.
  await new Promise((resolve) => setTimeout(resolve, 3000));
  restart();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect((await triggers()).toSorted()).toEqual([38_000, 45_000]);
});

const openLong = async () => {
  const order = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const;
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
  const [old] = await firstValueFrom(queryPendingTriggers(symbol.symbol));
  return () =>
    replaceManualExits(target, [{ ...exit, value: '35000', id: old?.trigger_id }], {
      displayedIds: [old?.trigger_id ?? ''],
      held: async () => new SafeDecimal('0.02'),
    });
};
const moveTrailingStop = async () => {
  const position = await openLong();
  const follow = (callbackValue: string, old?: FutureTriggerOrder) =>
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, old, () => {});
  await follow('20');
  const [old] = await firstValueFrom(queryPendingTriggers(symbol.symbol));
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
  const exits = () => firstValueFrom(queryPendingTriggers(symbol.symbol));
  await vi.waitFor(async () => expect(await exits()).toHaveLength(2));
  restart();
  await vi.waitFor(async () => expect(await exits()).toMatchObject([moved]));
});

test('tells the user after a restart that redeemed money may not be invested again', async () => {
  sandbox.clock.shift(minute);
  syncServerTime(sandbox.clock.now());
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  const tag = StakingModuleTag.fsArbitrageV2;
  const seen = await queries.fetch({ ...earnProduct(tag, '311'), staleTime: 0 });
  const lineOf = (id: string) => ({ product: { product_id: id, coin: 'USDT' }, amount: '150' });
  const change = { lines: [lineOf('313')], reinvestedLines: [lineOf('314')] };
  await loseNext('/stakingHost/unstake');
  void redeem({ tag, seen, compositeId: '311', ...change, onOutcome: () => {} });
  const held = async () => {
    const { composite_products: parts } = await queries.fetch({ ...earnProduct(tag, '311'), staleTime: 0 });
    return parts?.map((part) => principalOf(part).toNumber());
  };
  // The first part is unchanged. The second one was redeemed, but not yet invested in the third.
  await vi.waitFor(async () => expect(await held()).toEqual([300, 0, 0]));
  restart();
  await vi.waitFor(() => expect(showNotice).toHaveBeenCalledOnce());
});

test('puts the coins of a lost purchase on sale after a restart', async () => {
  const coin = memeCoins[0]?.name ?? '';
  const meme = pairForTests(`${coin}/USDT`, { amount: 4, precisionCost: 2, precision: 8 });
  const purchase = { symbol: meme, side: 'BUY', orderType: 'MARKET', amount: '50', curPrice: 1 } as const;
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
    const lists = [true, false].map((isOpen) => firstValueFrom(_convertOrderObservable(pair, isOpen)));
    return (await Promise.all(lists)).flat().map(({ exchangeCustomOrder }) => exchangeCustomOrder?.side);
  };
  await vi.waitFor(async () => expect(await orders()).toEqual(['buy']));
  restart();
  await vi.waitFor(async () => expect((await orders()).toSorted()).toEqual(['buy', 'sell']));
});

test('offers to open the other position after a restart, if only the old one was closed', async () => {
  const order = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const;
  await firstValueFrom(postCustomOrder({ ...order, type: 'MARKET_QTY', amount: '0.02' }));
  const [position] = await fetchFuturesListForTests('/account', 'positions');
  const sell = { ...order, side: 'SELL', type: 'MARKET_QTY', amount: '0.02' } as const;
  await loseNext(orderPath);
  // The first order closes the position, the second one opens the other.
  void reverseWithRequest(
    String(position?.position_id),
    [sell, sell],
    () => NEVER,
    () => {},
  );
  await vi.waitFor(async () => expect(await fetchFuturesListForTests('/account', 'positions')).toEqual([]));
  restart();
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
  const askHeld = vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
  const { cancelCustomOrder } = spotRequests;
  vi.spyOn(spotRequests, 'cancelCustomOrder').mockImplementation((one) =>
    cancelCustomOrder(one).pipe(switchMap(() => throwError(() => ({ isUnknown: true })))),
  );
  void editSpotOrder(
    shown,
    { price: '41000', amount: '0.02' },
    { symbol: pair, available: 1000, verify: () => NEVER },
  );
  const isRunning = async () => (await firstValueFrom(getSpotOrder(pair.symbol, id)))?.isRunning;
  await vi.waitFor(async () => expect(await isRunning()).toBe(false));
  restart();
  const open = () => firstValueFrom(_convertOrderObservable({ base: 'BTC', quote: 'USDT' }, true));
  await vi.waitFor(async () =>
    expect((await open())[0]).toMatchObject({ exchangeCustomOrder: { price: 41_000, amount: 0.02 } }),
  );
  expect(askHeld).toHaveBeenCalledOnce();
});

// The last value: how often the user is asked before the new order is placed.
test.each([
  ['the cancellation of the old one', '/futureApiHostV2/order/', 1],
  ['the new one', orderPath, 0],
])(
  'completes an edited order with its stop-loss after a restart, if the response to %s was lost',
  async (_, path, questions) => {
    await firstValueFrom(
      postCustomOrder({
        symbol: symbol.symbol,
        side: 'BUY',
        position_side: 'BOTH',
        type: 'LIMIT',
        price: '40000',
        amount: '0.01',
      }),
    );
    const [shown] = (await firstValueFrom(getActiveOrders({ symbol: symbol.symbol }))).rows;
    if (!shown || !hasNoUnknownValues(shown)) throw new Error('There is no order');
    const target = { symbol: symbol.symbol, positionSide: 'LONG', orderId: shown.id } as const;
    await setManualExits(target, [{ mode: 'sl', by: 'price', value: '35000', quantity: '0.01' }]);
    await refetchAccount();
    const askHeld = vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
    await loseNext(path);
    const answers = { confirm: () => of(true), verify: () => NEVER };
    void editOrder(shown, { price: '41000', amount: '0.01' }, symbol, answers);
    // After a lost cancellation, the new order has not been placed yet.
    const left = questions ? [] : [{ price: '41000' }];
    await vi.waitFor(async () => expect(await openOrders()).toMatchObject(left));
    restart();
    await vi.waitFor(async () => expect(await openOrders()).toMatchObject([{ price: '41000', qty: '0.01' }]));
    await vi.waitFor(async () => expect(await triggers()).toEqual([35_000]));
    expect(askHeld).toHaveBeenCalledTimes(questions);
  },
);
