import { firstValueFrom, NEVER, of, ReplaySubject } from 'rxjs';
import { onTestFinished } from 'vitest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { fetchPosition } from '@/futures/account/livePosition';
import { toCustomAsset } from '@/futures/account/parseAccount';
import {
  setSymbolMarginType,
  symbolSettingsOf,
  updateFutureLeverageV2,
} from '@/futures/account/symbolSettings';
import { closeManualPosition } from '@/futures/close/closeManualPosition';
import type { Exit } from '@/futures/exits/exit';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { sendTrailingStop } from '@/futures/exits/useCreatePositionTrack';
import { moveManualMargin } from '@/futures/margin/manualMargin';
import type { MarginDirection } from '@/futures/margin/transferFuturesMargin';
import { calculateForm, type TypedOrder } from '@/futures/open/manual/calculateForm';
import { createFutureOrder, expectTermsUnchanged } from '@/futures/open/manual/createFutureOrder';
import type { FutureUIOrderParams } from '@/futures/open/manual/futuresOrder';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { batchCreateCustomOrders } from '@/futures/open/manual/sendSplitOrder';
import { calculateSplitOrder } from '@/futures/open/manual/splitOrder';
import { cancelOrder } from '@/futures/orders/cancelOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { editTriggerOrder } from '@/futures/orders/editTriggerOrder';
import { cancelTriggerOrder, createTriggerOrder } from '@/futures/orders/triggerChanges';
import { toTriggerForm, triggerRequestOf } from '@/futures/orders/triggerForm';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { changeFutures, queryFutures } from '@/futures/requests';
import { placeTriggerOrder } from '@/futures/screens/open/manual/placeTriggerOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { hasNoUnknownValues } from '@/order/terms';
import { randomId } from '@/platform/proof/randomId';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// Trials for manual futures orders and positions. In each one, `open` fills in a form, then another device changes the same record,
// and then the form is submitted. Changes in `stoppedBy` must stop the request, as the user relied on the old value. Those in
// `keeps` must survive it.

export const silently = () => {};
/** Only called for orders that require a verification. These don't. */
const askUserToVerify = () => NEVER;
export const pair = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
export const { symbol } = pair;

const place = (order: Data) =>
  firstValueFrom(
    postCustomOrder({ symbol, side: 'BUY', position_side: 'BOTH', type: 'MARKET_QTY', ...order }),
  );

/** Subscribes to the account, as all pages with positions do. */
const watchAccount = () => {
  const watching = customAssets.values$.subscribe();
  onTestFinished(() => watching.unsubscribe());
};

const latestPosition = async () => {
  const rows = await fetchFuturesListForTests('/account', 'positions');
  const row = rows.find((position) => position.symbol === symbol);
  return row && fetchPosition(String(row.position_id));
};
const requirePosition = async () => {
  const position = await latestPosition();
  if (!position) throw new Error('There is no position');
  return position;
};
const closePosition = async () => {
  const left = new SafeDecimal((await latestPosition())?.positionQuantity ?? 0);
  if (!left.isZero())
    await place({ side: left.greaterThan(0) ? 'SELL' : 'BUY', amount: left.abs().toFixed() });
};
/** Opens a position of 0.03 bitcoins, and closes what is left of an earlier one. */
const startPosition = async () => {
  watchAccount();
  await closePosition();
  await place({ amount: '0.03' });
};

const closing: StartTrial = async () => {
  await startPosition();
  return {
    open: async () => {
      const position = await requirePosition();
      const quantity = new SafeDecimal(position.positionQuantity).toFixed();
      return () => closeManualPosition({ position, quantity }, { symbol: pair });
    },
    read: async () => ({ size: (await latestPosition())?.positionQuantity ?? '0' }),
    expected: () => ({ size: '0' }),
    stoppedBy: { 'the size': () => place({ side: 'SELL', amount: '0.01' }) },
  };
};

/** A stop-loss at a price, unless `more` says otherwise. */
const exit = (value: string, more?: Partial<Exit>): Exit => ({ mode: 'sl', by: 'price', value, ...more });

/** The prices and sizes of all waiting trigger orders. */
const readTriggers = async () => {
  const triggers = await firstValueFrom(queryPendingTriggers(symbol));
  return triggers.map(({ trigger_price, amount, callback_value }) => ({
    trigger_price,
    amount,
    callback_value,
  }));
};
const waitingIds = async () =>
  (await firstValueFrom(queryPendingTriggers(symbol))).map(({ trigger_id }) => trigger_id);
