import { $st } from '@/base/texts/translate';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import { refreshBots } from '@/bot/live/botOrders';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { isRecord } from '@/network/values';

const closingErrorText = (error: unknown): string => {
  const { code = 0, message = '', data = {} } = isRecord(error) ? error : {};
  return ParseErrorUtils.parseOrderCancelError(
    { code: Number(code), message: String(message), data: isRecord(data) ? data : {} },
    textByDynamicId,
  );
};

/** Error codes for closing a bot that has already closed. */
const alreadyClosedCodes: ReadonlySet<unknown> = new Set([-8, -2011]);
/** Whether a bot had already closed, by a stop or from another device. */
export const wasAlreadyClosed = (outcome: ChangeOutcome): boolean =>
  outcome.status === 'rejected' &&
  (outcome.error instanceof AlreadyDoneError ||
    (isRecord(outcome.error) && alreadyClosedCodes.has(outcome.error.code)));

/** Shows the outcome to the user. */
export const reportClosing = (outcome: ChangeOutcome<string>) => {
  refreshBots();
  if (wasAlreadyClosed(outcome)) toast($st('bot_order_cancel_fail_by_order_canceled_already'));
  else if (outcome.status === 'rejected') toast(closingErrorText(outcome.error));
  else reportOutcome($st('order_cancel_success'))(outcome);
};
