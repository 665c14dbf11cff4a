import { $st } from '@/base/texts/translate';
import { ExchangeOrderStatus, type ExchangeOrderType } from '@/base/trade/orderTypes';
import { NothingSentError } from '@/change/NothingSentError';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { processCreateOrderError } from './checks/processCreateOrderError';
import { isErrorVisible } from './checks/visibleErrors';
import type { CreationResult, OrderRequest } from './createOrder';
import { reportUnknownStart } from './reportUnknownStart';
import { startedMessage } from './startedMessage';
import type { Summary } from './summary';

/** Whether a bot that was found after a lost response was closed in the meantime. Completed orders have succeeded. */
const hasClosedSince = (outcome: ChangeOutcome<CreationResult>) =>
  outcome.status === 'accepted' && outcome.reply.status === ExchangeOrderStatus.canceled;

/** Shows an error of the form, unless it is visible at its field. */
const showFormError = async (outcome: Extract<ChangeOutcome, { status: 'rejected' }>) => {
  if (!(await isErrorVisible(outcome.error))) reportOutcome()(outcome);
};

/** Shows the user whether a new bot has started. `sent`: the request, unless the bot failed a check before. */
export const showOutcome = (
  outcome: ChangeOutcome<CreationResult>,
  type: ExchangeOrderType,
  { sent, summary }: { sent?: OrderRequest; summary?: Summary },
) => {
  if (outcome.status === 'rejected') {
    const isFromServer = sent !== undefined && !(outcome.error instanceof NothingSentError);
    if (isFromServer) processCreateOrderError(sent, type, outcome.error);
    else void showFormError(outcome);
    return;
  }
  if (outcome.status === 'unknown' && sent) {
    reportUnknownStart(sent, summary);
    return;
  }
  const message =
    outcome.status === 'accepted' && !hasClosedSince(outcome)
      ? startedMessage(outcome.reply, summary)
      : $st('bot_order_cancel_fail_by_order_canceled_already');
  // Only shows the message of accepted outcomes.
  reportOutcome(message)(outcome);
};
