import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { addedMarginOf } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import {
  expectOneClickUnchanged,
  oneClickLockKey,
  sendAndCompareQuantity,
  withPositionRefresh,
} from '@/futures/oneClick/oneClickChanges';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import type { MarginDirection } from './transferFuturesMargin';

/** Fields of the transfer request, which also identify a retry. */
export const oneClickMarginDedupeKey = (
  { quote: coin }: OneClickPosition,
  amount: string,
  direction: MarginDirection,
) => ({ amount, coin, direction });

/** Adds margin to a position, which moves its liquidation price away, or withdraws it. */
export const moveOneClickMargin = (
  order: OneClickPosition,
  amount: string,
  direction: MarginDirection,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> => {
  const { hm_order_id: id } = order;
  return change({
    lockKey: oneClickLockKey(id),
    kind: 'futures.marginOneClick',
    choice: oneClickMarginDedupeKey(order, amount, direction),
    // Added margin moves the liquidation price away, whatever the size.
    precondition: expectOneClickUnchanged(order, direction === 'in' ? { isSizeAcceptable: () => true } : {}),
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
