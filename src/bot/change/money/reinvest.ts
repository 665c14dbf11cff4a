import { firstValueFrom, map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { currentRangeOf } from '@/bot/change/adjust/adjustFuturesGrid';
import {
  adjustBody,
  type AdjustCheckInfo,
  adjustParamsAPI,
  type AdjustParams,
  checkAdjustParams,
} from '@/bot/change/adjust/adjustRequest';
import { type BotTools, changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { liqBeforeStopLoss } from '@/bot/change/liqBeforeStopLoss';
import { checkInfoReasonWhenAdjusting as adjustmentRejectionText } from '@/bot/change/reasons';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { seenStop } from '@/bot/change/stops/seenStops';
import { sendWithoutStop } from '@/bot/change/stops/sendWithoutStop';
import { AdjustParamsSence, AdjustParamsType } from '@/bot/futuresGrid/terms';
import { isProfitStop, profitStops } from '@/bot/grid/stopKinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { rangeOf } from '@/bot/read/gridOf';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { reportOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';

/**
 * Why nothing was reinvested. `PRE_CHECK_FAIL`: the server rejects it. `STOP_LOSS_RISK`: the stop-loss would close the grid at once.
 * `LIQ_ADVERSELY`: the grid would be liquidated before reaching its stop-loss.
 */
export const ReinvestFailReason = stringEnum('PRE_CHECK_FAIL', 'STOP_LOSS_RISK', 'LIQ_ADVERSELY');
export type ReinvestFailReason = keyof typeof ReinvestFailReason;

export interface ReinvestmentInfo extends AdjustCheckInfo {
  /** Investment after reinvesting. */
  actualInvestment?: string;
  /** Text for the user, if the server would reject it. Otherwise empty. */
  rejectionText: string;
}
export interface ReinvestResult {
  reinvestmentInfo: ReinvestmentInfo;
  /** Set if nothing was reinvested. */
  failReason: ReinvestFailReason | null;
}

/** Keeps the range and adds no funds. */
export const getCommitReinvestApiParams = (bot: ExchangeOrder): AdjustParams => ({
  ...currentRangeOf(bot),
  type: AdjustParamsType.adjust_params,
  quote_investment: '0',
  extra_margin_amount: '0',
  is_reinvest: true,
  adjust_params_sence: AdjustParamsSence.reinvest,
});

/** Preview of reinvesting at the latest price. */
export const preCheckReinvestment = (
  bot: ExchangeOrder,
  price: string = requireLatestPrice(bot),
): Observable<ReinvestmentInfo> =>
  checkAdjustParams(bot.id, getCommitReinvestApiParams(bot), price).pipe(
    map((info) => ({
      ...info,
      actualInvestment: info.quote_investment_after,
      rejectionText: info.check_result
        ? ''
        : adjustmentRejectionText({ reason: info.reason, isOnlyReinvest: true }),
    })),
  );

/** Fraction of the investment. After reinvesting, profit starts near 0, so a higher stop-loss would close the grid. */
const highestStopLoss = '-0.01';

interface StopRisk {
  checkInfo?: Pick<ReinvestmentInfo, 'check_result'>;
  innerOrder: Pick<FuturesGridOrder, 'loss_stop_type' | 'stop_for_ui'>;
  actualInvestment?: Numeric;
  /** Replaces `highestStopLoss`. */
  tpSlSettingCheckBuffer?: { sl: Numeric };
}

/** Whether a profit-based stop-loss would close the grid right after reinvesting. */
export const checkStopLossRisk = ({
  checkInfo,
  innerOrder: { loss_stop_type, stop_for_ui },
  actualInvestment,
  tpSlSettingCheckBuffer: { sl: limit } = { sl: highestStopLoss },
}: StopRisk): boolean => {
  const stop = new SafeDecimal(stop_for_ui);
  if (!checkInfo?.check_result || stop.isZero()) return false;
  if (!isProfitStop(loss_stop_type)) return false;
  const stopFraction = profitStops[loss_stop_type].toFraction(stop, actualInvestment);
  // If the investment is unknown, only a stop-loss at a positive profit is sure to trigger.
  return stopFraction ? stopFraction.greaterThanOrEqualTo(limit) : stop.greaterThan(0);
};

/** Reason why the stop-loss has to be removed before reinvesting. `checkInfo`: the preview. */
export const reinvestRiskOf = (
  grid: FuturesGridOrder,
  checkInfo: AdjustCheckInfo,
): ReinvestFailReason | null => {
  if (checkStopLossRisk({ checkInfo, innerOrder: grid, actualInvestment: checkInfo.quote_investment_after }))
    return ReinvestFailReason.STOP_LOSS_RISK;
  return liqBeforeStopLoss(grid, checkInfo) ? ReinvestFailReason.LIQ_ADVERSELY : null;
};

/** Leaves the success message to the caller. */
const reportReinvestment = reportOutcome();

/**
 * Called if the server's preview rejects the reinvestment. The reason may be an earlier attempt that has succeeded, so that no profit
 * is left, although its response was lost. Returns whether that is so. `reinvest` sends nothing then.
 */
const hasSucceededBefore = async (
  { check }: BotTools,
  rejectionText: string,
  reinvest: () => Promise<unknown>,
): Promise<boolean> => {
  const rejection = new Error(rejectionText);
  try {
    // Throws the rejection, unless the response to an earlier attempt was lost.
    await check(() => {
      throw rejection;
    });
    // After a failed check, this only searches for the result of that attempt. If there is none, it throws the rejection.
    await reinvest();
    return true;
  } catch (error) {
    // Other errors, such as a lost connection, stay errors.
    if (error !== rejection) throw error;
    return false;
  }
};

/**
 * Reinvests the profit of a futures grid. Afterwards, its stop-loss might close it at once, or only be reached after a liquidation.
 * The stop-loss is then removed first, if the user has agreed (`canRemoveStop`). Otherwise nothing is invested, and the result
 * contains the reason.
 */
export const commitReinvestment = defineBotChange({
  ifUnchanged: (bot) => ({
    ...rangeOf(bot),
    ...seenStop(bot, 'stop-loss'),
  }),
  run: (bot, canRemoveStop: boolean, reportResult: OutcomeReporter<ReinvestResult> = reportReinvestment) => {
    let hasFailedWithoutStop = false;
    return changeBot(
      bot,
      'reinvest',
      // Not renamed, as it is stored on the device to recognize a second attempt.
      { isSlRiskClearanceRequired: canRemoveStop },
      async (_, tools): Promise<ReinvestResult> => {
        await tools.check(() => verifyLivePrices([bot]));
        const { displayed } = bot;
        const grid = displayed.exchangeGridV4FuturesOrder;
        const open_price = requireLatestPrice(bot);
        const reinvestmentInfo = await firstValueFrom(preCheckReinvestment(displayed, open_price));
        const request = { ...getCommitReinvestApiParams(displayed), orderId: bot.id, open_price };
        const reinvest = () =>
          tools.send('adjust_params', adjustBody(request, open_price), {
            request: (requestId) => adjustParamsAPI(request, requestId),
          });
        if (!reinvestmentInfo.check_result) {
          const hasSucceeded = await hasSucceededBefore(tools, reinvestmentInfo.rejectionText, reinvest);
          return { reinvestmentInfo, failReason: hasSucceeded ? null : ReinvestFailReason.PRE_CHECK_FAIL };
        }

        const stopRisk = grid ? reinvestRiskOf(grid, reinvestmentInfo) : null;
        if (stopRisk && !canRemoveStop) return { reinvestmentInfo, failReason: stopRisk };
        const stop = stopRisk ? ChangeTriggerPriceType.stopLoss : undefined;
        await sendWithoutStop(displayed, { stop, next: 'reinvest' }, tools, () =>
          reinvest().catch((error: unknown) => {
            // `sendWithoutStop` has removed the stop before, unless this was only a search for the result of an earlier attempt.
            hasFailedWithoutStop = stop !== undefined && !tools.isOnlySearching();
            throw error;
          }),
        );
        return { reinvestmentInfo, failReason: null };
      },
      (outcome) => {
        reportResult(outcome);
        if (hasFailedWithoutStop)
          showPersistentNotice(
            $st(outcome.status === 'unknown' ? 'bot_trigger_stop_gone' : 'reinvest_stop_loss_gone'),
            `removed stop of ${bot.id}`,
          );
      },
    );
  },
});
