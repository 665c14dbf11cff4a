import { parseTradeError } from '@/base/error/parseTradeError';
import { TransferType } from '@/base/trade/orderTypes';
import { displayedPairText } from '@/bot/read/displayedPair';
import type { ErrorRecord } from '@/network/request/ErrorRecord';
import { isRecord } from '@/network/values';
import type { Translate } from './TradeErrorConstants';

// Error texts for running bots: for transfers that the server rejects, for those that fail after it has accepted them, and for
// closing a bot. A transfer moves investment, margin or profit into the bot ("in") or out of it ("out").

const { investment, profit } = TransferType;
type Direction = 'in' | 'out';

const withServerMessage = ({ message }: ErrorRecord, t: Translate) => t('grid_err_error_manual') + message;

/** Text for an invalid amount. It contains the maximum if the server returns one for an investment. */
const invalidAmountText = (
  { data }: ErrorRecord,
  type: TransferType,
  t: Translate,
  direction: Direction,
  quote: string,
) => {
  const max = isRecord(data) ? data.max_amount : undefined;
  if ((typeof max !== 'number' && typeof max !== 'string') || type !== investment)
    return t('transfer_profit_error_30004');
  return t(direction === 'in' ? 'fsa_order_add_position_max' : 'sr_order_reduce_position_max', {
    max,
    quote,
  });
};

/** Text for a transfer into or out of a bot that the server has rejected. */
export const getTransferErrorMessage = (
  type: TransferType,
  error: ErrorRecord,
  t: Translate,
  direction: Direction,
  /** Coin of the amounts in the text. */
  quote = 'USDT',
): string => {
  switch (error.code) {
    // Insufficient funds.
    case -20002:
      if (type === profit) return t('transfer_profit_error_20002');
      if (type !== investment) return withServerMessage(error, t);
      return t(direction === 'in' ? 'fsa_order_add_position_20002' : 'fsa_order_reduce_position_20002');
    // Transfers aren't allowed now, or another one is still running. Despite their ids, the texts fit all transfers.
    case -30002:
    case -30003:
      return t(`transfer_profit_error_${-error.code}`);
    // Invalid amount.
    case -30004:
      return invalidAmountText(error, type, t, direction, quote);
    default:
      return parseTradeError(error, t) ?? withServerMessage(error, t);
  }
};

const tooMuchTexts: Record<TransferType, string> = {
  margin: 'Error_too_much_amount_margin_withDrawn',
  profit: 'Error_too_much_amount_profit_withDrawn',
  investment: 'Error_too_much_amount_common',
};
const notEnoughTexts: Record<TransferType, string> = {
  margin: 'Error_not_enough_balance_add_margin',
  investment: 'Error_not_enough_balance_add_position',
  profit: 'not_enough_balance',
};

/**
 * Text for a transfer into or out of any bot that the server accepted, but that failed later. `reason`: from the record of the
 * transfer. Unknown reasons are returned unchanged.
 */
export const queryFsaOperationError = (type: TransferType, reason: string, t: Translate): string => {
  const ids: Record<string, string> = {
    invalid_amount: 'transfer_profit_error_30004',
    too_much_amount: tooMuchTexts[type],
    not_enough_balance: notEnoughTexts[type],
    insufficient_funds: 'error_insufficient_funds',
  };
  const id = ids[reason];
  return id ? t(id) : reason;
};

/** Display name of the pair in an error. Undefined if it contains none. */
const pairName = ({ data }: ErrorRecord) => {
  const { base, quote } = isRecord(data) ? data : {};
  return typeof base === 'string' && typeof quote === 'string'
    ? displayedPairText({ base, quote })
    : undefined;
};

/** Text for a bot that could not be closed. */
export const parseOrderCancelError = (error: ErrorRecord, t: Translate): string => {
  const { code, message } = error;
  if (code === -8) return t('bot_order_cancel_fail_by_order_canceled_already');
  // The position of a pair can't be closed at the moment.
  const isPairBlocked = code === -50004 || code === -50005;
  const symbol = isPairBlocked ? pairName(error) : undefined;
  if (symbol) return t('fsa_cancel_error_50', { symbol });
  return parseTradeError(error, t) ?? message;
};
