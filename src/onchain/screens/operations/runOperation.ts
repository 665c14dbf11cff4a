import { defer, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { lazySheet } from '@/component/sheet/lazySheet';
import { showErrorToast, toast } from '@/component/toast/toast';
import { errorCodeOf } from '@/network/request/errorCodeOf';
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
import { sendOperation, wasReceived } from './sendOperation';

interface OperationOptions {
  /** Shown above the confirmation button. */
  warnings?: readonly OperationWarning[];
  /** Starts again with a new quote after the displayed one has expired. */
  renew?: () => unknown;
  /** Opens the settings of the operation. */
  adjust?: () => unknown;
}

/** Asks for a confirmation. If the user taps another action instead, passes it to `runInstead` and cancels the operation. */
const confirm = <Kind extends OperationKind>(
  kind: Kind,
  choice: OperationChoices[Kind],
  { warnings = [], renew, adjust }: OperationOptions,
  runInstead: (action: () => unknown) => void,
) =>
  showQuestion<true>(presentInSheet(), ({ answerWith, close }) => {
    const closeAndRun = (action: () => unknown) => () => {
      runInstead(action);
      close();
    };
    return lazySheet(() => import('./OperationSheet'), {
      kind,
      choice,
      warnings,
      onConfirm: answerWith(true),
      onCancel: close,
      onRenew: renew && closeAndRun(renew),
      onAdjust: adjust && closeAndRun(adjust),
    });
  });

/** Text ids for operations that have failed or were cancelled, which is only known from the history after a lost response. */
const failureTexts = { failed: 'onchain_failed_text', cancelled: 'onchain_cancelled_text' } as const;

/** Errors of the wallet ("4001…") and the network ("E…") have their own texts. Others come from the verification. */
const showOperationError = (error: unknown) => {
  if (/^(4001|E)/.test(errorCodeOf(error))) toast(WalletParseErrorUtils.getErrorMessage(error, $st), 4000);
  else showErrorToast(error);
};

/**
 * Runs an operation of the user's on-chain wallet, such as a swap or a transfer: confirmation, verification and request. All use
 * the `choice` from the tap. Later changes on the page apply to the next tap.
 *
 *     const { status } = await runOperation('send', { token, to_address, amount, fees });
 */
export const runOperation = async <Kind extends OperationKind>(
  kind: Kind,
  choice: OperationChoices[Kind],
  options: OperationOptions = {},
): Promise<ChangeOutcome<{ tx_id: string }>> => {
  const {
    Session,
    find,
    replacedIdOf,
    precondition,
    dedupeBy,
    report,
    successText,
  }: (typeof operationKinds)[Kind] = operationKinds[kind];
  /** Shows the result to the user, and refreshes the wallet. */
  const handleOutcome = (outcome: ChangeOutcome<AcceptedOperation>) => {
    if (outcome.status === 'accepted') {
      // The transaction is saved with the amount in `choice`. `isEarlier`: the accepted request is that of an earlier attempt,
      // whose response was lost. If the user sends a share of the balance, such as 50%, the amount may have been another one then,
      // so nothing is saved.
      const mayHaveOtherAmount = outcome.isEarlier && 'share' in choice && choice.share;
      if (!mayHaveOtherAmount) saveSentTransaction(outcome.reply.tx_id, choice);
    }
    if (outcome.status === 'rejected') showOperationError(outcome.error);
    else if (outcome.status === 'accepted' && !outcome.isEarlier) toast($st(successText), 4000);
    else reportOutcome()(outcome);
    if (outcome.status !== 'stopped') void refreshWallet();
    // For analytics.
    if (outcome.status === 'accepted') report(choice, outcome.reply);
  };
  /** Runs after the operation has ended: the action that the user has tapped instead of confirming, or a start with a new quote. */
  let actionAfterwards: (() => unknown) | undefined;
  const outcome = await change({
    lockKey: operationLockKey,
    kind: `onchain.operate/${kind}`,
    choice,
    precondition: precondition(choice),
    dedupeBy,
    steps: async (frozenChoice, { askUser, send }) => {
      await askUser(
        confirm(kind, frozenChoice, options, (action) => {
          actionAfterwards = action;
        }),
      );
      const accepted = await send(
        (id) => defer(() => sendOperation(kind, frozenChoice, id)),
        // After a lost response, searches the history for the operation. If the search finds nothing, the user can send it again.
        ({ id }) =>
          find(frozenChoice, id).pipe(
            map((record) => {
              // The server has the operation, so it must not be sent again.
              if (record === undefined && wasReceived(id))
                throw new Error('The history does not contain the accepted operation yet');
              return record;
            }),
          ),
        // `replacedIdOf`: speeding up and cancelling change the record of a pending transaction. `Session`: verifies the operation.
        { createsRecord: replacedIdOf === undefined, startsWithVerification: Session !== undefined },
      );
      if (accepted.ended) throw new Error($st(failureTexts[accepted.ended]));
      return accepted;
    },
    onOutcome: handleOutcome,
  });
  // The confirmed price was no longer available.
  if (outcome.status === 'rejected' && errorCodeOf(outcome.error) === PRICE_OVER)
    actionAfterwards = options.renew;
  actionAfterwards?.();
  return outcome;
};
