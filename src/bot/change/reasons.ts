import { $st, type PlainMessageId } from '@/base/texts/translate';
import { AdjustParamsCheckReason } from '@/bot/futuresGrid/terms';
import { formatterToString } from '@/component/toast/formatterToString';

// When the server rejects a change of a bot, or would reject it according to a preview, its response contains a reason, which is a
// name or a code. These functions return a text for the user.

/** Texts by reason. */
type Reasons = Partial<Record<string, PlainMessageId>>;

export interface Rejection {
  reason?: string;
  /** Error of the request itself, if it failed. */
  error?: unknown;
}

/** For previews whose reasons have no texts: contains the reason as the server sent it. */
export const rejectedFor = (reason?: string): string =>
  reason ? $st('running_refused', { reason }) : $st('gf_futures_check_default_error_msg');

/** Translates a reason. One that `texts` lacks is shown as the server sent it. */
export const reasonText = (texts: Reasons, reason?: string): string => {
  const id = texts[reason ?? ''];
  return id ? $st(id) : `${$st('gf_futures_check_default_error_msg')}\nReason: ${reason ?? ''}`;
};

const textOrError = (texts: Reasons, { reason, error }: Rejection): string => {
  if (error && !texts[reason ?? '']) return formatterToString(error);
  return reasonText(texts, reason);
};

const reasons = AdjustParamsCheckReason;

const whenAddingFunds: Reasons = {
  [reasons.MARGIN_NOT_ENOUGH]: 'gf_add_position_error_margin_not_enough',
  [reasons.EXCEED_NOTIONAL_LIMIT]: 'gf_add_position_error_margin_notional_limit',
  [reasons.LESS_THAN_MIN_INVESTMENT]: 'gf_add_position_error_less_than_min_investment',
  [reasons.GREATE_THAN_MAX_INVESTMENT]: 'gf_add_position_error_greater_than_max_investment',
  [reasons.NO_ADD_POSITION_QUOTA]: 'gf_add_position_error_no_quota',
  [reasons.LESS_THAN_MIN_INVESTMENT_RECOMMEND]: 'gf_add_position_error_less_than_min_investment_recommend',
};
const whenAdjusting: Reasons = {
  [reasons.LESS_THAN_MIN_INVESTMENT]: 'gf_adjust_error_less_than_min_investment',
  [reasons.GREATE_THAN_MAX_INVESTMENT]: 'gf_adjust_error_greater_than_max_investment',
  [reasons.PROFIT_LESS_THAN_ZERO]: 'gf_adjust_error_less_than_zero_when_reinvest',
  [reasons.EXCEED_NOTIONAL_LIMIT]: 'gf_adjust_error_greater_than_max_investment',
  [reasons.V_TRADING_BOT_FUTURE_GRID_MOVE_ENABLE]: 'ERROR_DE_V_TRADING_BOT_FUTURE_GRID_MOVE_ENABLE',
  [reasons.PROFIT_TOO_SMALL_FOR_REINVEST]: 'gf_adjust_error_profit_too_small_reinvest',
  [reasons.PRICE_RANGE_INVAILD]: 'grid_futures_adjust_params_price_range_invalid',
};
const whenOnlyReinvesting: Reasons = {
  ...whenAdjusting,
  [reasons.GREATE_THAN_MAX_INVESTMENT]: 'gf_adjust_error_reinvestment_greater_than_max_investment',
};
/**
 * A bot's history has one type of record for new ranges and added funds, so the reasons of both can occur there. For those in both
 * lists, the texts of `whenAdjusting` are used: they are about the whole investment, not about an entered amount.
 */
const inHistory: Reasons = { ...whenAddingFunds, ...whenAdjusting };

/** Text for rejected funds that the user wanted to add. Despite its general name, not for other changes. */
export const checkInfoReason = (rejection: Rejection): string => textOrError(whenAddingFunds, rejection);

/** Text for a failed change in the bot's history. */
export const recordedReason = (reason?: string): string =>
  reason ? reasonText(inHistory, reason) : rejectedFor();

/** Text for a rejected new range or reinvestment. `isOnlyReinvest`: the profit is reinvested, and the range stays. */
export const checkInfoReasonWhenAdjusting = ({
  isOnlyReinvest,
  ...rejection
}: Rejection & { isOnlyReinvest?: boolean }): string =>
  textOrError(isOnlyReinvest ? whenOnlyReinvesting : whenAdjusting, rejection);
