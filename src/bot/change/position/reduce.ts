import { map, type Observable } from 'rxjs';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { repeatCheck } from '@/bot/change/repeatCheck';
import { requireLatestPrice, triggerDirection } from '@/bot/change/requestPrices';
import { seenStops } from '@/bot/change/stops/seenStops';
import { sendWithoutStop } from '@/bot/change/stops/sendWithoutStop';
import { useChangePreview } from '@/bot/change/useChangePreview';
import { ReducePositionCheckFailedReason } from '@/bot/futuresGrid/terms';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { OutdatedError } from '@/change/checks';
import { isPromisedAmountStillAcceptable } from '@/change/priceMoves';
import type { Data } from '@/network/answer/fields';
import {
  checkInfoReason,
  reduceBody,
  type ReduceParams,
  reducePositionAPI,
  reducePositionCheckAPI,
} from './reduceRequests';
import { createDirectionCheck, type PositionRisks } from './triggers';

// Users can close a part of a futures grid's position and get its margin back, immediately or at a trigger price.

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

/** Preview of a reduction, also of one whose loss exceeds the investment. `reducePosition` asks the user about that. */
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
 * Reduces the position. Before that, it checks the current price and asks the user about risks:
 *
 * - `askLoss`: the loss exceeds the investment, so that nothing will be paid out.
 * - `askLiquidation`: the bot could be liquidated before its stop-loss.
 * - `confirmStopRemoval`: the price would reach `conflictingStop`, a stop-loss or take-profit, before the trigger price. This
 *   stop would close the bot, so it is removed first.
 *
 * `displayedInvestment` is the part of the investment that would be returned, before profit or loss, as the user has seen it. If
 * it has become noticeably lower since, nothing is sent.
 */
export const reducePosition = defineBotChange({
  ifUnchanged: (bot, { condition }: Reduction) => {
    // Nothing is sent if one of these values has changed since the user saw them. The position's size isn't among them, as it
    // changes with each trade of the grid.
    const { quote_investment: investment, trend, leverage } = bot.exchangeGridV4FuturesOrder ?? {};
    // A reduction at a price replaces the pending one, and can remove a stop before that price.
    const triggerPrice = condition && bot.exchangeGridV4FuturesOrder?.invest_out_triggers;
    return { investment, direction: trend, leverage, triggerPrice, ...(condition && seenStops(bot)) };
  },
  run: (
    bot,
    reduction: Reduction,
    askLoss: () => Observable<boolean>,
    onOutcome?: OutcomeReporter<Data>,
    {
      conflictingStop,
      confirmStopRemoval,
      askLiquidation,
      displayedInvestment,
    }: PositionRisks & { displayedInvestment?: string } = {},
  ) =>
    changeBot(
      bot,
      'reduce',
      reduction,
      async (requested, tools) => {
        const { askUser, check, send } = tools;
        const request = { ...reduceParams(bot, requested), orderId: bot.id };
        // Without `skip_loss_check`, the server rejects a loss above the investment. So the first check shows whether there is one,
        // and the request only skips it after the user has accepted the loss.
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
              // "GTE": the loss is greater than or equal to the investment.
              exceedsInvestment = reason === ReducePositionCheckFailedReason.LOSS_GTE_INVESTMENT;
              // The user can accept a loss above the investment, but no other rejection.
              if (!check_result && !exceedsInvestment)
                throw { code: reason, message: checkInfoReason({ reason }) };
              if (
                displayedInvestment !== undefined &&
                !isPromisedAmountStillAcceptable(estimate_investment, displayedInvestment)
              )
                throw new OutdatedError();
              return exceedsInvestment ? { about: 'loss', ask: askLoss } : true;
            }),
          ),
        );
        if (askLiquidation)
          await check(
            repeatCheck(bot.displayed, {
              fetchPreview: () => fetchCheck({ skip_loss_check: true }),
              reasonOf: checkInfoReason,
              // The check above has already compared `displayedInvestment`.
              confirmedAmount: 'as typed',
              askLiquidation,
            }),
          );
        // `isOnlySearching()`: a check has failed, but an earlier attempt got no response. `send` then only searches for its
        // result, and removes no stop.
        if (confirmStopRemoval && !tools.isOnlySearching()) await askUser(confirmStopRemoval());
        const finalRequest = { ...request, skip_loss_check: exceedsInvestment };
        const { orderId: _id, ...body } = finalRequest;
        return sendWithoutStop(bot.displayed, { stop: conflictingStop, next: 'reduce' }, tools, () =>
          send('reduce', reduceBody(body), {
            request: (requestId) => reducePositionAPI(finalRequest, bot.orderType, requestId),
            // Only immediate reductions always appear in the bot's history: others can still be cancelled or replaced.
            createsRecord: !requested.condition,
          }),
        );
      },
      onOutcome,
    ),
});
