import { map } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import { type Bot, postChange } from '@/bot/change/changeBot';
import { reasonText } from '@/bot/change/reasons';
import { previewFields, withVerdict } from '@/bot/change/useChangePreview';
import { ReducePositionCheckFailedReason } from '@/bot/futuresGrid/terms';
import { botUrl } from '@/bot/kinds/botPaths';
import { defineRecord, maxWithdrawable, text } from '@/network/answer/fields';
import { omitEmptyFields, sendQuery } from '@/network/request/requests';

// Requests that reduce the position of a futures grid, or check whether the server would accept this.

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
  /**
   * If the loss of the closed part exceeds its investment, nothing is paid out, and the server rejects the reduction. `true` allows
   * it: for previews, and after the user has confirmed it.
   */
  skip_loss_check?: boolean;
}

const readReduceCheck = withVerdict(
  defineRecord({
    ...previewFields,
    max_amount: maxWithdrawable,
    /** Released investment, profit of the reduced part, and payout. */
    estimate_investment: text(),
    estimate_pnl: text(),
    estimate_return: text(),
  }),
);

/** Body of the requests. Unless `params` contains `skip_loss_check`, the check is skipped, as for previews. */
export const reduceBody = (params: ReduceParams) => omitEmptyFields({ skip_loss_check: true, ...params });

type ReduceRequest = ReduceParams & { orderId: string };

/** The check is a request of the newer service ("pages"), for all bot types. */
export const reducePositionCheckAPI = ({ orderId, ...params }: ReduceRequest, orderType: Bot['orderType']) =>
  sendQuery(botUrl('pages', orderType, `${orderId}/reduce_check/`), reduceBody(params)).pipe(
    map(readReduceCheck),
  );

export const reducePositionAPI = (
  { orderId, ...params }: ReduceRequest,
  orderType: Bot['orderType'],
  requestId?: string,
) => postChange({ id: orderId, orderType }, 'reduce', reduceBody(params), requestId);
