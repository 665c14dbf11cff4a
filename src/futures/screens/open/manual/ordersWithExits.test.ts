import { firstValueFrom, NEVER, of, type Subscription } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp } from '@/change/recovery/followUps';
import { customAssets } from '@/futures/account/futuresAccount';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { symbolSettingsOf } from '@/futures/account/symbolSettings';
import type { Exit } from '@/futures/exits/exit';
import { exitTargetOf, toExits } from '@/futures/exits/exitOrders';
import { exitsFollowUp, type OrderWithExits } from '@/futures/exits/exitsFollowUp';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { createFutureOrder } from '@/futures/open/manual/createFutureOrder';
import { distantOrderForTests } from '@/futures/open/manual/distantOrderForTests';
import type { FutureUIOrderParams } from '@/futures/open/manual/futuresOrder';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { batchCreateCustomOrders } from '@/futures/open/manual/sendSplitOrder';
import { calculateSplitOrder } from '@/futures/open/manual/splitOrder';
import { cancelOrder } from '@/futures/orders/cancelOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import type { CustomOrderRequest } from '@/futures/orders/manualOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { queryFutures } from '@/futures/requests';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { hasNoUnknownValues } from '@/order/terms';
import { signedIn } from '../../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../../sandbox/startSandbox';
import { placeTriggerOrder } from './placeTriggerOrder';

// Orders with a stop-loss, from the form to the stop: it closes what the order has opened, and leaves what the user held before.

const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
/** Position that the user holds before the order. */
const ownQuantity = '0.01234';
let sandbox: Sandbox;
let account: Subscription;
let price: number;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
  syncServerTime(sandbox.clock.now());
  account = customAssets.values$.subscribe();
  price = await firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));
});
afterEach(() => {
  account.unsubscribe();
  syncServerTime(Date.now());
  return sandbox.close();
});

/** A fraction of the initial price. */
const at = (part: number) => (price * part).toFixed(1);
const positionSize = async () => {
  const { positions } = toCustomAsset(await firstValueFrom(queryFutures('/account')));
  return new SafeDecimal(positions[0]?.positionQuantity ?? 0).toFixed();
};
/** Moves the price to a fraction of the initial one. */
const moveTo = async (part: number) => {
  const latest = await firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));
  await sandbox.movePrice('BTC', (price * part) / latest);
};
/** Buys or sells at the market price. */
const trade = (side: 'BUY' | 'SELL', amount = ownQuantity) =>
  firstValueFrom(
    postCustomOrder({ symbol: symbol.symbol, side, position_side: 'BOTH', type: 'MARKET_QTY', amount }),
  );
const openOrders = async () =>
  (await firstValueFrom(getActiveOrders({ symbol: symbol.symbol }))).rows.filter(hasNoUnknownValues);

const stopOnly = (): Exit[] => [{ mode: 'sl', by: 'price', value: at(0.8) }];
const setExitsAfter = (placed: OrderWithExits['placed'], chosen = stopOnly()) =>
  createFollowUp(exitsFollowUp, { placed, exits: chosen });
const formOf = (more: Partial<FutureUIOrderParams>): FutureUIOrderParams => ({
  ...distantOrderForTests(symbol),
  price: at(0.95),
  curPrice: at(1),
  ...more,
});
const partSize = '0.00321';
const handlers = { askUserToVerify: () => NEVER, onOutcome: () => {} };
const place = (more: Partial<FutureUIOrderParams> = {}) =>
  createFutureOrder(formOf(more), {
    ...handlers,
    confirmPrice: () => ({ about: 'price', ask: () => of(true) }),
    followUp: (form) => setExitsAfter({ as: 'order', form }),
  });
/** Places four parts of equal size. */
const placeSplit = async (chosen?: Exit[]) => {
  const terms = {
    asset: toCustomAsset(await firstValueFrom(queryFutures('/account'))),
    settings: await queries.fetch(symbolSettingsOf(symbol.symbol)),
    tiers: await queries.fetch(leverageTiersOf(symbol.symbol)),
    fee: DEFAULT_FEE_RATE,
  };
  const range = { low: at(0.9), high: at(0.95), count: 4, steps: 'arithmetic' } as const;
  const grid = { symbol, side: 'BUY', investSide: 'base', amount: partSize, ...range } as const;
  return batchCreateCustomOrders(calculateSplitOrder(grid, { curPrice: price, markPrice: price }, terms), {
    ...handlers,
    precondition: noPrecondition('There is only one device'),
    followUp: (orders) => setExitsAfter({ as: 'split', orders }, chosen),
  });
};
const market = { orderType: 'MARKET', price: undefined } as const;
const trigger = { priceType: 'LASTPRICE', orderType: 'MARKET_QTY' } as const;

const editAmount = async (amount: string) => {
  const [order] = await openOrders();
  if (!order) throw new Error('There is no order');
  const dialogs = { confirm: () => of(true), askUserToVerify: () => NEVER };
  expect(await editOrder(order, { price: at(0.94), amount }, symbol, dialogs)).toMatchObject({
    status: 'accepted',
  });
};
const cancelHighest = async () => {
  const [order] = (await openOrders()).toSorted((a, b) => Number(b.price) - Number(a.price));
  if (order) await cancelOrder(order, () => {});
};

