import { onTestFinished } from 'vitest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { closeOneClick, closeOneClickPart } from '@/futures/close/closeOneClick';
import type { Exit } from '@/futures/exits/exit';
import { setOneClickExits } from '@/futures/exits/setOneClickExits';
import { setPartExit } from '@/futures/exits/setPartExit';
import { moveOneClickMargin } from '@/futures/margin/oneClickMargin';
import { addedMarginOf, openQuantityOf } from '@/futures/oneClick/figures';
import { fetchOneClickOrder } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { reverseOneClick } from '@/futures/reverse/reverseOneClick';
import { queries } from '@/network/query/queries';
import { pair, silently, symbol, withMarginWithdrawn } from './futuresManualForTests';
import { type AreaTrials, type StartTrial, type Trial } from './trialsForTests';

// Trials for changes of one-click positions: futures positions that the server manages as one order. In each trial, a user opens a
// form on one device, another device changes the same position, and then the user confirms the form. `OneClickTrial` describes the
// parts of a trial.

/** Opens a one-click position, which is closed after the test. Returns a function that loads its latest record. */
const startOneClick = async () => {
  // `openOneClick` requires that the leverage tiers are loaded.
  await queries.fetch(leverageTiersOf(symbol));
  const outcome = await openOneClick(
    {
      symbol: pair,
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      available: '1000',
      mode: 'Market',
    },
    silently,
  );
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  const { hm_order_id: id } = outcome.reply;
  onTestFinished(async () => void (await closeOneClick(await fetchOneClickOrder(id), silently)));
  return () => fetchOneClickOrder(id);
};

interface OneClickTrial<Values extends object> {
  /** Changes the new position before the form opens. */
  prepare?: (order: OneClickOrder) => Promise<unknown>;
  /** The stored values that the trial compares. */
  values: (order: OneClickOrder) => Values;
  /** Sends the user's form. `order`: the position when the form opened. */
  confirm: (order: OneClickOrder) => Promise<ChangeOutcome>;
  /** Returns the values after that. Receives those from right before. */
  expected: Trial['expected'];
  /**
   * Changes on the other device after which the form must send nothing, as the user has relied on the old value. The user then
   * opens the form again, and confirms it.
   */
  outdatedBy?: Record<string, (order: OneClickOrder) => Promise<unknown>>;
  /** Changes on the other device that the form must not undo. */
  keeps?: Record<string, (order: OneClickOrder) => Promise<unknown>>;
}

/** Creates a trial with a position of its own. */
const oneClick =
  <Values extends object>({
    prepare,
    values,
    confirm,
    expected,
    ...changes
  }: OneClickTrial<Values>): StartTrial =>
  async () => {
    const latest = await startOneClick();
    await prepare?.(await latest());
    // The other device has the latest record, not the one of the form.
    const withLatest = <Result>(acts: Record<string, (order: OneClickOrder) => Promise<Result>> = {}) =>
      Object.fromEntries(Object.entries(acts).map(([name, act]) => [name, async () => act(await latest())]));
    return {
      open: async () => {
        const shown = await latest();
        return () => confirm(shown);
      },
      read: async () => values(await latest()),
      expected,
      outdatedBy: withLatest(changes.outdatedBy),
      keeps: withLatest(changes.keeps),
    };
  };

const sizeOf = (order: OneClickOrder) => ({ size: openQuantityOf(order).toFixed() });
const marginValues = (order: OneClickOrder) => ({
  ...sizeOf(order),
  margin: addedMarginOf(order).toNumber(),
});
/** In bitcoins: about a third of the position, which is worth 1000 USDT. */
const partQuantity = '0.005';
const reduce = (order: OneClickOrder) => closeOneClickPart(order, partQuantity, silently);
const percentExit = (mode: Exit['mode'], value: string): Exit => ({ mode, by: 'percent', value });
const exitValues = ({ exits }: OneClickOrder) => ({ tp: exits?.[0].value, sl: exits?.[1].value });

// Partial exits: a take-profit or stop-loss for a part of the position.
const addPartExit = (order: OneClickOrder, exit: Exit, quantity = partQuantity) =>
  setPartExit(order, { ...exit, quantity }, silently);
const replacePartExit = (order: OneClickOrder, exit: Exit) =>
  setPartExit(order, { ...exit, quantity: partQuantity, id: order.partExits?.[0]?.id }, silently);
