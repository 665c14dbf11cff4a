import { catchError, defer, finalize, map, type Observable, of, switchMap } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import { VerifiedRequest } from '@/change/change';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { type Data, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { acquireKeyResolver, unwrapEnvelope } from '@/network/request/keyResolver';
import { malformedReplyError } from '@/network/request/reply';
import { type Fields, hosts } from '@/network/request/requests';
import type { OperationChoices, OperationKind } from '@/onchain/operations/choices';
import { type AcceptedOperation, operationKinds } from '@/onchain/operations/operationKinds';
import { findReceived } from './findOperation';

/** Errors "id already used" and "still being processed": the server has the operation, even if it isn't in the history yet. */
const alreadyReceivedCodes = new Set(['40010500', '40010700']);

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
  const { path, Session, body, check, replacedIdOf }: (typeof operationKinds)[Kind] = operationKinds[kind];
  const requestBody = body(choice, id);
  /** Id of the pending transaction that the operation replaces; `undefined` if it replaces none. */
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
  const toAccepted = (response: Data): AcceptedOperation => {
    const tx_id = replacedId ?? toOptionalText(response.tx_id);
    if (tx_id === undefined) throw malformedReplyError(response);
    return {
      tx_id,
      base_fee: toOptionalText(response.base_fee),
      priority_fee: toOptionalText(response.priority_fee),
    };
  };
  /** Returns the operation if an earlier attempt has arrived. Otherwise throws the error. */
  const findEarlierAttempt = async (error: unknown): Promise<AcceptedOperation> => {
    if (!alreadyReceivedCodes.has(errorCodeOf(error))) throw error;
    // Replacements have the id of the replaced transaction, which the server knows even if no earlier attempt has arrived.
    if (replacedId !== undefined) throw error;
    return findReceived(kind, choice, id, error);
  };
  const readAccepted = (response$: Observable<Data>): Observable<AcceptedOperation> =>
    response$.pipe(map(toAccepted), catchError(findEarlierAttempt));

  const sendUnverified = () =>
    readAccepted(
      defer(() => {
        ProgressHud.show();
        return post(requestBody);
      }).pipe(finalize(ProgressHud.dismiss)),
    );
  const sendVerified = (verificationId: string) => {
    // Throws if the operation must not be sent any more, such as a swap whose price has become worse.
    const checked = check?.(choice) ?? of(true);
    return readAccepted(checked.pipe(switchMap(() => post({ ...requestBody, txn_id: verificationId }))));
  };

  // Only some operations have to be verified.
  if (!Session) return sendUnverified();
  return requestVerification(Session, (session, { deviceInfo }) =>
    session.start(requestBody, deviceInfo, ({ txn_id: verificationId }) =>
      of(new VerifiedRequest(() => sendVerified(verificationId))),
    ),
  );
};
