import { ExchangeOrderStatus, type ExchangeOrderType } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { Translate } from './TradeErrorConstants';

/** Ids of the app's texts by closing reason, for most bots and for spot stop-limit orders. */
const closeReasons: Record<string, string> = {
  user_cancel: 'order_msg_user_cancel',
  canceled: 'order_msg_user_cancel',
  profit_stop: 'order_msg_profit_stop',
  loss_stop: 'order_msg_loss_stop',
  force_liquidation: 'future_order_liquidated',
  auto_close: 'order_status_auto_close',
  not_enough_loan_market: 'order_canceled_by_not_enough_loan_market',
  leveraged_token_split: 'order_canceled_by_leveraged_merge_title',
  admin_cancel: 'order_canceled_by_admin_cancel_title',
  follow_kol: 'order_status_follow_close',
  symbol_offline: 'order_status_symbol_offline',
};

/** Like `closeReasons`, for futures positions that the server manages like bots, such as those opened with one click. */
const positionReasons: Record<string, string> = {
  ...closeReasons,
  // A liquidation.
  TAKEOVER: 'future_smart_trade_close_position_takeover',
  MANUAL: 'future_smart_trade_close_position_manual',
  ADMIN: 'future_smart_trade_close_position_admin',
  // Closed by the trailing order.
  TRAIL: 'title_track_order',
  // Cancelled before the position was opened.
  CANCEL_LIMIT: 'order_status_canceled',
  CANCEL_TRIGGER: 'order_status_canceled',
};

/** Returns the server's text for a reason. If there is none, `localizeError` returns the code, and the app's text is used. */
const reasonText = (
  reason: string | undefined,
  reasonTexts: Record<string, string>,
  t: Translate,
): string => {
  if (!reason) return t('order_status_error_normal');
  const code = `BOT_ORDER_CLOSED_REASON_${reason.toUpperCase()}`;
  const { message } = getTradeDependencyInstance().localizeError({ code, message: code, data: {} });
  return message === code ? t(reasonTexts[reason] ?? 'order_status_error_normal') : message;
};

/** Text for the reason why a spot stop-limit order was closed. For bots, see `botStateText`. */
export const closeReasonText = (reason: string, t: Translate): string => reasonText(reason, closeReasons, t);

const { canceling, canceled } = ExchangeOrderStatus;

/** Text id for a state that needs no reason. Undefined if the reason for closing the bot says more. */
const stateWithoutReason = (
  orderType: ExchangeOrderType,
  status: ExchangeOrderStatus,
  reason?: string,
): string | undefined => {
  if (status === canceling) return 'order_status_canceling';
  if (status !== canceled) return 'order_status_traded';
  const reasons = kindOf(orderType)?.endReasons;
  // Orders that can only be cancelled have no reasons.
  if (!reasons) return 'order_status_canceled';
  // A bot without a reason has completed normally. A position without one was closed for an unknown reason.
  if (!reason && reasons === 'bot') return 'order_status_traded';
  return undefined;
};

const reasonTextsOf = (orderType: ExchangeOrderType) =>
  kindOf(orderType)?.endReasons === 'position' ? positionReasons : closeReasons;

/** Text for the state of a bot that is closing or has ended, with the reason if it was closed. */
export const botStateText = (
  orderType: ExchangeOrderType,
  status: ExchangeOrderStatus,
  reason: string | undefined,
  t: Translate,
): string => {
  const textId = stateWithoutReason(orderType, status, reason);
  return textId ? t(textId) : reasonText(reason, reasonTextsOf(orderType), t);
};

/**
 * Spare: no page uses it at present. Like `botStateText`, but returns the id of the app's own text, even if the server has a text
 * for the reason. For unknown reasons, that is an id of its own, with the same text as `order_status_error_normal`.
 */
export const botStateTextId = (
  orderType: ExchangeOrderType,
  status: ExchangeOrderStatus,
  reason?: string,
): string =>
  stateWithoutReason(orderType, status, reason) ??
  reasonTextsOf(orderType)[reason ?? ''] ??
  'order_status_error_appear';
