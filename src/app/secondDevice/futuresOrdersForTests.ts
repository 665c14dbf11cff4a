import { firstValueFrom, NEVER, of } from 'rxjs';
import { onTestFinished } from 'vitest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { setManualExits } from '@/futures/exits/setManualExits';
import { calculateForm, type TypedOrder } from '@/futures/open/manual/calculateForm';
import { createFutureOrder, expectTermsUnchanged } from '@/futures/open/manual/createFutureOrder';
import type { FutureUIOrderParams } from '@/futures/open/manual/futuresOrder';
import { batchCreateCustomOrders } from '@/futures/open/manual/sendSplitOrder';
import { calculateSplitOrder } from '@/futures/open/manual/splitOrder';
import { editOrder } from '@/futures/orders/editOrder';
import { editTriggerOrder } from '@/futures/orders/editTriggerOrder';
import { cancelTriggerOrder, createTriggerOrder } from '@/futures/orders/triggerChanges';
import { toTriggerForm, triggerRequestOf } from '@/futures/orders/triggerForm';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { queryFutures } from '@/futures/requests';
import { placeTriggerOrder } from '@/futures/screens/open/manual/placeTriggerOrder';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { hasNoUnknownValues } from '@/order/terms';
import { randomId } from '@/platform/proof/randomId';
import {
  cancelAllOrders,
  cancelAllTriggers,
  changeLeverage,
  latestOrder,
  openQuantity,
  pair,
  pendingTriggers,
  place,
  readSettings,
  readTriggers,
  resetMarginMode,
  setMarginMode,
  silently,
  startPosition,
  stopLossAt,
  symbol,
  watchAccount,
} from './futuresManualForTests';
import type { AreaTrials, StartTrial } from './trialsForTests';

// Trials for placing and editing manual futures orders.
//
// In each trial, a user opens a form on one device, another device changes a value, and then the user confirms the form. For
// example, the user is about to place an order with a leverage of 10:
// - Another device changes the leverage to 12. The form is `outdatedBy` this, and must send nothing. The user opens it again, and
//   confirms the same order, which is sent.
// - Another device opens a position that the order doesn't depend on. The order is sent at once, and `keeps` this position.
//
// `read` returns the stored values. In the end, they must be as `expected`, which receives those from right `before` the user's
// confirmation.

/** Only called for orders that require a verification. These don't. */
const askUserToVerify = () => NEVER;

// Edited orders: the app cancels the old order, and places a new one. This must get the latest stop-loss of the old one, even if
// another device has set it.

const replaceStopLossOfOrder = async (price: string) => {
  await cancelAllTriggers();
  const { id: orderId } = await latestOrder();
  return setManualExits({ symbol, positionSide: 'LONG', orderId }, [stopLossAt(price)], silently);
};

const editing: StartTrial = async () => {
  watchAccount();
  await cancelAllOrders();
  await place({ type: 'LIMIT', price: '30000', amount: '0.01' });
  await replaceStopLossOfOrder('20000');
  return {
    open: async () => {
      const order = await latestOrder();
      const options = { confirm: () => of(true), askUserToVerify };
      return () => editOrder(order, { price: '31000', amount: '0.01' }, pair, options);
    },
    read: async () => ({ price: (await latestOrder()).price, triggers: await readTriggers() }),
    expected: (before) => ({ ...before, price: '31000' }),
    keeps: { 'the stop-loss': () => replaceStopLossOfOrder('21000') },
  };
};

/** The trigger order, and the stop-loss for the position that it opens, which is a trigger order itself (`exitOrders`). */
const latestTriggerOrder = async () => {
  const triggers = await pendingTriggers();
  // The stop-loss contains the id of the order in `trigger_trigger_id`.
  const order = triggers.find(({ trigger_trigger_id }) => !trigger_trigger_id);
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  return { order, exitOrders: triggers.filter(({ trigger_trigger_id }) => trigger_trigger_id) };
};
const replaceStopLossOfTriggerOrder = async (price: string) => {
  const { order, exitOrders } = await latestTriggerOrder();
  for (const old of exitOrders) await cancelTriggerOrder(old, silently);
  const target = { symbol, positionSide: 'LONG', triggerId: order.trigger_id } as const;
  return setManualExits(target, [stopLossAt(price)], silently);
};

const editingTrigger: StartTrial = async () => {
  watchAccount();
  await cancelAllTriggers();
  const terms = {
    order: { symbol, side: 'BUY', position_side: 'BOTH' },
    symbolInfo: pair,
    currentPrice: 60_000,
  } as const;
  const form = {
    priceType: 'LASTPRICE',
    triggerPrice: '30000',
    orderType: 'MARKET_QTY',
    price: '',
    amount: '0.01',
  } as const;
  await firstValueFrom(createTriggerOrder(triggerRequestOf(form, { ...terms, exitOrders: [] }), randomId()));
  await replaceStopLossOfTriggerOrder('20000');
  return {
    open: async () => {
      const { order, exitOrders } = await latestTriggerOrder();
      const edited = { ...toTriggerForm(order), triggerPrice: '31000' };
      return () => editTriggerOrder(edited, { ...terms, order, exitOrders, askUserToVerify });
    },
    read: async () => {
      const { order, exitOrders } = await latestTriggerOrder();
      return { price: order.trigger_price, stops: exitOrders.map(({ trigger_price }) => trigger_price) };
    },
    expected: (before) => ({ ...before, price: '31000' }),
    keeps: { 'the stop-loss': () => replaceStopLossOfTriggerOrder('21000') },
  };
};