const partExitValues = (order: OneClickOrder) => ({
  ...sizeOf(order),
  stops: (order.partExits ?? []).map(({ value }) => value),
});

export const oneClickTrials = {
  'futures.closeOneClick': oneClick({
    values: sizeOf,
    confirm: (order) => closeOneClick(order, silently),
    expected: () => ({ size: '0' }),
    outdatedBy: { 'the size': (order) => addToOneClickPosition(order, '50', silently) },
  }),
  'futures.exitsOneClick': oneClick({
    prepare: (order) => setOneClickExits(order, [percentExit('tp', '50'), percentExit('sl', '50')], silently),
    values: (order) => ({ ...partExitValues(order), ...exitValues(order) }),
    confirm: (order) => setOneClickExits(order, [percentExit('tp', '70')], silently),
    expected: (before) => ({ ...before, tp: '70' }),
    outdatedBy: {
      'the take-profit': (order) => setOneClickExits(order, [percentExit('tp', '60')], silently),
      'the stop-loss': (order) => setOneClickExits(order, [percentExit('sl', '40')], silently),
    },
    keeps: {
      'the size': reduce,
      'the stop-loss of a part': (order) => addPartExit(order, percentExit('sl', '70')),
    },
  }),
  'futures.lowerOneClick': oneClick({
    values: sizeOf,
    confirm: (order) => closeOneClickPart(order, openQuantityOf(order), silently),
    expected: () => ({ size: '0' }),
    outdatedBy: { 'the size': reduce },
  }),
  'futures.marginOneClick': {
    withdrawn: oneClick({
      prepare: (order) => moveOneClickMargin(order, 'in', '50', silently),
      values: marginValues,
      confirm: (order) => moveOneClickMargin(order, 'out', '10', silently),
      expected: withMarginWithdrawn,
      outdatedBy: {
        'the margin': (order) => moveOneClickMargin(order, 'out', '20', silently),
        'the size': reduce,
      },
    }),
    added: oneClick({
      values: marginValues,
      confirm: (order) => moveOneClickMargin(order, 'in', '10', silently),
      expected: (before) => ({ ...before, margin: (before as { margin: number }).margin + 10 }),
      keeps: { 'the size': reduce },
    }),
  },
  'futures.partExit': {
    changed: oneClick({
      prepare: (order) => addPartExit(order, percentExit('sl', '10')),
      values: partExitValues,
      confirm: (order) => replacePartExit(order, percentExit('sl', '20')),
      expected: (before) => ({ ...before, stops: ['20'] }),
      outdatedBy: { 'the stop-loss': (order) => replacePartExit(order, percentExit('sl', '15')) },
    }),
    added: oneClick({
      values: partExitValues,
      // For the whole position.
      confirm: (order) => addPartExit(order, percentExit('sl', '20'), openQuantityOf(order).toFixed()),
      expected: (before) => {
        const { size, stops } = before as ReturnType<typeof partExitValues>;
        return { size, stops: [...stops, '20'] };
      },
      outdatedBy: { 'the size': reduce },
      keeps: {
        'another stop-loss': (order) => addPartExit(order, percentExit('sl', '15')),
        'the take-profit': (order) => addPartExit(order, percentExit('tp', '50')),
      },
    }),
  },
  'futures.raiseOneClick': oneClick({
    values: (order) => ({ invested: Number(order.quote_invest) }),
    confirm: (order) => addToOneClickPosition(order, '50', silently),
    expected: (before) => ({ invested: (before as { invested: number }).invested + 50 }),
    outdatedBy: { 'the investment': (order) => addToOneClickPosition(order, '40', silently) },
  }),
  'futures.reverseOneClick': oneClick({
    prepare: (order) => moveOneClickMargin(order, 'in', '50', silently),
    values: marginValues,
    confirm: (order) =>
      reverseOneClick({ order, latestPrice: order.active_position_avg_price ?? '0' }, silently),
    // `values` still reads the record of the old position, which is closed now. Its margin stays in that record.
    expected: (before) => ({ ...before, size: '0' }),
    // The payout of the old position is invested in the opposite one. It depends on the size and on the margin.
    outdatedBy: {
      'the size': reduce,
      'added margin': (order) => moveOneClickMargin(order, 'in', '20', silently),
      'withdrawn margin': (order) => moveOneClickMargin(order, 'out', '20', silently),
    },
  }),
} satisfies Partial<AreaTrials<'futures'>>;
