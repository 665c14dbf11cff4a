/*
 * Adds, edits and cancels the take-profits and stop-losses that cover part of a position. Each
 * request runs through `change` under the position's own key, shared with the other changes of
 * that position. Beside the request goes a check that reads the order again and looks for the
 * result in its exits. `followed` refreshes the active orders before the caller hears the end.
 */
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import type { Data } from '@/trade_api/orders/fields';
import { shownPartExit, type SimpleFuturesOrder } from './oneClickOrder';
import { findOnce, followed, oneClickInWork } from './positionChanges';
import { SimpleFuturesAPI } from './SimpleFuturesAPI';
import type { TPOrSLParamsV3 } from './TPSLParams';

// Parts of a position can have take-profits and stop-losses of their own.

export const partExitsOf = ({ tp_sl_params_for_ui_v3: lists }: SimpleFuturesOrder): TPOrSLParamsV3[] => [
  ...(lists?.profit_conf_list ?? []),
  ...(lists?.loss_conf_list ?? []),
];

/**
 * Has no id, since a new exit has none yet; `setPartExit` accepts one separately.
 */
type PartExit = Pick<
  TPOrSLParamsV3,
  'conf_type' | 'mode' | 'value' | 'amount' | 'slippage' | 'is_ai_slippage' | 'trigger_rate'
>;

/** Sets one; with an id, in the place of that one. */
export const setPartExit = (
  { hm_order_id }: SimpleFuturesOrder,
  exit: PartExit & { id?: string },
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(hm_order_id),
    what: 'partExit',
    choice: exit,
    // The id only picks between editing and adding. The check can't rely on it, so it compares
    // type, value and amount, the latter two as numbers: '5' matches '5.0'.
    steps: ({ id, ...chosen }, { send }) =>
      send(
        (once) =>
          id
            ? SimpleFuturesAPI.editPartExit(hm_order_id, { ...chosen, id }, once)
            : SimpleFuturesAPI.addPartExit(hm_order_id, chosen, once),
        findOnce(hm_order_id, (order) =>
          partExitsOf(order).some(
            (known) =>
              known.conf_type === chosen.conf_type &&
              Number(known.value) === Number(shownPartExit(order, chosen).value) &&
              Number(known.amount) === Number(chosen.amount),
          ),
        ),
      ),
    tell: followed(tell),
  });

export const cancelPartExit = (
  { hm_order_id }: SimpleFuturesOrder,
  id: string,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(hm_order_id),
    what: 'cancelPartExit',
    choice: id,
    // `every` is also true of an empty list, so cancelling the last exit counts as done.
    steps: (exitId, { send }) =>
      send(
        (once) => SimpleFuturesAPI.cancelPartExit(hm_order_id, exitId, once),
        findOnce(hm_order_id, (order) => partExitsOf(order).every((known) => known.id !== exitId)),
      ),
    tell: followed(tell),
  });