const cancelAllTriggers = async () => {
  for (const trigger of await firstValueFrom(queryPendingTriggers(symbol)))
    await cancelTriggerOrder(trigger, silently);
};

const heldQuantity = async () => new SafeDecimal((await latestPosition())?.positionQuantity ?? 0);

const setExit = async (added: Exit) => {
  const { position_id: positionId } = await requirePosition();
  return setManualExits({ symbol, positionSide: 'LONG', positionId }, [added], silently);
};

const manualExits: StartTrial = async () => {
  await startPosition();
  await cancelAllTriggers();
  return {
    open: async () => {
      const { position_id: positionId, positionQuantity: quantity } = await requirePosition();
      const target = { symbol, positionSide: 'LONG', positionId } as const;
      const displayedIds = await waitingIds();
      return () =>
        replaceManualExits(target, [exit('30000', { quantity })], {
          openQuantity: heldQuantity,
          displayedIds,
        });
    },
    read: async () => ({ size: (await heldQuantity()).toFixed(), triggers: await readTriggers() }),
    expected: (before) => {
      const { size, triggers } = before as { size: string; triggers: object[] };
      // The server lists the newest first.
      return { size, triggers: [{ trigger_price: '30000', amount: size }, ...triggers] };
    },
    stoppedBy: {
      'the size': () => place({ side: 'SELL', amount: '0.01' }),
      // The form displays none, and then another device adds one.
      'the missing stop-loss': () => setExit(exit('25000')),
    },
    keeps: { 'the take-profit': () => setExit(exit('90000', { mode: 'tp' })) },
  };
};

/** Sets a stop-loss for a limit order that isn't filled yet. */
const exitsOfOrder: StartTrial = async () => {
  watchAccount();
  await cancelAllOrders();
  await cancelAllTriggers();
  await place({ type: 'LIMIT', price: '30000', amount: '0.01' });
  const { id: orderId } = await latestOrder();
  const target = { symbol, positionSide: 'LONG', orderId } as const;
  return {
    open: async () => {
      const displayedIds = await waitingIds();
      return () =>
        replaceManualExits(target, [exit('20000')], {
          openQuantity: async () => new SafeDecimal('0.01'),
          displayedIds,
        });
    },
    read: async () => ({ triggers: await readTriggers() }),
    expected: (before) => {
      const { triggers } = before as { triggers: object[] };
      return { triggers: [{ trigger_price: '20000' }, ...triggers] };
    },
    stoppedBy: { 'the missing stop-loss': () => setManualExits(target, [exit('25000')], silently) },
  };
};

/** Returns the function that sets the trailing stop, or replaces the current one. */
const prepareTrailingStop = async (callbackValue: string) => {
  const position = await requirePosition();
  const [currentStop] = await firstValueFrom(queryPendingTriggers(symbol));
  return () =>
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, currentStop, silently);
};

const trailingStop: StartTrial = async () => {
  await startPosition();
  await cancelAllTriggers();
  await submit(prepareTrailingStop('20'));
  return {
    open: () => prepareTrailingStop('10'),
    read: async () => ({ triggers: await readTriggers() }),
    // The form's "10" is a percentage.
    expected: () => ({ triggers: [{ callback_value: '0.1' }] }),
    stoppedBy: { 'the distance': () => submit(prepareTrailingStop('15')) },
  };
};

const latestOrder = async () => {
  const [order] = (await firstValueFrom(getActiveOrders({ symbol }))).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  return order;
};
const cancelAllOrders = async () => {
  for (const order of (await firstValueFrom(getActiveOrders({ symbol }))).rows)
    await cancelOrder(order, silently);
};

/** Sets the stop-loss of the latest order, and removes all other trigger orders. */
const guardOrder = async (value: string) => {
  await cancelAllTriggers();
  const { id: orderId } = await latestOrder();
  return setManualExits({ symbol, positionSide: 'LONG', orderId }, [exit(value)], silently);
};

const editing: StartTrial = async () => {
  watchAccount();
  await cancelAllOrders();
  await place({ type: 'LIMIT', price: '30000', amount: '0.01' });
  await guardOrder('20000');
  return {
    open: async () => {
      const order = await latestOrder();
      return () =>
        editOrder(order, { price: '31000', amount: '0.01' }, pair, {
          confirm: () => of(true),
          askUserToVerify,
        });
    },
    read: async () => ({ price: (await latestOrder()).price, triggers: await readTriggers() }),
    expected: (before) => ({ ...before, price: '31000' }),
    keeps: { 'the stop-loss': () => guardOrder('21000') },
  };
};

