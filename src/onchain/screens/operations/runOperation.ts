import { defer } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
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
import { findAfterLostResponse } from './findOperation';
import { sendOperation } from './sendOperation';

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

const showOutcome = (outcome: ChangeOutcome<AcceptedOperation>, successText: PlainMessageId) => {
  if (outcome.status === 'rejected') showOperationError(outcome.error);
  else if (outcome.status === 'accepted' && !outcome.isEarlier) toast($st(successText), 4000);
  else reportOutcome()(outcome);
};

/** Saves the tokens and the amount of an accepted operation. `isEarlier`: an earlier attempt, whose response was lost, was accepted. */
const saveAccepted = (
  choice: OperationChoices[OperationKind],
  { tx_id, isEarlier = false }: { tx_id: string; isEarlier?: boolean },
) => {
  const isShareOfBalance = 'share' in choice && Boolean(choice.share);
  // A share, such as 50%, was another amount if the balance has changed since the earlier attempt.
  if (isEarlier && isShareOfBalance) return;
  saveSentTransaction(tx_id, choice);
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
    replacedIdOf,
    precondition,
    dedupeBy,
    report,
    successText,
  }: (typeof operationKinds)[Kind] = operationKinds[kind];
  const handleOutcome = (outcome: ChangeOutcome<AcceptedOperation>) => {
    if (outcome.status === 'accepted')
      saveAccepted(choice, { tx_id: outcome.reply.tx_id, isEarlier: outcome.isEarlier });
    showOutcome(outcome, successText);
    if (outcome.status !== 'stopped') void refreshWallet();
    // For analytics.
    if (outcome.status === 'accepted') report(choice, outcome.reply);
  };
  /** Action that the user has tapped instead of confirming. It runs after the operation has ended. */
  let tappedAction: (() => unknown) | undefined;
  // Speeding up and cancelling change the record of a pending transaction, and create none.
  const isReplacement = replacedIdOf !== undefined;
  const outcome = await change({
    lockKey: operationLockKey,
    kind: `onchain.operate/${kind}`,
    choice,
    precondition: precondition(choice),
    dedupeBy,
    steps: async (frozenChoice, { askUser, send }) => {
      await askUser(
        confirm(kind, frozenChoice, options, (action) => {
          tappedAction = action;
        }),
      );
      const accepted = await send(
        (id) => defer(() => sendOperation(kind, frozenChoice, id)),
        ({ id }) => findAfterLostResponse(kind, frozenChoice, id),
        { createsRecord: !isReplacement, startsWithVerification: Session !== undefined },
      );
      if (accepted.ended) throw new Error($st(failureTexts[accepted.ended]));
      return accepted;
    },
    onOutcome: handleOutcome,
  });
  // The confirmed price was no longer available.
  const isPriceOver = outcome.status === 'rejected' && errorCodeOf(outcome.error) === PRICE_OVER;
  const nextAction = isPriceOver ? options.renew : tappedAction;
  nextAction?.();
  return outcome;
};
