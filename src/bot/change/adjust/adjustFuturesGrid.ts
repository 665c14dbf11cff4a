import { areRangesHidden } from '@/bot/card/pageOfBot';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { createDirectionCheck, type PositionRisks } from '@/bot/change/position/triggers';
import {
  checkInfoReason as additionRejectionText,
  checkInfoReasonWhenAdjusting as adjustmentRejectionText,
} from '@/bot/change/reasons';
import { repeatCheck } from '@/bot/change/repeatCheck';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { seenStop, seenStops } from '@/bot/change/stops/seenStops';
import { sendWithoutStop } from '@/bot/change/stops/sendWithoutStop';
import { useChangePreview } from '@/bot/change/useChangePreview';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { rangeOf } from '@/bot/read/gridOf';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { containsUnknown, type Data } from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { adjustBody, adjustParamsAPI, type AdjustParams, checkAdjustParams } from './adjustRequest';

// Users can adjust a running futures grid in two ways: they change its price range, or only add funds, at once or when the price
// reaches a trigger price (`condition`).

/**
 * Current range of a grid, in prices of the traded pair. Empty if the leader of a copy hides it: the server keeps the range if a
 * request contains none.
 */
export const currentRangeOf = (bot: ExchangeOrder): Partial<Record<'top' | 'bottom' | 'row', string>> => {
  if (areRangesHidden(bot)) return {};
  const { high, low, number } = bot.exchangeGridV4FuturesOrder ?? {};
  return {
    top: new SafeDecimal(orNaN(high)).toFixed(),
    bottom: new SafeDecimal(orNaN(low)).toFixed(),
    row: String(orNaN(number)),
  };
};

/** Preview of an adjustment while the form is edited. Sends no request without parameters, and fails if the range is unknown. */
export const useAdjustParamsCheckInfo = (bot: ExchangeOrder, params: AdjustParams | undefined) => {
  const isUnknown = containsUnknown(params);
  const check = useChangePreview(bot, 'adjust', isUnknown ? undefined : params, (requested, openPrice) =>
    checkAdjustParams(bot.id, requested, openPrice),
  );
  // Error code for missing values.
  return isUnknown ? { ...check, error: 'FIGURE_UNKNOWN' } : check;
};

/**
 * Whether an adjustment only adds funds. Its request contains a range, too, but the current one. The difference is that requests
 * for a new range always set `is_reinvest`.
 */
const addsOnlyFunds = ({ is_reinvest }: AdjustParams) => is_reinvest === undefined;

/**
 * Identifies a retry after a lost response. A new range is identified by its prices, as its required funds follow the market.
 * Added funds are identified by their amount.
 */
export const adjustmentDedupeKeyOf = (params: AdjustParams) => {
  const { quote_investment, extra_margin_amount, top, bottom, row, ...others } = params;
  return addsOnlyFunds(params)
    ? { ...others, quote_investment, extra_margin_amount }
    : { ...others, top, bottom, row };
};

/**
 * Changes the range of a grid or adds funds to it, after the user has confirmed the risks. Removes `conflictingStop`, which the
 * grid would reach before the trigger price.
 */
export const adjustGrid = defineBotChange({
  // Values that another device may have changed while the form was open. If one differs, nothing is sent.
  ifUnchanged: (bot, { condition }: AdjustParams) => ({
    ...rangeOf(bot),
    ...seenStop(bot, 'stop-loss'),
    // An addition at a price replaces the pending one, and can remove a take-profit before that price.
    triggerPrice: condition && bot.exchangeGridV4FuturesOrder?.invest_in_triggers,
    ...(condition && seenStops(bot)),
  }),
  run: (
    bot,
    params: AdjustParams,
    onOutcome?: OutcomeReporter<Data>,
    { conflictingStop, confirmStopRemoval, askLiquidation }: PositionRisks = {},
  ) =>
    changeBot(
      bot,
      'adjust',
      params,
      async (requested, tools) => {
        // Trigger price for adding funds. Other adjustments apply immediately.
        const { condition } = requested;
        await tools.check(() => verifyLivePrices([bot]));
        if (condition) await tools.check(createDirectionCheck(bot, condition));
        await tools.check(
          repeatCheck(bot.displayed, {
            fetchPreview: () => checkAdjustParams(bot.id, requested, requireLatestPrice(bot)),
            // The request contains the amount that the user typed, so there is none to compare with the preview.
            confirmedAmount: 'as typed',
            reasonOf: addsOnlyFunds(requested) ? additionRejectionText : adjustmentRejectionText,
            askLiquidation,
          }),
        );
        // After a lost response, `send` may only search for the result of the earlier request: there is nothing to confirm then.
        if (confirmStopRemoval && !tools.isOnlySearching()) await tools.askUser(confirmStopRemoval());
        return sendWithoutStop(bot.displayed, { stop: conflictingStop, next: 'add' }, tools, () => {
          const request = { ...requested, orderId: bot.id, open_price: requireLatestPrice(bot) };
          // `request` sends the change. The body is only used to find it after a lost response.
          return tools.send('adjust_params', adjustBody(request, request.open_price), {
            request: (requestId) => adjustParamsAPI(request, requestId),
            // Only funds that are added immediately create a record.
            createsRecord: addsOnlyFunds(requested) && !condition,
          });
        });
      },
      onOutcome,
      adjustmentDedupeKeyOf,
    ),
});
