import { map } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { isHistoryOrder, isNotFullFilledOrder } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { fetchOneClickOrder, withPositionRefresh, oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { cancelPending } from '@/order/submit/cancelPending';
import { orderGoneError } from '@/order/submit/orderGoneError';

/** Total quantity that the order has opened, including parts closed since. 0 without trades. */
const openedQuantity = ({ side, qty_long = '0', qty_short = '0' }: OneClickOrder) =>
  new SafeDecimal(side === 'BUY' ? qty_long : qty_short);

/** Whether the unfilled part was cancelled. False if it was filled, undefined while it is pending. */
const wasUnfilledPartCancelled = (before: OneClickOrder, current: OneClickOrder): boolean | undefined => {
  if (isNotFullFilledOrder(current)) return undefined;
  const opened = openedQuantity(before);
  const isUnchanged = openedQuantity(current).equals(opened);
  if (!isUnchanged) return false;
  // Without any fills, cancelling ends the order. Otherwise its position stays open.
  return opened.isZero() ? isHistoryOrder(current) : true;
};

/** Cancels the unfilled part of an opening order. The filled part stays open as a position. */
export const cancelOneClick = (
  { hm_order_id }: OneClickOrder,
  onOutcome: (outcome: ChangeOutcome<void>) => void = reportOutcome(),
): Promise<ChangeOutcome<void>> =>
  change({
    lockKey: oneClickLockKey(hm_order_id),
    kind: 'futures.cancelOneClick',
    choice: hm_order_id,
    precondition: noPrecondition('cancels what is not filled, however much that is'),
    steps: async (id, tools) => {
      const before = await fetchOneClickOrder(id);
      // For a completely filled order, the request below would close the position, despite `close_position: false`.
      if (isHistoryOrder(before) || !isNotFullFilledOrder(before)) throw orderGoneError();
      await cancelPending(tools, {
        request: (requestId) => OneClickAPI.close(id, { close_position: false }, requestId),
        wasCancelled: () =>
          OneClickAPI.getOrder({ hm_order_id: id }).pipe(
            map((current) => wasUnfilledPartCancelled(before, current)),
          ),
      });
    },
    onOutcome: withPositionRefresh(onOutcome),
  });
