/*
 * Moves margin into or out of a one-click position. The transfer is sent in the position's quote
 * coin, through a step that compares the figure `movedInto` takes from the order, and the outcome
 * reaches `tell` by way of `followed`.
 */
import { reliesOnNothing } from '@/change/basis';
import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { movedInto } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { followed, oneClickLockKey, sendCompared } from '@/futures/oneClick/oneClickLockKey';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';

/** Identifies a repeated request. */
export const marginWishOneClick = ({ quote: coin }: OneClickPosition, amount: string, isAdding: boolean) => ({
  amount,
  coin,
  direction: isAdding ? ('in' as const) : ('out' as const),
});

/** Adds margin to a position, which moves its liquidation price away, or withdraws it. */
export const moveMarginOneClick = (
  order: OneClickPosition,
  amount: string,
  isAdding: boolean,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  // The wish below holds no order id, so the lock key and the request path have to carry it;
  // otherwise equal amounts for two positions would look alike.
  const { hm_order_id: id } = order;
  return change({
    lockKey: oneClickLockKey(id),
    what: 'futures.marginOneClick',
    choice: marginWishOneClick(order, amount, isAdding),
    basis: reliesOnNothing('moves the typed amount'),
    steps: (moved, tools) =>
      sendCompared(tools, {
        order,
        figureOf: movedInto,
        request: (once) => OneClickAPI.moveMargin(id, moved, once),
      }),
    tell: followed(tell),
  });
};
