import { type Observable, tap } from 'rxjs';
import { type CreateOrderVerify, verifyHeldOrder } from '@/account/verification/order/verifyHeldOrder';
import { $st } from '@/base/texts/translate';
import { CancelledSince, type ChangeTools, isUnknown } from '@/change/change';
import type { ResultSearch } from '@/change/recovery/search';
import type { ChangeRequestOptions } from '@/change/tools';
import { userChange$ } from '@/network/user/userChange';

/** Transaction ids that prove the user's verification of an order, by lock key. */
const verifiedTxnIds = new Map<string, string>();
userChange$.subscribe(() => verifiedTxnIds.clear());

/** The user has verified an order that the server held, and has to submit it again. */
export const orderVerifiedCode = 'ORDER_VERIFIED';

export interface OrderToSend<Reply> extends Pick<ChangeRequestOptions, 'kind' | 'followUp' | 'onAccepted'> {
  /** What is being changed, such as the order form of a pair. Also identifies the verification for the user's next order. */
  lockKey: string;
  request: (requestId: string, txnID?: string) => Observable<Reply>;
  /** Searches for the order if its response is lost. */
  look: ResultSearch<Reply>;
  /** Verifies an order that the server holds: see `useCreateOrderCheck`. */
  askUserToVerify?: CreateOrderVerify;
  /** For an order that replaces a cancelled one. The user can't submit it again, so this asks whether to send it. */
  askAgain?: () => Observable<boolean>;
}

/**
 * A step of a change that places an order. The server can hold the order until the user has verified it. It is then not sent
 * again automatically, as prices may have moved: the user submits it again, with all checks.
 */
export const sendOrder = async <Reply>(
  { askUser, send }: ChangeTools,
  { lockKey, request, look, askUserToVerify, askAgain, ...step }: OrderToSend<Reply>,
): Promise<Reply> => {
  let isResponseLost = false;
  // An expired transaction id would make the server reject all further orders.
  const removeTxnId = () => verifiedTxnIds.delete(lockKey);
  const sendNow = (requestId: string) =>
    request(requestId, verifiedTxnIds.get(lockKey)).pipe(
      tap({
        next: removeTxnId,
        error: (error: unknown) => {
          isResponseLost = isUnknown(error);
          // After a lost response, the transaction id is kept for a retry, which repeats the same request.
          if (!isResponseLost) removeTxnId();
        },
      }),
    );
  /** Set if the order was found after a lost response, but had ended without a trade. */
  let cancelledOrder: CancelledSince<Reply> | undefined;
  const findOrder: ResultSearch<Reply> = (sent) =>
    look(sent).pipe(
      tap((found) => {
        cancelledOrder = found instanceof CancelledSince ? found : undefined;
      }),
    );
  /** If the server holds the order, asks the user to verify it. Throws all other errors again. */
  const verifyIfHeld = async (error: unknown) => {
    if (isResponseLost || !askUserToVerify) throw error;
    verifiedTxnIds.set(lockKey, await askUser(verifyHeldOrder(error, askUserToVerify)));
  };
  const sendAndVerify = async (): Promise<Reply> => {
    try {
      return await send(sendNow, findOrder, { ...step, createsRecord: true });
    } catch (error) {
      await verifyIfHeld(error);
      if (!askAgain) throw { code: orderVerifiedCode, message: $st('create_order_verify_success') };
      // Stops the change if the user declines.
      await askUser(askAgain());
      return sendAndVerify();
    }
  };
  const reply = await sendAndVerify();
  // `send` also returns the reply of a cancelled order.
  const isUntraded = cancelledOrder !== undefined && reply === cancelledOrder.reply;
  if (isUntraded) throw { code: 'ORDER_UNTRADED', message: $st('order_untraded') };
  return reply;
};