// New orders

const readTerms = async () => ({
  asset: toCustomAsset(await firstValueFrom(queryFutures('/account'))),
  settings: await readSettings(),
  tiers: await queries.fetch(leverageTiersOf(symbol)),
  fee: DEFAULT_FEE_RATE,
});

/** An order form as it is displayed with the current account. */
const displayForm = async (order: Pick<TypedOrder, 'side' | 'orderType' | 'amount' | 'price'>) => {
  const price = await firstValueFrom(querySymbolTicker(pair.base, pair.quote));
  const input = { symbol: pair, investSide: 'base', ...order } as const;
  return calculateForm(input, { curPrice: price, markPrice: price }, await readTerms()).form;
};

const orderOptions = {
  askUserToVerify,
  confirmPrice: () => ({ about: 'price', ask: () => of(true) }),
  onOutcome: silently,
};

/** Sells 0.02 bitcoins of a long position of 0.03, which costs no margin. */
const reducing: StartTrial = async () => {
  await startPosition();
  return {
    open: async () => {
      const form = await displayForm({ side: 'SELL', orderType: 'MARKET_QTY', amount: '0.02' });
      return () => createFutureOrder(form, orderOptions);
    },
    read: async () => ({ size: (await openQuantity()).toFixed() }),
    expected: (before) => ({
      size: new SafeDecimal((before as { size: string }).size).minus('0.02').toFixed(),
    }),
    // The order would also open a short position.
    outdatedBy: { 'the position': () => place({ side: 'SELL', amount: '0.02' }) },
    keeps: { 'an addition to the position': () => place({ amount: '0.01' }) },
  };
};

interface PlacingOptions {
  /** Loads the orders of this kind. */
  loadOrders: () => Promise<readonly unknown[]>;
  /** Returns the function that sends the order. */
  prepareOrder: (form: FutureUIOrderParams) => Promise<() => Promise<ChangeOutcome>>;
  /** The form displays the current position, or that there is none, and the user relies on this. */
  dependsOnPosition: boolean;
}

/** Places an order with the displayed leverage and margin mode, while another device changes them. */
const placing =
  ({ loadOrders, prepareOrder, dependsOnPosition }: PlacingOptions): StartTrial =>
  async () => {
    await resetMarginMode();
    onTestFinished(resetMarginMode);
    await changeLeverage(10);
    const settingsChanges = {
      'the leverage': () => changeLeverage(12),
      'the margin mode': () => setMarginMode('ISOLATED'),
    };
    const newPosition = { 'a new short position': () => place({ side: 'SELL', amount: '0.005' }) };
    const changesElsewhere = dependsOnPosition
      ? { outdatedBy: { ...settingsChanges, ...newPosition } }
      : { outdatedBy: settingsChanges, keeps: newPosition };
    return {
      open: async () =>
        prepareOrder(await displayForm({ side: 'BUY', orderType: 'LIMIT', amount: '0.01', price: '40000' })),
      read: async () => ({
        ...(await readSettings()),
        size: (await openQuantity()).toFixed(),
        placed: (await loadOrders()).length > 0,
      }),
      expected: (before) => ({ ...before, placed: true }),
      ...changesElsewhere,
    };
  };
const loadOpenOrders = () => fetchFuturesListForTests('/orders/active', 'orders');

export const orderTrials = {
  'futures.create': {
    opening: placing({
      loadOrders: loadOpenOrders,
      dependsOnPosition: true,
      prepareOrder: async (form) => () => createFutureOrder(form, orderOptions),
    }),
    reducing,
  },
  // Several limit orders at prices between 40,000 and 41,000.
  'futures.createSplit': placing({
    loadOrders: loadOpenOrders,
    dependsOnPosition: true,
    prepareOrder: async () => {
      const range = { low: '40000', high: '41000', count: 3, steps: 'arithmetic', amount: '50' } as const;
      const grid = calculateSplitOrder(
        { symbol: pair, side: 'BUY', investSide: 'cost', ...range },
        { curPrice: 42_000, markPrice: 42_000 },
        await readTerms(),
      );
      if (!grid.whole) throw new Error('There are no orders');
      const precondition = expectTermsUnchanged(grid.whole.form);
      return () => batchCreateCustomOrders(grid, { precondition, askUserToVerify, onOutcome: silently });
    },
  }),
  'futures.createTrigger': placing({
    loadOrders: readTriggers,
    dependsOnPosition: false,
    prepareOrder: async (displayedForm) => {
      // `closing` is the part of the current position that the order closes. Trigger orders don't depend on that position.
      const form = { ...displayedForm, closing: undefined };
      const trigger = { triggerPrice: '40000', priceType: 'LASTPRICE', orderType: 'MARKET_QTY' } as const;
      return () =>
        placeTriggerOrder({ form, trigger }, { askUserToVerify, check: () => true, onOutcome: silently });
    },
  }),
  'futures.edit': editing,
  'futures.editTrigger': editingTrigger,
} satisfies Partial<AreaTrials<'futures'>>;
