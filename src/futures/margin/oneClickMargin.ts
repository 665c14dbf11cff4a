import { change } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { addedMarginOf, openQuantityOf } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import {
  withPositionRefresh,
  oneClickLockKey,
  reloadOneClickPosition,
  sendAndCompareQuantity,
} from '@/futures/oneClick/oneClickChanges';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';

/** Fields of the transfer request, which also identify a retry. */
export const oneClickMarginDedupeKey = (
  { quote: coin }: OneClickPosition,
  amount: string,
  isAdding: boolean,
) => ({
  amount,
  coin,
  direction: isAdding ? ('in' as const) : ('out' as const),
});

/** Adds margin to a position, which moves its liquidation price away, or withdraws it. */
export const moveOneClickMargin = (
  order: OneClickPosition,
  amount: string,
  isAdding: boolean,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  const { hm_order_id: id } = order;
  return change({
    lockKey: oneClickLockKey(id),
    kind: 'futures.marginOneClick',
    choice: oneClickMarginDedupeKey(order, amount, isAdding),
    precondition: isAdding
      ? noPrecondition('adds the typed amount')
      : expectUnchanged({
          displayed: order,
          load: () => reloadOneClickPosition(order),
          // With less margin or another size, the displayed liquidation price would be wrong. More margin only moves it away.
          isStillAcceptable: (latest) =>
            openQuantityOf(latest).equals(openQuantityOf(order)) &&
            !addedMarginOf(latest).lessThan(addedMarginOf(order)),
        }),
    steps: (transfer, tools) =>
      sendAndCompareQuantity(tools, {
        order,
        // Changes if the transfer succeeds, which proves it after a lost response.
        figureOf: addedMarginOf,
        request: (requestId) => OneClickAPI.moveMargin(id, transfer, requestId),
      }),
    onOutcome: withPositionRefresh(onOutcome),
  });
};
