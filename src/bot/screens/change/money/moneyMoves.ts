import { Subscription, takeUntil, timer } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { TransferType } from '@/base/trade/orderTypes';
import type { Moved } from '@/bot/change/changeBot';
import { getTransferErrorMessage, queryFsaOperationError } from '@/bot/errors/operationErrors';
import { type ChangeOutcome, mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { showExplanation } from '@/component/alert/showExplanation';
import { showErrorToast, toast } from '@/component/toast/toast';
import type { ErrorRecord } from '@/network/request/ErrorRecord';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

interface Words {
  type: TransferType;
  direction: 'in' | 'out';
  /** In which the bot is counted. */
  coin: string;
  done: string;
  failed: string;
  /** Shows that the money is there, to a user who has waited for it. */
  celebrate?: () => void;
}

const isErrorRecord = (error: unknown): error is ErrorRecord =>
  isRecord(error) && 'code' in error && typeof error.message === 'string';

const textOf = (id: string, values?: Record<string, string | number>) => $st(id, values, id);

/** Transfers are refused for reasons of their own, which the general texts of errors don't know. */
const tellRefusal = (error: unknown, { type, direction, coin }: Words) => {
  if (!isErrorRecord(error)) return showErrorToast(error);
  const text = getTransferErrorMessage(type, error, textOf, direction, coin);
  // Who takes money out has none to add.
  if (direction === 'in') showErrorToast(error, text);
  else toast(text, 4000);
};

/** Less margin leaves the bot in danger: who believes that it has left has to read that it hasn't. */
const tellFailure = ({ type, direction, failed }: Words, reason?: string) => {
  const why = reason && queryFsaOperationError(type, reason, textOf);
  const text = [failed, why].filter(Boolean).join(' ');
  if (type !== 'margin' || direction === 'in') return toast(text, 4000);
  showExplanation({ title: $st('margin_setting_reduced_failed'), content: text });
};

/** How money that has arrived, or hasn't, is told of. */
const tellMoved = (words: Words) => (end: ChangeOutcome<Moved>) => {
  if (end.end === 'refused') return tellRefusal(end.error, words);
  if (end.end !== 'accepted') return reportOutcome()(end);
  const { state, reason } = end.reply;
  if (state === 'failed') return tellFailure(words, reason);
  // Nothing moves twice: whoever wants that has to know, and try once more.
  if (end.isEarlier) return reportOutcome()(end);
  if (state === 'done') toast(words.done);
  else toast($st('running_money_under_way'), 4000);
};

/** What is under way, or nobody knows of, would be moved a second time by another tap. */
export const mayHaveMoved = (end: ChangeOutcome<Moved>): boolean =>
  mayHaveSucceeded(end) && !(end.end === 'accepted' && end.reply.state === 'failed');

/** Milliseconds after which the user gets the app back, though the money is still on its way. */
const waitLimit = 10_000;

/**
 * The sheet goes with the money. When that hasn't moved, the sheet stays with its amount, for another try. It can take
 * minutes: then the sheet goes before, and the end is told wherever the user is by then.
 */
export const trackTransfer = (words: Words, close: () => void) => {
  const waiting = new Subscription();
  let hasLeft = false;
  const leave = () => {
    hasLeft = true;
    close();
    toast($st('running_money_under_way'), 4000);
  };
  return {
    onAccepted: () => {
      waiting.add(timer(waitLimit).pipe(takeUntil(userChange$)).subscribe(leave));
    },
    tell: (end: ChangeOutcome<Moved>) => {
      waiting.unsubscribe();
      const hasArrived = end.end === 'accepted' && end.reply.state === 'done';
      if (mayHaveMoved(end)) close();
      if (hasArrived && !end.isEarlier && !hasLeft && words.celebrate) words.celebrate();
      else tellMoved(words)(end);
    },
  };
};
