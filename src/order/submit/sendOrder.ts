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
 * After a lost response, `send` returns the order that the search finds, even if that has ended without a trade. `isUntraded` detects
 * this. Use the returned `search` for `send`.
 */
const detectUntraded = <Reply>(look: ResultSearch<Reply>) => {
  let untraded: CancelledSince<Reply> | undefined;
  const search: ResultSearch<Reply> = (sent) =>
    look(sent).pipe(
      tap((found) => {
        untraded = found instanceof CancelledSince ? found : undefined;
      }),
    );
  const isUntraded = (reply: Reply) => untraded !== undefined && untraded.reply === reply;
  return { search, isUntraded };
};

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
  const requestWithTxnId = (requestId: string) =>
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
  const { search, isUntraded } = detectUntraded(look);
  const sendAndVerify = async (): Promise<Reply> => {
    try {
      return await send(requestWithTxnId, search, { ...step, createsRecord: true });
    } catch (error) {
      if (isResponseLost || !askUserToVerify) throw error;
      // Throws the error again, unless it means that the server holds the order.
      verifiedTxnIds.set(lockKey, await askUser(verifyHeldOrder(error, askUserToVerify)));
    }
    if (!askAgain) throw { code: orderVerifiedCode, message: $st('create_order_verify_success') };
    // Stops the change if the user declines.
    await askUser(askAgain());
    return sendAndVerify();
  };
  const reply = await sendAndVerify();
  if (isUntraded(reply)) throw { code: 'ORDER_UNTRADED', message: $st('order_untraded') };
  return reply;
};
