import { Subscription, takeUntil, timer } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { TransferType } from '@/base/trade/orderTypes';
import type { TransferResult } from '@/bot/change/transferOfBot';
import { getTransferErrorMessage, queryFsaOperationError } from '@/bot/errors/operationErrors';
import { type ChangeOutcome, mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { showExplanation } from '@/component/alert/showExplanation';
import { showErrorToast, toast } from '@/component/toast/toast';
import type { ErrorRecord } from '@/network/request/ErrorRecord';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

/** A transfer, and how its outcome is shown. */
interface TransferDescription {
  type: TransferType;
  /** "in" adds funds to the bot, "out" withdraws them. */
  direction: 'in' | 'out';
  /** Coin of the amounts in error texts. */
  coin: string;
  /** Shown after a success. */
  done: string;
  /** Shown with the reason if the transfer fails after the server has accepted it. */
  failed: string;
  /** Called instead of showing `done` if the sheet is still open when the money arrives. */
  celebrate?: () => void;
}

const isErrorRecord = (error: unknown): error is ErrorRecord =>
  isRecord(error) && 'code' in error && typeof error.message === 'string';

/** Returns the id itself if there is no such text. */
const textOf = (id: string, values?: Record<string, string | number>) => $st(id, values, id);

/** Shows why the server hasn't accepted a transfer. Some reasons have their own texts for transfers. */
const showRejection = (error: unknown, { type, direction, coin }: TransferDescription) => {
  if (!isErrorRecord(error)) return showErrorToast(error);
  const text = getTransferErrorMessage(type, error, textOf, direction, coin);
  // If the user adds funds, the toast can offer to top up the balance.
  if (direction === 'in') showErrorToast(error, text);
  else toast(text, 4000);
};

/**
 * Shows that a transfer has failed after the server had accepted it. For margin withdrawals, this is a dialog, as the user would
 * otherwise expect the liquidation price to have changed.
 */
const showFailure = ({ type, direction, failed }: TransferDescription, reason?: string) => {
  const reasonText = reason && queryFsaOperationError(type, reason, textOf);
  const text = [failed, reasonText].filter(Boolean).join(' ');
  if (type !== 'margin' || direction === 'in') return toast(text, 4000);
  showExplanation({ title: $st('margin_setting_reduced_failed'), content: text });
};

/** Reports the outcome of a transfer. */
const reportTransfer = (transfer: TransferDescription) => (outcome: ChangeOutcome<TransferResult>) => {
  if (outcome.status === 'rejected') return showRejection(outcome.error, transfer);
  if (outcome.status !== 'accepted') return reportOutcome()(outcome);
  const { state, reason } = outcome.reply;
  if (state === 'failed') return showFailure(transfer, reason);
  // This was a retry, but the first request had succeeded despite its lost response, so nothing more was sent. The user has to
  // know, in case a second transfer was intended.
  if (outcome.isEarlier) return reportOutcome()(outcome);
  if (state === 'done') toast(transfer.done);
  else toast($st('running_money_under_way'), 4000);
};

/** Returns true if repeating the transfer could move the money twice. */
export const mayHaveTransferred = (outcome: ChangeOutcome<TransferResult>): boolean => {
  // Transfers can also fail after the server has accepted them.
  const hasFailedLater = outcome.status === 'accepted' && outcome.reply.state === 'failed';
  return mayHaveSucceeded(outcome) && !hasFailedLater;
};

/** Milliseconds after which the sheet closes while the transfer is still pending. */
const waitLimit = 10_000;

/**
 * Returns callbacks for one transfer, which close the sheet when the money has moved. After a failure, it stays open for a retry.
 * Transfers can take minutes: after `waitLimit`, the sheet closes anyway, and the outcome is reported on any page.
 */
export const trackTransfer = (transfer: TransferDescription, close: () => void) => {
  const closeTimer = new Subscription();
  let isSheetClosed = false;
  const closeWhilePending = () => {
    isSheetClosed = true;
    close();
    toast($st('running_money_under_way'), 4000);
  };
  return {
    /** The server has accepted the transfer, but the money hasn't moved yet. */
    onAccepted: () => {
      closeTimer.add(timer(waitLimit).pipe(takeUntil(userChange$)).subscribe(closeWhilePending));
    },
    onOutcome: (outcome: ChangeOutcome<TransferResult>) => {
      closeTimer.unsubscribe();
      const hasArrived = outcome.status === 'accepted' && outcome.reply.state === 'done';
      // Has no effect if the sheet is already closed.
      if (mayHaveTransferred(outcome)) close();
      if (hasArrived && !outcome.isEarlier && !isSheetClosed && transfer.celebrate) transfer.celebrate();
      else reportTransfer(transfer)(outcome);
    },
  };
};
