import { map, type Observable } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import { type Bot, changeBot, type OutcomeReporter, postChange } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/readBot';
import { reasonText } from '@/bot/change/reasons';
import { repeatCheck } from '@/bot/change/repeatCheck';
import { requireLatestPrice, triggerDirection } from '@/bot/change/requestPrices';
import { seenStops } from '@/bot/change/stops/seenStops';
import { sendWithoutStop } from '@/bot/change/stops/sendWithoutStop';
import { previewFields, useChangePreview, withVerdict } from '@/bot/change/useChangePreview';
import { ReducePositionCheckFailedReason } from '@/bot/futuresGrid/terms';
import { botUrl } from '@/bot/kinds/botPaths';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { OutdatedError } from '@/change/checks';
import { isPromisedAmountStillAcceptable } from '@/change/priceMoves';
import { type Data, defineRecord, maxWithdrawable, text } from '@/network/answer/fields';
import { omitEmptyFields, sendQuery } from '@/network/request/requests';
import { createDirectionCheck, type PositionRisks } from './triggers';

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
  /** Allows a reduction that pays out nothing: for previews, and after the user has confirmed it. */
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
/** By default, the loss check is skipped, so that previews also show reductions without a payout. */
const reduceBody = (params: ReduceParams) => omitEmptyFields({ skip_loss_check: true, ...params });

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

/** The user's input, from which `ReduceParams` are created for the request. */
interface Reduction {
  /** Part of the position to close, in its base coin. */
  amount: string;
  /** Trigger price. Without one, the position is reduced immediately. */
  condition?: string;
}
const reduceParams = (
  bot: Pick<ExchangeOrder, 'base' | 'quote'>,
  { amount, condition }: Reduction,
): ReduceParams => ({
  amount,
  ...(condition && { condition, condition_direction: triggerDirection(condition, requireLatestPrice(bot)) }),
});

/** Preview of a reduction. It isn't rejected if the loss exceeds the investment. */
export const useReducePositionDetailInfo = (bot: ExchangeOrder, reduction: Reduction | undefined) =>
  useChangePreview(
    bot,
    'reduce',
    reduction,
    (requested) =>
      reducePositionCheckAPI({ ...reduceParams(bot, requested), orderId: bot.id }, bot.orderType),
    // Immediate reductions don't need a current price.
    { needsPrice: Boolean(reduction?.condition) },
  );

/**
 * Reduces the position. The user has to confirm if nothing would be paid out. `freed` is the displayed part of the investment
 * that is released, without its profit or loss, which changes with the price.
 */
export const reducePosition = defineBotChange(
  (bot, { condition }: Reduction) => {
    // The investment stands for the size, which changes with each trade of the grid.
    const { quote_investment: investment, trend, leverage } = bot.exchangeGridV4FuturesOrder ?? {};
    // A reduction at a price replaces the pending one, and can remove a stop before that price.
    const triggerPrice = condition && bot.exchangeGridV4FuturesOrder?.invest_out_triggers;
    return { investment, direction: trend, leverage, triggerPrice, ...(condition && seenStops(bot)) };
  },
  (
    bot,
    reduction: Reduction,
    askLoss: () => Observable<boolean>,
    onOutcome?: OutcomeReporter<Data>,
    { conflictingStop, confirmStopRemoval, askLiquidation, freed }: PositionRisks & { freed?: string } = {},
  ) =>
    changeBot(
      bot,
      'reduce',
      reduction,
      async (requested, tools) => {
        const { askUser, check, send } = tools;
        const request = { ...reduceParams(bot, requested), orderId: bot.id };
        const fetchCheck = (options: Pick<ReduceParams, 'skip_loss_check'>) =>
          reducePositionCheckAPI({ ...request, ...options }, bot.orderType);
        // Immediate reductions don't need a price.
        if (requested.condition) {
          await check(() => verifyLivePrices([bot]));
          await check(createDirectionCheck(bot, requested.condition));
        }
        let exceedsInvestment = false;
        await check(() =>
          fetchCheck({ skip_loss_check: false }).pipe(
            map(({ check_result, reason, estimate_investment }) => {
              exceedsInvestment = reason === reasons.LOSS_GTE_INVESTMENT;
              // The user can accept a loss above the investment, but no other rejection.
              if (!check_result && !exceedsInvestment)
                throw { code: reason, message: checkInfoReason({ reason }) };
              if (freed !== undefined && !isPromisedAmountStillAcceptable(estimate_investment, freed))
                throw new OutdatedError();
              return exceedsInvestment ? { about: 'loss', ask: askLoss } : true;
            }),
          ),
        );
        // Warns if the bot could be liquidated before its stop-loss.
        if (askLiquidation)
          await check(
            repeatCheck(bot.displayed, {
              fetchPreview: () => fetchCheck({ skip_loss_check: true }),
              reasonOf: checkInfoReason,
              // The request contains the typed amount, so there is nothing to compare.
              confirmedAmount: 'as typed',
              askLiquidation,
            }),
          );
        // A failed check sends nothing: `send` then only searches for an earlier request, so there is nothing to confirm.
        if (confirmStopRemoval && !tools.isOnlySearching()) await askUser(confirmStopRemoval());
        const finalRequest = { ...request, skip_loss_check: exceedsInvestment };
        const { orderId: _id, ...body } = finalRequest;
        return sendWithoutStop(bot.displayed, { stop: conflictingStop, next: 'reduce' }, tools, () =>
          send('reduce', reduceBody(body), {
            request: (requestId) => reducePositionAPI(finalRequest, bot.orderType, requestId),
            // Only immediate reductions are final: those at a trigger price can still be cancelled or replaced.
            createsRecord: !requested.condition,
          }),
        );
      },
      onOutcome,
    ),
);
