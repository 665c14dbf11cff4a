import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { change } from '@/change/change';
import type { Check } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, dropFollowUps } from '@/change/recovery/followUps';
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
 * Sends the second order once the first is filled, as only then its margin is available. `askUserToVerify` is for the second one:
 * closing needs no verification. `check` runs before each of them. Once the old position is closed, `report` also gets a function
 * that opens the new one, to offer it if that is missing, and another to call once the user has read that.
 */
export const reverseWithRequest = (
  positionId: string,
  requests: ReturnType<typeof reverseRequests>,
  askUserToVerify: CreateOrderVerify,
  report: ReversalReport<CreatedOrder> = reportOutcome(),
  check: Check = () => {},
): Promise<ChangeOutcome<CreatedOrder>> => {
  const reversal = { positionId, close: requests[0], open: requests[1] };
  // Stored with the two orders, to complete the reversal after a lost response or a restart.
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
      await checkBook(tools, open);
      return openOpposite(tools, { positionId, close, open }, askUserToVerify, openingFollowUp);
    },
    onOutcome: (result) => {
      const order = closed;
      report(
        result,
        order && result.status !== 'unknown' ? () => void openMissingPosition(reversal, order) : undefined,
        () => void dropFollowUps(closingFollowUp),
      );
    },
  });
};
