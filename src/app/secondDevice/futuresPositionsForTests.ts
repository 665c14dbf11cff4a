import { onTestFinished } from 'vitest';
import { closeManualPosition } from '@/futures/close/closeManualPosition';
import type { Exit } from '@/futures/exits/exit';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { sendTrailingStop } from '@/futures/exits/useCreatePositionTrack';
import { moveManualMargin } from '@/futures/margin/manualMargin';
import type { MarginDirection } from '@/futures/margin/transferFuturesMargin';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  cancelAllOrders,
  cancelAllTriggers,
  latestOrder,
  openQuantity,
  pair,
  pendingTriggers,
  place,
  readTriggers,
  requirePosition,
  resetMarginMode,
  setMarginMode,
  silently,
  startPosition,
  stopLossAt,
  symbol,
  watchAccount,
  withMarginWithdrawn,
} from './futuresManualForTests';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// Trials for changes of a manual futures position, and of the take-profit and stop-loss that close it.
//
// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form. A
// `StartTrial` function returns the parts of the trial:
// - `open` opens the form with the stored values, and fills it in. It returns the function of its button.
// - `outdatedBy`: changes by the other device of values that the user relies on. Nothing may be sent, so the user opens the form
//   again, and confirms the same choice.
// - `keeps`: changes of other values. The form is sent at once, but must not overwrite them.
// - `read` returns the stored values. In the end, they must be as `expected`, which receives those from right `before` the user's
//   confirmation.

const closing: StartTrial = async () => {
  await startPosition();
  return {
    open: async () => {
      const position = await requirePosition();
      const quantity = new SafeDecimal(position.positionQuantity).toFixed();
      return () => closeManualPosition({ position, quantity }, { symbol: pair });
    },
    read: async () => ({ size: (await openQuantity()).toFixed() }),
    expected: () => ({ size: '0' }),
    outdatedBy: { 'the size': () => place({ side: 'SELL', amount: '0.01' }) },
  };
};

const displayedTriggerIds = async () => (await pendingTriggers()).map(({ trigger_id }) => trigger_id);

/** Adds a take-profit or stop-loss to the position. */
const addExit = async (exit: Exit) => {
  const { position_id: positionId } = await requirePosition();
  return setManualExits({ symbol, positionSide: 'LONG', positionId }, [exit], silently);
};

/** Sets a stop-loss for the position. */
const exitsOfPosition: StartTrial = async () => {
  await startPosition();
  await cancelAllTriggers();
  return {
    open: async () => {
      const { position_id: positionId, positionQuantity: quantity } = await requirePosition();
      const target = { symbol, positionSide: 'LONG', positionId } as const;
      const displayedIds = await displayedTriggerIds();
      return () =>
        replaceManualExits(target, [{ ...stopLossAt('30000'), quantity }], { openQuantity, displayedIds });
    },
    read: async () => ({ size: (await openQuantity()).toFixed(), triggers: await readTriggers() }),
    expected: (before) => {
      const { size, triggers } = before as { size: string; triggers: object[] };
      // The server lists the newest first.
      return { size, triggers: [{ trigger_price: '30000', amount: size }, ...triggers] };
    },
    outdatedBy: {
      'the size': () => place({ side: 'SELL', amount: '0.01' }),
      // The form displays none, and then another device adds one.
      'the missing stop-loss': () => addExit(stopLossAt('25000')),
    },
    keeps: { 'the take-profit': () => addExit({ mode: 'tp', by: 'price', value: '90000' }) },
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
      const displayedIds = await displayedTriggerIds();
      return () =>
        replaceManualExits(target, [stopLossAt('20000')], {
          openQuantity: async () => new SafeDecimal('0.01'),
          displayedIds,
        });
    },
    read: async () => ({ triggers: await readTriggers() }),
    expected: (before) => {
      const { triggers } = before as { triggers: object[] };
      return { triggers: [{ trigger_price: '20000' }, ...triggers] };
    },
    outdatedBy: {
      'the missing stop-loss': () => setManualExits(target, [stopLossAt('25000')], silently),
    },
  };
};

/** Opens the form for a trailing stop, which follows the price at a distance. It replaces the current one, if there is one. */
const openTrailingStopForm = async (percent: string) => {
  const position = await requirePosition();
  const [currentStop] = await pendingTriggers();
  const distance = { callbackType: 'CALLBACK_RATE', callbackValue: percent } as const;
  return () => sendTrailingStop(position, distance, currentStop, silently);
};

const trailingStop: StartTrial = async () => {
  await startPosition();
  await cancelAllTriggers();
  await submit(openTrailingStopForm('20'));
  return {
    open: () => openTrailingStopForm('10'),
    read: async () => ({ triggers: await readTriggers() }),
    // The server stores 10% as 0.1.
    expected: () => ({ triggers: [{ callback_value: '0.1' }] }),
    // `submit` opens the form on the other device, and confirms it at once.
    outdatedBy: { 'the distance': () => submit(openTrailingStopForm('15')) },
  };
};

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
    outdatedBy: { 'the margin': () => moveMargin('20', 'out'), 'the size': () => place({ amount: '0.01' }) },
  };
};

export const positionTrials = {
  'futures.close': closing,
  'futures.exits': { ofPosition: exitsOfPosition, ofOrder: exitsOfOrder, trailingStop },
  'futures.margin': withdrawingMargin,
} satisfies Partial<AreaTrials<'futures'>>;
