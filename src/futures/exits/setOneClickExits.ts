import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { defineOneClickChange } from '@/futures/oneClick/defineOneClickChange';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { findAppliedChange, oneClickLockKey, withPositionRefresh } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { unknownFigureError } from '@/futures/unknownFigureError';
import { toTradedExit } from './displayedExits';
import type { Exit, ExitMode } from './exit';
import { serializeExits } from './serializeExits';

// A one-click position has a take-profit and a stop-loss for the whole position, which this file sets, and any number of exits for
// parts of it: see `setPartExit`. Coin-margined pairs are traded at 1 ÷ the displayed price, so `toTradedExit` converts what the user
// has entered.

/** Takes the first exit of each mode. */
const byMode = (exits: readonly Exit[]): Partial<Record<ExitMode, Exit>> => ({
  tp: exits.find(({ mode }) => mode === 'tp'),
  sl: exits.find(({ mode }) => mode === 'sl'),
});

const sendWholeExits = defineOneClickChange({
  ifUnchanged: ({ exits = [] }) => {
    const { tp, sl } = byMode(exits);
    return { takeProfit: tp, stopLoss: sl };
  },
  run: (
    { hm_order_id: orderId, isSmallerIn, seen, precondition },
    exits: readonly Exit[],
    onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
  ): Promise<ChangeOutcome> =>
    change({
      lockKey: oneClickLockKey(orderId),
      kind: 'futures.exitsOneClick',
      choice: exits,
      precondition,
      steps: async (chosen, { send }) => {
        // The server replaces both at once, so the one that the user hasn't changed is sent again. That is impossible if the server
        // has omitted it, or if this version of the app can't read it (`isUnclear`). An exit that isn't set has an empty value.
        const { tp = seen.takeProfit, sl = seen.stopLoss } = byMode(chosen);
        if (!tp || !sl || tp.isUnclear || sl.isUnclear) throw unknownFigureError();
        const tpsl = [tp, sl];
        return send(
          (requestId) => OneClickAPI.editTPSL({ orderId, tpsl }, requestId),
          findAppliedChange(
            orderId,
            (latest) =>
              latest.exits !== undefined &&
              serializeExits(latest.exits) === serializeExits(tpsl) &&
              // After removing an exit, its absence isn't enough: it may have been triggered before. Then the position is smaller.
              !isSmallerIn(latest),
          ),
        );
      },
      onOutcome: withPositionRefresh(onOutcome),
    }),
});

/**
 * Sets the take-profit and stop-loss of a whole position. A mode that isn't given stays as it is, and an empty exit is removed.
 * `order` is the position as the form displayed it. Its exits have the service's prices, while `exits` have displayed ones.
 */
export const setOneClickExits = (
  order: OneClickOrder,
  exits: readonly Exit[],
  onOutcome?: (outcome: ChangeOutcome) => void,
): Promise<ChangeOutcome> =>
  sendWholeExits(
    order,
    exits.map((exit) => toTradedExit(order, exit)),
    onOutcome,
  );
