/*
 * Runs the cancellation of one dual investment as a change locked by that order's id. The change
 * gives `cancelPending` two parts: the request, and a lookup that derives the result from the
 * order's own state.
 */
import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { refreshDual } from '@/earn/dual/refreshDual';
import { cancelPending } from '@/order/submit/cancelPending';
import { orderLockKey } from './orderLockKey';
import { DualInvestmentStatus, type DualOrderRecord, isBeingPlaced } from './orderTerms';

/** Cancels an order that is still being placed. */
export const cancelDual = (order: DualOrderRecord): Promise<ChangeOutcome> =>
  change({
    lockKey: orderLockKey(order.client_dual_id),
    kind: 'earn.cancelDual',
    choice: order.client_dual_id,
    precondition: noPrecondition('cancels the order only while it is being placed'),
    // `id` is the `choice` from above, the order's `client_dual_id`. The lookup needs the whole
    // `order` instead.
    steps: (id, tools) =>
      cancelPending(tools, {
        request: (requestId) => DCMV2.cancel(id, requestId),
        wasCancelled: () =>
          DCMV2.queryInvestInfo(order).pipe(
            // Undefined while the order is still being placed, false if it was filled instead.
            map((found) =>
              isBeingPlaced(found) ? undefined : found.investment_state === DualInvestmentStatus.CANCELLED,
            ),
          ),
      }),
    // Doesn't check the outcome's status, so the dual data is also refreshed after a failed
    // cancellation, when the order may have been filled.
    onOutcome: (outcome) => {
      refreshDual();
      reportOutcome($st('dual_cancelled'))(outcome);
    },
  });
