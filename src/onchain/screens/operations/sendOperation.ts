import { catchError, defer, finalize, firstValueFrom, map, type Observable, of, switchMap } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import { CancelledSince, VerifiedRequest } from '@/change/change';
import { saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { type Data, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { acquireKeyResolver, unwrapEnvelope } from '@/network/request/keyResolver';
import { malformedReplyError } from '@/network/request/reply';
import { type Fields, hosts } from '@/network/request/requests';
import type { OperationChoices, OperationKind } from '@/onchain/operations/choices';
import {
  type AcceptedOperation,
  operationKinds,
  operationLockKey,
} from '@/onchain/operations/operationKinds';

/** Errors "id already used" and "still being processed": the server has the operation, even if it isn't in the history yet. */
const alreadyReceivedCodes = new Set(['40010500', '40010700']);

/**
 * Stored with the id of a request once the server has confirmed that it received the request. `saveValueBefore` usually stores
 * values from before a request, such as a balance: here, it stores this mark.
 */
const receivedMark = 'taken';
/** Whether the server is known to have received the request with this id, even if the history doesn't contain it yet. */
export const wasReceived = (id: string): boolean => valueBeforeRequest(operationLockKey, id) === receivedMark;

/**
 * Sends an operation of the user's on-chain wallet, such as a swap or a transfer of tokens. Some operations replace a pending
 * transaction, to speed it up or to cancel it.
 *
 * If the user has to verify the operation, does that first, and returns the request that sends it. Completes without a value if the
 * user cancels the verification.
 */
export const sendOperation = <Kind extends OperationKind>(
  kind: Kind,
  choice: OperationChoices[Kind],
  id: string,
): Observable<AcceptedOperation | VerifiedRequest<AcceptedOperation>> => {
  const { path, Session, body, check, replacedIdOf, find }: (typeof operationKinds)[Kind] =
    operationKinds[kind];
  const requestBody = body(choice, id);
  const replacedId = replacedIdOf?.(choice);
  const post = (data: Fields): Observable<Data> =>
    acquireKeyResolver()
      .requestSigner.getSignRequestV2(
        'POST',
        `${hosts().walletAccountHost}/wallet/v1/${path}`,
        data,
        // Replacements are identified by the transaction that they replace.
        replacedId ?? id,
      )
      .pipe(map((response) => toRecordOrEmpty(unwrapEnvelope(response))));
  /** Looks up the operation of a request whose id the server already knows: an earlier attempt has reached it. */
  const findReceived = async (error: unknown): Promise<AcceptedOperation> => {
    // The history may not contain the operation yet. This mark keeps later searches from concluding that the request has never
    // arrived, which would allow the user to send it again.
    await saveValueBefore(operationLockKey, id, receivedMark);
    const record = await firstValueFrom(find(choice, id)).catch(() => undefined);
    if (!record) throw { ...toRecordOrEmpty(error), isUnknown: true };
    // `CancelledSince` wraps an operation that has failed or was cancelled.
    return record instanceof CancelledSince ? record.reply : record;
  };
  const readAccepted = (response$: Observable<Data>): Observable<AcceptedOperation> =>
    response$.pipe(
      map((response) => {
        const tx_id = replacedId ?? toOptionalText(response.tx_id);
        if (tx_id === undefined) throw malformedReplyError(response);
        return {
          tx_id,
          base_fee: toOptionalText(response.base_fee),
          priority_fee: toOptionalText(response.priority_fee),
        };
      }),
      catchError(async (error: unknown) => {
        // For replacements, these errors don't prove that an earlier attempt has arrived, as the id belongs to the existing
        // transaction.
        const wasReceivedBefore = replacedId === undefined && alreadyReceivedCodes.has(errorCodeOf(error));
        if (!wasReceivedBefore) throw error;
        return findReceived(error);
      }),
    );
  if (!Session)
    return readAccepted(
      defer(() => {
        ProgressHud.show();
        return post(requestBody);
      }).pipe(finalize(ProgressHud.dismiss)),
    );
  const sendVerified = (txn_id: string) => {
    // Throws if the operation must not be sent any more, such as a swap whose price has become worse.
    const checked = check?.(choice) ?? of(true);
    return readAccepted(checked.pipe(switchMap(() => post({ ...requestBody, txn_id }))));
  };
  return requestVerification(Session, (session, { deviceInfo }) =>
    session.start(requestBody, deviceInfo, ({ txn_id }) =>
      of(new VerifiedRequest(() => sendVerified(txn_id))),
    ),
  );
};