const editingTrigger: StartTrial = async () => {
  watchAccount();
  await cancelAllTriggers();
  const order = { symbol, side: 'BUY', position_side: 'BOTH' } as const;
  const terms = { order, symbolInfo: pair, currentPrice: 60_000 };
  const form = {
    priceType: 'LASTPRICE',
    triggerPrice: '30000',
    orderType: 'MARKET_QTY',
    price: '',
    amount: '0.01',
  } as const;
  await firstValueFrom(createTriggerOrder(triggerRequestOf(form, { ...terms, exitOrders: [] }), randomId()));
  /** The edited order `own`, and the trigger orders that will close its position (`guards`). */
  const latest = async () => {
    const triggers = await firstValueFrom(queryPendingTriggers(symbol));
    // The stop-loss of a trigger order names that order in `trigger_trigger_id`.
    const own = triggers.find(({ trigger_trigger_id }) => !trigger_trigger_id);
    if (!own || !hasNoUnknownValues(own)) throw new Error('There is no order');
    return { own, guards: triggers.filter(({ trigger_trigger_id }) => trigger_trigger_id) };
  };
  /** Replaces the stop-loss of `own`. */
  const guard = async (value: string) => {
    const { own, guards } = await latest();
    for (const old of guards) await cancelTriggerOrder(old, silently);
    return setManualExits(
      { symbol, positionSide: 'LONG', triggerId: own.trigger_id },
      [exit(value)],
      silently,
    );
  };
  await guard('20000');
  return {
    open: async () => {
      const { own, guards } = await latest();
      const edited = { ...toTriggerForm(own), triggerPrice: '31000' };
      return () => editTriggerOrder(edited, { ...terms, order: own, exitOrders: guards, askUserToVerify });
    },
    read: async () => {
      const { own, guards } = await latest();
      return { price: own.trigger_price, guards: guards.map(({ trigger_price }) => trigger_price) };
    },
    expected: (before) => ({ ...before, price: '31000' }),
    keeps: { 'the stop-loss': () => guard('21000') },
  };
};

/** The forms withdraw 10 USDT. */
export const withMarginWithdrawn = (before: object) => ({
  ...before,
  margin: new SafeDecimal((before as { margin: number }).margin).minus(10).toNumber(),
});

const moveMargin = async (amount: string, direction: MarginDirection) =>
  moveManualMargin(await requirePosition(), direction, { amount, coin: 'USDT' }, silently);

const withdrawingMargin: StartTrial = async () => {
  watchAccount();
  await resetMarginMode();
  onTestFinished(resetMarginMode);
  await setMarginMode('ISOLATED');
  await place({ amount: '0.03' });
  await moveMargin('100', 'in');
  return {
    open: async () => {
      const position = await requirePosition();
      return () => moveManualMargin(position, 'out', { amount: '10', coin: 'USDT' }, silently);
    },
    read: async () => {
      const { isolatedMargin, positionQuantity } = await requirePosition();
      return { size: positionQuantity, margin: Number(isolatedMargin) };
    },
    expected: withMarginWithdrawn,
    // A purchase also adds margin.
    stoppedBy: { 'the margin': () => moveMargin('20', 'out'), 'the size': () => place({ amount: '0.01' }) },
  };
};

const settingsNow = () => queries.fetch({ ...symbolSettingsOf(symbol), staleTime: 0 });

const changeLeverage = (leverage: number) => updateFutureLeverageV2({ symbol, leverage }, silently);
/** From another device. */
const setLeverage = (leverage: string) =>
  firstValueFrom(changeFutures('/symbol_config/leverage', { symbol, leverage }));
const setMarginMode = (mode: 'CROSS' | 'ISOLATED') => setSymbolMarginType({ symbol, mode }, silently);
const resetMarginMode = async () => {
  // The mode can't be changed while the pair has a position or open orders.
  await closePosition();
  await cancelAllOrders();
  await cancelAllTriggers();
  await setMarginMode('CROSS');
};