/** Each places an order, and returns what it has opened when the price has fallen by 12 %. */
const cases: Record<
  string,
  { place: () => Promise<{ status: string }>; before?: () => Promise<unknown>; opened?: string }
> = {
  'a limit order': { place, opened: '0.01' },
  'a post-only order': { place: () => place({ orderType: 'POST' }), opened: '0.01' },
  'an order that follows the book': {
    place: () =>
      place({ level: { tier: { direction: 'sameDirection', level: 5 }, isChasing: true }, price: at(0.999) }),
    opened: '0.01',
  },
  'a market order': { place: () => place({ ...market, orderType: 'MARKET_QTY' }), opened: '0.01' },
  'an order by value': { place: () => place({ ...market, investSide: 'quote', amount: '777.77' }) },
  'a trigger order': {
    place: () =>
      placeTriggerOrder(
        { form: formOf({}), trigger: { ...trigger, triggerPrice: at(0.95) } },
        { ...handlers, check: () => true, followUp: (order) => setExitsAfter({ as: 'trigger', order }) },
      ),
    opened: '0.01',
  },
  'an order that was enlarged': { place, before: () => editAmount('0.02345'), opened: '0.02345' },
  'an order that was reduced': { place, before: () => editAmount('0.00456'), opened: '0.00456' },
  'a split order': { place: () => placeSplit(), opened: '0.01284' },
  'a split order without its first part': {
    place: () => placeSplit(),
    before: cancelHighest,
    opened: '0.00963',
  },
};

test.each(Object.entries(cases))('the stop-loss of %s closes what it has opened', async (_, given) => {
  await trade('BUY');
  expect(await given.place()).toMatchObject({ status: 'accepted' });
  const hasExits = () =>
    vi.waitFor(async () => {
      const exits = (await firstValueFrom(queryPendingTriggers(symbol.symbol))).filter(
        ({ trigger_type, side }) => trigger_type === 'LESS_EQUAL' && side === 'SELL',
      );
      expect(exits).toHaveLength(Math.max(1, (await openOrders()).length));
    });
  await hasExits();
  await given.before?.();
  await hasExits();
  await moveTo(0.88);
  const opened = new SafeDecimal(await positionSize()).minus(ownQuantity);
  expect(opened.greaterThan(0)).toBe(true);
  // Undefined for an order by value, whose quantity depends on the price.
  expect(opened.toFixed()).toBe(given.opened ?? opened.toFixed());
  await moveTo(0.78);
  expect(await positionSize()).toBe(ownQuantity);
});

test('an order that would only close a short position has a stop-loss if that is closed before', async () => {
  await trade('SELL');
  await place();
  await vi.waitFor(async () => expect(await firstValueFrom(queryPendingTriggers())).toHaveLength(1));
  await trade('BUY');
  await moveTo(0.88);
  expect(await positionSize()).toBe('0.01');
  await moveTo(0.78);
  expect(await positionSize()).toBe('0');
});

test('the take-profit of a part closes this part once if the order is half filled while it is edited', async () => {
  // Large enough to be filled in two parts.
  await place({ amount: '0.4', available: '40000' });
  const [order] = await openOrders();
  if (!order) throw new Error('There is no order');
  await setManualExits(exitTargetOf(order, { orderId: order.id }), [
    { mode: 'tp', by: 'price', value: at(1.1), quantity: '0.1' },
  ]);
  const path = `/futureApiHostV2/order/${order.id}`;
  await sandbox.simulate('faults', { path, kind: 'lateRequest', delay: 1500, times: 1 });
  const dialogs = { confirm: () => of(true), askUserToVerify: () => NEVER };
  const editing = editOrder(order, { price: at(0.93), amount: '0.4' }, symbol, dialogs);
  await new Promise((resolve) => setTimeout(resolve, 900));
  await moveTo(0.945);
  expect(await editing).toMatchObject({ status: 'accepted' });
  // The rest is filled in two parts, too.
  await moveTo(0.92);
  await sandbox.simulate('clock', { shift: 12_000 });
  expect(await positionSize()).toBe('0.4');
  await moveTo(1.11);
  expect(await positionSize()).toBe('0.3');
});

const exits = () => firstValueFrom(queryPendingTriggers(symbol.symbol));
/** Edits all stop-losses of the position, which read as one. */
const editStop = async (changes: Partial<Exit>) => {
  const stops = (await exits()).filter(
    (exit) => exit.trigger_position_id && exit.trigger_type === 'LESS_EQUAL',
  );
  const [stop] = toExits(stops);
  const { positions } = toCustomAsset(await firstValueFrom(queryFutures('/account')));
  const positionId = positions[0]?.position_id;
  if (!stop) throw new Error('There is no stop-loss');
  const [, ...equalIds] = stops.map(({ trigger_id }) => trigger_id);
  const quantity = stops.reduce((sum, { amount = 0 }) => sum.plus(amount), new SafeDecimal(0)).toFixed();
  const outcome = await replaceManualExits(
    { symbol: symbol.symbol, positionSide: 'LONG', positionId },
    [{ ...stop, equalIds, quantity, ...changes }],
    { displayedIds: [stop.id ?? '', ...equalIds], openQuantity: async () => new SafeDecimal(1) },
  );
  expect(outcome).toMatchObject({ status: 'accepted' });
};

