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
  offerOpposite,
  offerOppositeFollowUp,
  openOpposite,
  reportOppositeFollowUp,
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
  // Stored with the closing order. If its response is lost or the app is closed too early, this offers the new position later.
  const offerLater = createFollowUp(offerOppositeFollowUp, reversal);
  // Stored with the opening order. Once that is accepted, nothing is left to offer, so this replaces `offerLater`.
  const reportLater = createFollowUp(
    reportOppositeFollowUp,
    { open: reversal.open },
    { replacedFollowUp: offerLater },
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
        followUp: offerLater,
      }).catch(async (error: unknown) => {
        if (isRejection(error) && (await isClosed(positionId, close))) throw positionClosedError();
        throw error;
      });
      await waitUntilFilled(closed, close);
      await tools.check(check);
      // Asks the user if the order would move the price too far.
      await checkBook(tools, open);
      return openOpposite(tools, { positionId, close, open }, askUserToVerify, reportLater);
    },
    onOutcome: (result) => {
      const order = closed;
      // If only the old position was closed, `report` shows a notice about that, whose button calls `finish`.
      const finish =
        order && result.status !== 'unknown' ? () => void offerOpposite(reversal, order) : undefined;
      // Called when the user closes the notice: without this, the same offer would appear again after a restart.
      report(result, finish, () => void dropFollowUps(offerLater));
    },
  });
};