const readTerms = async () => ({
  asset: toCustomAsset(await firstValueFrom(queryFutures('/account'))),
  settings: await settingsNow(),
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
    read: async () => ({ size: (await heldQuantity()).toFixed() }),
    expected: (before) => ({
      size: new SafeDecimal((before as { size: string }).size).minus('0.02').toFixed(),
    }),
    // The order would also open a short position.
    stoppedBy: { 'the position': () => place({ side: 'SELL', amount: '0.02' }) },
    keeps: { 'an addition to the position': () => place({ amount: '0.01' }) },
  };
};

/** Chooses a lower leverage while there is no position, so that it takes no margin. */
const loweringLeverage: StartTrial = async () => {
  watchAccount();
  await resetMarginMode();
  onTestFinished(resetMarginMode);
  await setMarginMode('ISOLATED');
  await changeLeverage(50);
  return {
    open: async () => {
      const answer = new ReplaySubject<boolean>();
      // Starts the change, which waits for the user's confirmation.
      const displayed = await settingsNow();
      const outcome = updateFutureLeverageV2({ symbol, leverage: 20 }, silently, () => answer, displayed);
      return () => {
        answer.next(true);
        return outcome;
      };
    },
    read: async () => ({ ...(await settingsNow()), size: (await heldQuantity()).toFixed() }),
    expected: (before) => ({ ...before, leverage: 20 }),
    stoppedBy: {
      'the missing position': () => place({ amount: '0.01' }),
      'the leverage': () => setLeverage('40'),
    },
  };
};

const changingMarginMode: StartTrial = async () => {
  watchAccount();
  await resetMarginMode();
  onTestFinished(resetMarginMode);
  return {
    open: async () => {
      const displayed = await settingsNow();
      return () => setSymbolMarginType({ symbol, mode: 'ISOLATED' }, silently, displayed);
    },
    read: settingsNow,
    expected: (before) => ({ ...before, marginType: 'ISOLATED' }),
    stoppedBy: { 'the leverage': async () => setLeverage(String((await settingsNow()).leverage + 1)) },
  };
};

interface PlacingOptions {
  /** Loads the orders of this kind. */
  loadOrders: () => Promise<readonly unknown[]>;
  /** Returns the function that sends the order. */
  prepareOrder: (form: FutureUIOrderParams) => Promise<() => Promise<ChangeOutcome>>;
  /** Another device must not open an opposite position, either. */
  dependsOnPosition?: boolean;
}

/** Places an order with the displayed leverage and margin mode, while another device changes them. */
const placing =
  ({ loadOrders, prepareOrder, dependsOnPosition = true }: PlacingOptions): StartTrial =>
  async () => {
    await resetMarginMode();
    onTestFinished(resetMarginMode);
    await changeLeverage(10);
    const position = { 'the missing short position': () => place({ side: 'SELL', amount: '0.005' }) };
    return {
      open: async () =>
        prepareOrder(await displayForm({ side: 'BUY', orderType: 'LIMIT', amount: '0.01', price: '40000' })),
      read: async () => ({
        ...(await settingsNow()),
        size: (await heldQuantity()).toFixed(),
        placed: (await loadOrders()).length > 0,
      }),
      expected: (before) => ({ ...before, placed: true }),
      stoppedBy: {
        'the leverage': () => changeLeverage(12),
        'the margin mode': () => setMarginMode('ISOLATED'),
        ...(dependsOnPosition && position),
      },
      keeps: dependsOnPosition ? {} : position,
    };
  };
const openOrders = () => fetchFuturesListForTests('/orders/active', 'orders');

export const manualTrials = {
  'futures.close': closing,
  'futures.create': {
    opening: placing({
      loadOrders: openOrders,
      prepareOrder: async (form) => () => createFutureOrder(form, orderOptions),
    }),
    reducing,
  },
  'futures.createSplit': placing({
    loadOrders: openOrders,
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
      // The part of the current position that the order closes. Trigger orders don't depend on that position.
      const form = { ...displayedForm, closing: undefined };
      const trigger = { triggerPrice: '40000', priceType: 'LASTPRICE', orderType: 'MARKET_QTY' } as const;
      return () =>
        placeTriggerOrder({ form, trigger }, { askUserToVerify, check: () => true, onOutcome: silently });
    },
  }),
  'futures.edit': editing,
  'futures.editTrigger': editingTrigger,
  'futures.exits': { byHand: manualExits, ofOrder: exitsOfOrder, trailingStop },
  'futures.leverage': loweringLeverage,
  'futures.margin': withdrawingMargin,
  'futures.marginMode': changingMarginMode,
} satisfies Partial<AreaTrials<'futures'>>;
