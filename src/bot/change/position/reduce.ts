import { map, type Observable } from 'rxjs';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { repeatCheck } from '@/bot/change/repeatCheck';
import { requireLatestPrice, triggerDirection } from '@/bot/change/requestPrices';
import { seenStops } from '@/bot/change/stops/seenStops';
import { sendWithoutStop } from '@/bot/change/stops/sendWithoutStop';
import { type PreviewInfo, useChangePreview } from '@/bot/change/useChangePreview';
import { ReducePositionCheckFailedReason } from '@/bot/futuresGrid/terms';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { OutdatedError } from '@/change/checks';
import { isPromisedAmountStillAcceptable } from '@/change/priceMoves';
import type { Data } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import {
  checkInfoReason,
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

/** Whether nothing would be paid out. "GTE": the loss is greater than or equal to the investment. */
const exceedsInvestment = ({ reason }: PreviewInfo) =>
  reason === ReducePositionCheckFailedReason.LOSS_GTE_INVESTMENT;

/** Throws if the server rejects the reduction. Accepts a loss above the investment, as the user is asked about that. */
const requireAccepted = (info: PreviewInfo) => {
  const { check_result, reason } = info;
  if (!check_result && !exceedsInvestment(info)) throw { code: reason, message: checkInfoReason({ reason }) };
};

/** Throws if the investment that would be returned has become noticeably lower than the displayed one. */
const requireDisplayedInvestment = (latest: Numeric | undefined, displayed: string | undefined) => {
  if (displayed === undefined) return;
  if (!isPromisedAmountStillAcceptable(latest, displayed)) throw new OutdatedError();
};

interface ReductionOptions extends PositionRisks {
  /** Part of the investment that would be returned, before profit or loss, as the user has seen it. */
  displayedInvestment?: string;
}

/**
 * Reduces the position. Before that, it checks the current price and asks the user about risks:
 *
 * - `askLoss`: the loss exceeds the investment, so that nothing will be paid out.
 * - `askLiquidation`: the bot could be liquidated before its stop-loss.
 * - `confirmStopRemoval`: the price would reach `conflictingStop`, a stop-loss or take-profit, before the trigger price. This
 *   stop would close the bot, so it is removed first.
 */
export const reducePosition = defineBotChange({
  ifUnchanged: (record, { condition }: Reduction) => {
    const grid = record.exchangeGridV4FuturesOrder;
    // Nothing is sent if one of these values has changed since the user saw them. The position's size isn't among them, as it
    // changes with each trade of the grid.
    const seen = { investment: grid?.quote_investment, direction: grid?.trend, leverage: grid?.leverage };
    if (!condition) return seen;
    // A reduction at a price replaces the pending one, and can remove a stop before that price.
    return { ...seen, triggerPrice: grid?.invest_out_triggers, ...seenStops(record) };
  },
  run: (
    bot,
    reduction: Reduction,
    askLoss: () => Observable<boolean>,
    onOutcome?: OutcomeReporter<Data>,
    { conflictingStop, confirmStopRemoval, askLiquidation, displayedInvestment }: ReductionOptions = {},
  ) =>
    changeBot(
      bot,
      'reduce',
      reduction,
      async (requested, tools) => {
        const { check, send } = tools;
        const params = reduceParams(bot, requested);
        const fetchPreview = ({ acceptsHighLoss }: { acceptsHighLoss: boolean }) =>
          reducePositionCheckAPI(
            { ...params, orderId: bot.id, skip_loss_check: acceptsHighLoss },
            bot.orderType,
          );

        // Immediate reductions don't need a price.
        if (requested.condition) {
          await check(() => verifyLivePrices([bot]));
          await check(createDirectionCheck(bot, requested.condition));
        }

        let isHighLoss = false;
        await check(() =>
          fetchPreview({ acceptsHighLoss: false }).pipe(
            map((info) => {
              isHighLoss = exceedsInvestment(info);
              requireAccepted(info);
              requireDisplayedInvestment(info.estimate_investment, displayedInvestment);
              // Asks the user, and ends the change if they decline.
              return isHighLoss ? { about: 'loss', ask: askLoss } : true;
            }),
          ),
        );

        // Warns if the reduced bot could be liquidated before its stop-loss. The user has already accepted a high loss above, so it
        // must not lead to a rejection here.
        if (askLiquidation)
          await check(
            repeatCheck(bot.displayed, {
              fetchPreview: () => fetchPreview({ acceptsHighLoss: true }),
              reasonOf: checkInfoReason,
              // Compared by the check above.
              confirmedAmount: undefined,
              askLiquidation,
            }),
          );

        await tools.confirmSending(() => confirmStopRemoval?.());

        const body = { skip_loss_check: isHighLoss, ...params };
        return sendWithoutStop(bot.displayed, { stop: conflictingStop, next: 'reduce' }, tools, () =>
          // After a lost response, the bot's history is searched for a reduction with the values of `body`.
          send('reduce', body, {
            request: (requestId) => reducePositionAPI({ ...body, orderId: bot.id }, bot.orderType, requestId),
            // Only immediate reductions always appear in the bot's history: others can still be cancelled or replaced.
            createsRecord: !requested.condition,
          }),
        );
      },
      onOutcome,
    ),
});
