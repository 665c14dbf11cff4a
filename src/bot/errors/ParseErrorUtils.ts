import { parseTradeError } from '@/base/error/parseTradeError';
import { queryFMOperationError as earnActionErrorText } from '@/earn/money/earnErrors';
import { parseCreateOrderError } from './createErrors';
import {
  getTransferErrorMessage as rejectedTransferText,
  parseOrderCancelError,
  queryFsaOperationError as failedTransferText,
} from './operationErrors';
import { botStateTextId, botStateText } from './orderStates';
import type { Translate } from './TradeErrorConstants';

/** Text ids by the server's reason. */
const gridErrorTitles: Record<string, string> = {
  leveraged_token_split: 'order_error_leveraged_merge_title_occur',
  admin_cancel: 'order_canceled_by_admin_cancel_title',
  TAKEOVER: 'order_canceled_by_takeover_title',
  symbol_offline: 'order_status_symbol_offline',
};

/** Title of the message that a grid has stopped because of an error. */
const gridErrorTitle = (reason: string, t: Translate) =>
  t(gridErrorTitles[reason] ?? 'order_status_error_normal');

interface CloseReason {
  reason_by: string;
  $st: Translate;
}

/**
 * Name, title, description and suggestion for the reason why a bot was closed, or default texts for unknown reasons. A new reason
 * needs no code, only texts with the ids below: at least the `name`.
 */
const closeReasonTexts = ({ reason_by, $st: st }: CloseReason) => {
  const textOf = (field: string, key: string) => {
    const id = `trading_bot_close_reason_by_${field}_${key}`;
    // `st` returns the id if there is no such text.
    const text = st(id);
    return text === id ? undefined : text;
  };
  const reasonKey = reason_by.replace(/\s/g, '_');
  const isDefault = textOf('name', reasonKey) === undefined;
  const texts = ['name', 'title', 'desc', 'suggestion']
    .map((field) => [field, textOf(field, isDefault ? 'default' : reasonKey)] as const)
    .filter(([, text]) => text !== undefined);
  const config: Record<string, string | undefined> = { reason_by, ...Object.fromEntries(texts) };
  return { config, enableDialog: config.title !== undefined, isDefault };
};

/** Converts errors of trades, transfers and bots to readable texts. */
export const ParseErrorUtils = {
  parseTradeError,
  queryFMOperationError: earnActionErrorText,

  // Requests for a bot.
  parseCreateOrderError,
  parseOrderCancelError,
  getTransferErrorMessage: rejectedTransferText,
  // The server had accepted the transfer.
  queryFsaOperationError: failedTransferText,

  // Bots that are closing or have ended.
  queryOrderErrorMessage: botStateTextId,
  queryOrderErrorMessageLocal: botStateText,
  getOrderCloseReasonConfig: closeReasonTexts,
  translateGridErrMsgTitle: gridErrorTitle,
};
