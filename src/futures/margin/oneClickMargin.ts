import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { addedMarginOf } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { followed, oneClickLockKey, sendAndCompareQuantity } from '@/futures/oneClick/oneClickChanges';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';

/** Identifies a repeated request. */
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
    precondition: noPrecondition('moves the typed amount'),
    steps: (transfer, tools) =>
      sendAndCompareQuantity(tools, {
        order,
        figureOf: addedMarginOf,
        request: (requestId) => OneClickAPI.moveMargin(id, transfer, requestId),
      }),
    onOutcome: followed(onOutcome),
  });
};