interface PriceMove {
  /** Fraction of the initial price. The stop-loss is at 0.85, the take-profit at 1.2. */
  to: number;
  /** What is still open of the quantity that the order has bought. */
  left: string;
  /** Quantities of the remaining exits, in ascending order. */
  exits: string[];
}

// The order has bought 0.01284: four parts of 0.00321, each with a stop-loss and a take-profit.
test.each<[string, Partial<Exit>, PriceMove[]]>([
  ['moved', {}, [{ to: 0.84, left: '0', exits: [] }]],
  [
    'reduced',
    { quantity: '0.005' },
    [
      // The stop-losses of two parts are left: 0.00321 + 0.00179 = 0.005. All four take-profits stay.
      { to: 0.86, left: '0.01284', exits: ['0.00179', partSize, partSize, partSize, partSize, partSize] },
      // The stop-losses have closed 0.005. The take-profits are reduced to the rest.
      { to: 0.84, left: '0.00784', exits: ['0.00142', partSize, partSize] },
      { to: 1.21, left: '0', exits: [] },
    ],
  ],
  // The order has bought less than 0.015. The other 0.00216 belong to the position, whose stop-loss stays.
  ['enlarged', { quantity: '0.015' }, [{ to: 1.21, left: '0', exits: ['0.00216'] }]],
])('a stop-loss that was %s stays with the parts of its split order', async (_, changes, moves) => {
  await trade('BUY');
  await placeSplit([
    { mode: 'sl', by: 'price', value: at(0.8) },
    { mode: 'tp', by: 'price', value: at(1.2) },
  ]);
  await vi.waitFor(async () => expect(await exits()).toHaveLength(8));
  await moveTo(0.88);
  await editStop({ value: at(0.85), ...changes });
  for (const { to, left, exits: quantities } of moves) {
    await moveTo(to);
    expect(await positionSize()).toBe(new SafeDecimal(ownQuantity).plus(left).toFixed());
    expect((await exits()).map(({ amount }) => amount).toSorted()).toEqual(quantities);
  }
});

test('a stop-loss of several orders is moved once for each, even if responses are lost', async () => {
  await placeSplit();
  await vi.waitFor(async () => expect(await exits()).toHaveLength(4));
  await moveTo(0.88);
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'lostResponse',
    times: 2,
  });
  await editStop({ value: at(0.85) });
  const moved = await exits();
  expect(moved.map(({ trigger_price }) => trigger_price)).toEqual(Array(4).fill(at(0.85)));
  expect(new Set(moved.map(({ trigger_order_id }) => trigger_order_id)).size).toBe(4);
});

test('a stop-loss that is changed while its order is half filled protects both halves at the new price', async () => {
  await trade('BUY');
  // Large enough to be filled in two parts.
  await place({ amount: '0.4', available: '40000' });
  await vi.waitFor(async () => expect(await exits()).toHaveLength(1));
  await moveTo(0.94);
  const [order] = await openOrders();
  expect(order).toMatchObject({ filled: '0.2' });
  const waiting = (await exits()).find((exit) => !exit.trigger_position_id);
  const [stop] = waiting ? toExits([waiting]) : [];
  const target = { symbol: symbol.symbol, positionSide: 'LONG', orderId: order?.id } as const;
  await replaceManualExits(target, [{ ...stop, mode: 'sl', by: 'price', value: at(0.85) }], {
    displayedIds: [stop?.id ?? ''],
    openQuantity: async () => new SafeDecimal(1),
  });
  expect((await exits()).map(({ trigger_price, amount }) => [trigger_price, amount])).toEqual([
    [at(0.85), undefined],
    [at(0.85), '0.2'],
  ]);
});

test('an order is not cancelled to edit it while its pair is under maintenance, unless it closes a position', async () => {
  vi.spyOn(SymbolMaintainUtils, 'isMaintain').mockReturnValue(true);
  const editable = async (order: Pick<CustomOrderRequest, 'side' | 'position_side'>, factor: number) => {
    const request = {
      symbol: symbol.symbol,
      type: 'LIMIT',
      price: at(factor),
      amount: ownQuantity,
      ...order,
    };
    const { id } = await firstValueFrom(postCustomOrder(request));
    const placed = (await openOrders()).find((one) => one.id === id);
    if (!placed) throw new Error('There is no order');
    const edited = { price: at(factor * 1.01), amount: ownQuantity };
    return editOrder(placed, edited, symbol, { confirm: () => of(true), askUserToVerify: () => NEVER });
  };
  await trade('BUY');
  expect(await editable({ side: 'BUY', position_side: 'BOTH' }, 0.9)).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  expect(await editable({ side: 'SELL', position_side: 'LONG' }, 1.1)).toMatchObject({ status: 'accepted' });
  expect(await openOrders()).toHaveLength(2);
});
