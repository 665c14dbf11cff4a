import { catchError, defer, finalize, firstValueFrom, map, type Observable, of, switchMap } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import { $st } from '@/base/texts/translate';
import { CancelledSince, change, VerifiedRequest } from '@/change/change';
import { saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { lazySheet } from '@/component/sheet/lazySheet';
import { showErrorToast, toast } from '@/component/toast/toast';
import { type Data, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { acquireKeyResolver, unwrapEnvelope } from '@/network/request/keyResolver';
import { malformedReplyError } from '@/network/request/reply';
import { type Fields, hosts } from '@/network/request/requests';
import { WalletParseErrorUtils } from '@/onchain/errors';
import type { OperationChoices, OperationKind, OperationWarning } from '@/onchain/operations/choices';
import {
  type AcceptedOperation,
  operationKinds,
  operationLockKey,
} from '@/onchain/operations/operationKinds';
import { saveSentTransaction } from '@/onchain/operations/sentTransactions';
import { refreshWallet } from '@/onchain/refreshWallet';
import { PRICE_OVER } from '@/onchain/swap/swapQuote';

interface OperationOptions {
  /** Shown above the confirmation button. */
  warnings?: readonly OperationWarning[];
  /** Starts again with a new quote after the displayed one has expired. */
  renew?: () => unknown;
  /** Opens the settings of the operation. */
  adjust?: () => unknown;
}

/** Asks for a confirmation. If the user chooses another action instead, passes it to `runInstead` and cancels the operation. */
const confirm = <Kind extends OperationKind>(
  kind: Kind,
  choice: OperationChoices[Kind],
  { warnings = [], renew, adjust }: OperationOptions,
  runInstead: (action: () => unknown) => void,
) =>
  showQuestion<true>(presentInSheet(), ({ answer, leave }) => {
    const leaveFor = (action?: () => unknown) =>
      action &&
      (() => {
        runInstead(action);
        leave();
      });
    return lazySheet(() => import('./OperationSheet'), {
      kind,
      choice,
      warnings,
      onConfirm: answer(true),
      onCancel: leave,
      onRenew: leaveFor(renew),
      onAdjust: leaveFor(adjust),
    });
  });

/** Text ids for operations that have failed or were cancelled, which is only known from the history after a lost response. */
const failureTexts = { failed: 'onchain_failed_text', cancelled: 'onchain_cancelled_text' } as const;

/** Errors "id already used" and "still being processed": the server has the operation, even if it isn't in the history yet. */
const alreadyReceivedCodes = new Set(['40010500', '40010700']);

/**
 * Sends an operation. If the user has to verify it, does that first, and returns the request that sends it. Completes without a
 * value if the user cancels the verification.
 */
const send = <Kind extends OperationKind>(
  kind: Kind,
  choice: OperationChoices[Kind],
  id: string,
): Observable<AcceptedOperation | VerifiedRequest<AcceptedOperation>> => {
  const {
    path,
    Session,
    body,
    check,
    tx_id: existingIdOf,
    find,
  }: (typeof operationKinds)[Kind] = operationKinds[kind];
  const requestBody = body(choice, id);
  const existingId = existingIdOf?.(choice);
  const post = (data: Fields): Observable<Data> =>
    acquireKeyResolver()
      .requestSigner.getSignRequestV2(
        'POST',
        `${hosts().walletAccountHost}/wallet/v1/${path}`,
        data,
        // Replacements (speeding up or cancelling a transaction) use its id, new operations that of the request.
        existingId ?? id,
      )
      .pipe(map((response) => toRecordOrEmpty(unwrapEnvelope(response))));
  const readAccepted = (response$: Observable<Data>): Observable<AcceptedOperation> =>
    response$.pipe(
      map((response) => {
        const tx_id = existingId ?? toOptionalText(response.tx_id);
        if (tx_id === undefined) throw malformedReplyError(response);
        return {
          tx_id,
          base_fee: toOptionalText(response.base_fee),
          priority_fee: toOptionalText(response.priority_fee),
        };
      }),
      // The server already knows the id of this request, so an earlier attempt has reached it and is looked up. For replacements,
      // the id doesn't prove that, as it belongs to the existing transaction.
      catchError(async (error: unknown) => {
        if (existingId !== undefined || !alreadyReceivedCodes.has(errorCodeOf(error))) throw error;
        // Stored, so that a missing entry in the history doesn't count as a request that has never arrived.
        await saveValueBefore(operationLockKey, id, 'taken');
        const record = await firstValueFrom(find(choice, id)).catch(() => undefined);
        if (!record) throw { ...toRecordOrEmpty(error), isUnknown: true };
        // `CancelledSince` wraps an operation that has failed or was cancelled.
        return record instanceof CancelledSince ? record.reply : record;
      }),
    );
  if (Session)
    return requestVerification(Session, (session, { deviceInfo }) =>
      session.start(requestBody, deviceInfo, ({ txn_id }) =>
        of(
          new VerifiedRequest(() =>
            // `check` throws if the operation must not be sent any more, such as a swap whose price has become worse.
            readAccepted(
              (check?.(choice) ?? of(true)).pipe(switchMap(() => post({ ...requestBody, txn_id }))),
            ),
          ),
        ),
      ),
    );
  return readAccepted(
    defer(() => {
      ProgressHud.show();
      return post(requestBody);
    }).pipe(finalize(ProgressHud.dismiss)),
  );
};

/** Errors of the wallet ("4001…") and the network ("E…") have their own texts. Others come from the verification. */
const showOperationError = (error: unknown) => {
  if (/^(4001|E)/.test(errorCodeOf(error))) toast(WalletParseErrorUtils.getErrorMessage(error, $st), 4000);
  else showErrorToast(error);
};

/**
 * Runs an operation of the wallet: confirmation, verification and request. All use the `choice` from the tap. Later changes on
 * the page apply to the next tap.
 *
 *     const { status } = await runOperation('send', { token, to_address, amount, fees });
 */
export const runOperation = async <Kind extends OperationKind>(
  kind: Kind,
  choice: OperationChoices[Kind],
  options: OperationOptions = {},
): Promise<ChangeOutcome<{ tx_id: string }>> => {
  const { Session, find, tx_id, precondition, dedupeBy, report, done }: (typeof operationKinds)[Kind] =
    operationKinds[kind];
  const handleOutcome = (outcome: ChangeOutcome<AcceptedOperation>) => {
    // `isEarlier`: an earlier attempt was accepted, and its response lost. If the user sends a share of the balance, that attempt
    // may have sent another amount than `choice`, which is therefore not saved.
    const mayHaveOtherAmount =
      outcome.status === 'accepted' && outcome.isEarlier && 'share' in choice && choice.share;
    if (outcome.status === 'accepted' && !mayHaveOtherAmount)
      saveSentTransaction(outcome.reply.tx_id, choice);
    if (outcome.status === 'rejected') showOperationError(outcome.error);
    else if (outcome.status === 'accepted' && !outcome.isEarlier) toast($st(done), 4000);
    else reportOutcome()(outcome);
    if (outcome.status !== 'stopped') void refreshWallet();
    // For analytics.
    if (outcome.status === 'accepted') report(choice, outcome.reply);
  };
  /** Action that the user has chosen instead of confirming. */
  let actionAfterwards: (() => unknown) | undefined;
  const outcome = await change({
    lockKey: operationLockKey,
    kind: `onchain.operate/${kind}`,
    choice,
    precondition: precondition(choice),
    dedupeBy,
    steps: async (frozen, { askUser, send: sendOnce }) => {
      await askUser(
        confirm(kind, frozen, options, (action) => {
          actionAfterwards = action;
        }),
      );
      const accepted = await sendOnce(
        (id) => defer(() => send(kind, frozen, id)),
        ({ id }) =>
          find(frozen, id).pipe(
            map((record) => {
              if (record === undefined && valueBeforeRequest(operationLockKey, id) === 'taken')
                throw new Error('The history does not contain the accepted operation yet');
              return record;
            }),
          ),
        // Only replacements have `tx_id`: they change an existing transaction.
        { createsRecord: tx_id === undefined, startsWithVerification: Session !== undefined },
      );
      if (accepted.ended) throw new Error($st(failureTexts[accepted.ended]));
      return accepted;
    },
    onOutcome: handleOutcome,
  });
  // The confirmed price is no longer available: start again with a new quote.
  if (outcome.status === 'rejected' && errorCodeOf(outcome.error) === PRICE_OVER)
    actionAfterwards = options.renew;
  actionAfterwards?.();
  return outcome;
};
