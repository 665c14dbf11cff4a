import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { change } from '@/change/change';
import type { Check } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { fetchPosition, positionClosedError, positionLockKey } from '@/futures/account/livePosition';
import { closeOrderRequest } from '@/futures/close/closeOrderRequest';
import { findFuturesOrder } from '@/futures/open/manual/findFuturesOrder';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { type FutureOrderRequest } from '@/futures/open/manual/verifyFuturesOrder';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { isRejection } from '@/network/request/isRejection';
import { sendOrder } from '@/order/submit/sendOrder';
import { type ReversalReport } from './lateReversal';
import {
  waitUntilFilled,
  checkBook,
  openedFollowUp,
  openOpposite,
  openMissingPosition,
  reversalFollowUp,
} from './openOppositeManual';
import { reverseRequests } from './reverseRequests';

/** Whether a position is closed or reversed, so that a closing order has nothing left to close. */
const isClosed = async (positionId: string, close: FutureOrderRequest): Promise<boolean> => {
  const position = await fetchPosition(positionId);
  return !position || closeOrderRequest(position).side !== close.side;
};

/**
 * Reverses a position, such as from long to short. The first of the two `requests` closes it. The second opens the opposite
 * one, and is sent once the first is filled, as its margin isn't available before. `check` runs before each of them.
 * `askUserToVerify` is only for the second one, as closing needs no verification.
 */
export const reverseWithRequest = (
  positionId: string,
  requests: ReturnType<typeof reverseRequests>,
  askUserToVerify: CreateOrderVerify,
  report: ReversalReport<CreatedOrder> = reportOutcome(),
  check: Check = () => {},
): Promise<ChangeOutcome<CreatedOrder>> => {
  const reversal = { positionId, close: requests[0], open: requests[1] };
  // Each order is stored with a follow-up, for the case that its response is lost or the app is closed too early. When the order is
  // found later, `closingFollowUp` offers to open the new position, while `openingFollowUp` only reports that it was opened.
  // `carriesOut` removes `closingFollowUp` once the opening order is accepted, as there is nothing left to offer then.
  const closingFollowUp = createFollowUp(reversalFollowUp, reversal);
  const openingFollowUp = createFollowUp(
    openedFollowUp,
    { open: reversal.open },
    { carriesOut: closingFollowUp },
  );
  /** The closing order, once it was accepted. */
  let closed: CreatedOrder | undefined;
  return change({
    lockKey: positionLockKey(positionId),
    kind: 'futures.reverse',
    choice: requests,
    precondition: noPrecondition('its caller has just compared the position'),
    // The amount that can be opened moves with the price.
    dedupeBy: ([close]) => close,
    steps: async ([close, open], tools) => {
      await tools.check(check);
      closed = await sendOrder(tools, {
        lockKey: positionLockKey(positionId),
        request: (requestId) => postCustomOrder(close, requestId),
        look: (sent) => findFuturesOrder(sent, close),
        followUp: closingFollowUp,
      }).catch(async (error: unknown) => {
        if (isRejection(error) && (await isClosed(positionId, close))) throw positionClosedError();
        throw error;
      });
      await waitUntilFilled(closed, close);
      await tools.check(check);
      // Asks the user if the order would move the price too far.
      await checkBook(tools, open);
      return openOpposite(tools, { positionId, close, open }, askUserToVerify, openingFollowUp);
    },
    onOutcome: (result) => {
      const order = closed;
      report(
        result,
        // If only the old position was closed, `report` says so, and offers to open the new one with this function.
        order && result.status !== 'unknown' ? () => void openMissingPosition(reversal, order) : undefined,
        // Called when the user closes that message: without this, `closingFollowUp` would offer the new position once more.
        () => void dropFollowUps(closingFollowUp),
      );
    },
  });
};
