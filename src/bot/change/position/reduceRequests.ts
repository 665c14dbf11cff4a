import { map } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import { type Bot, postChange } from '@/bot/change/changeBot';
import { reasonText } from '@/bot/change/reasons';
import { previewFields, withDefaultResult } from '@/bot/change/useChangePreview';
import { ReducePositionCheckFailedReason } from '@/bot/futuresGrid/terms';
import { botUrl } from '@/bot/kinds/botPaths';
import { defineRecord, maxWithdrawable, text } from '@/network/answer/fields';
import { omitEmptyFields, sendQuery } from '@/network/request/requests';

// Requests that reduce the position of a futures grid, or check whether the server would accept this.
//
// The loss of the closed part can exceed its investment, so that nothing is paid out. The server then rejects both requests, unless
// `skip_loss_check` is true.

const reasons = ReducePositionCheckFailedReason;

const texts: Partial<Record<string, PlainMessageId>> = {
  [reasons.LOSS_GTE_INVESTMENT]: 'gf_reduce_position_loss_gte_investment_error',
  [reasons.POSITION_TOO_SMALL]: 'gf_reduce_position_position_too_small_error',
  [reasons.REDUCE_TOO_MUCH]: 'gf_reduce_position_reduce_too_much_error',
  [reasons.REDUCE_TOOM_SMALL]: 'gf_reduce_position_reduce_too_small_error',
  [reasons.CONDITION_GREATER_THAN_LIQUIDATION_PRICE]:
    'gf_reduce_position_condition_greater_than_liquidation_price_error',
  [reasons.CONDITION_LESS_THAN_LIQUIDATION_PRICE]:
    'gf_reduce_position_condition_less_than_liquidation_price_error',
};

/** Text for a rejected reduction. */
export const checkInfoReason = ({ reason }: { reason?: string }): string => reasonText(texts, reason);

export interface ReduceParams {
  /** Part of the position to close, in its base coin. */
  amount: string;
  /** Trigger price. */
  condition?: string;
  /** Direction in which the price must move to reach `condition`: a `ConditionDirectionStatus`. */
  condition_direction?: string;
}

const readReduceCheck = withDefaultResult(
  defineRecord({
    ...previewFields,
    max_amount: maxWithdrawable,
    /** Released investment, profit of the reduced part, and payout. */
    estimate_investment: text(),
    estimate_pnl: text(),
    estimate_return: text(),
  }),
);

interface ReduceCheckRequest extends ReduceParams {
  orderId: string;
  /** Default: true, so that there is always a preview. */
  skip_loss_check?: boolean;
}
interface ReduceRequest extends ReduceCheckRequest {
  /** Only true if the user has accepted that nothing is paid out. */
  skip_loss_check: boolean;
}

/** Requests a preview of the reduction. */
export const reducePositionCheckAPI = (
  { orderId, ...params }: ReduceCheckRequest,
  orderType: Bot['orderType'],
) =>
  sendQuery(
    botUrl('newerService', orderType, `${orderId}/reduce_check/`),
    omitEmptyFields({ skip_loss_check: true, ...params }),
  ).pipe(map(readReduceCheck));

/** Reduces the position. */
export const reducePositionAPI = (
  { orderId, ...params }: ReduceRequest,
  orderType: Bot['orderType'],
  requestId?: string,
) => postChange({ id: orderId, orderType }, 'reduce', omitEmptyFields(params), requestId);
