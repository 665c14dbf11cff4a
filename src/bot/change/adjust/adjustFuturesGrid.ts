import { areRangesHidden } from '@/bot/card/pageOfBot';
import { type BotTools, changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange, type SeenBot } from '@/bot/change/defineBotChange';
import { createDirectionCheck, type PositionRisks } from '@/bot/change/position/triggers';
import {
  checkInfoReason as additionRejectionText,
  checkInfoReasonWhenAdjusting as adjustmentRejectionText,
} from '@/bot/change/reasons';
import { repeatCheck } from '@/bot/change/repeatCheck';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { seenStop } from '@/bot/change/stops/seenStops';
import { sendWithoutStop } from '@/bot/change/stops/sendWithoutStop';
import { useChangePreview } from '@/bot/change/useChangePreview';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { rangeOf } from '@/bot/read/gridOf';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { containsUnknown, type Data } from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { adjustBody, adjustParamsAPI, type AdjustParams, checkAdjustParams } from './adjustRequest';

/** How the user adjusts a running futures grid. A new range can need more funds, too. */
const kindOfAdjustment = ({ is_reinvest, condition: triggerPrice }: AdjustParams) => {
  // With a new range, this flag says whether the profit or loss so far becomes part of the investment. Otherwise, it isn't set.
  if (is_reinvest !== undefined) return 'newRange';
  return triggerPrice ? 'addFundsAtTrigger' : 'addFundsNow';
};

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
 * Identifies a retry after a lost response. A new range is identified by its prices, as its required funds follow the market.
 * Added funds are identified by their amount.
 */
export const adjustmentDedupeKeyOf = (params: AdjustParams) => {
  const { quote_investment, extra_margin_amount, top, bottom, row, ...others } = params;
  return kindOfAdjustment(params) === 'newRange'
    ? { ...others, top, bottom, row }
    : { ...others, quote_investment, extra_margin_amount };
};

/** Checks the adjustment again at the current price, as the preview in the form can be outdated. */
const createServerCheck = (
  bot: SeenBot<unknown>,
  params: AdjustParams,
  askLiquidation: PositionRisks['askLiquidation'],
) =>
  repeatCheck(bot.displayed, {
    fetchPreview: () => checkAdjustParams(bot.id, params, requireLatestPrice(bot)),
    reasonOf: kindOfAdjustment(params) === 'newRange' ? adjustmentRejectionText : additionRejectionText,
    // The request contains the typed amount.
    confirmedAmount: undefined,
    askLiquidation,
  });

const sendAdjustment = (bot: SeenBot<unknown>, params: AdjustParams, { send }: BotTools) => {
  const adjustment = { ...params, orderId: bot.id, open_price: requireLatestPrice(bot) };
  // After a lost response, the bot's history is searched for a change with these values.
  const searchedBody = adjustBody(adjustment, adjustment.open_price);
  return send('adjust_params', searchedBody, {
    request: (requestId) => adjustParamsAPI(adjustment, requestId),
    createsRecord: kindOfAdjustment(params) === 'addFundsNow',
  });
};

/**
 * Changes the range of a grid or adds funds to it, after the user has confirmed the risks. `conflictingStop` is a stop-loss or
 * take-profit that would close the grid before the price reaches the trigger price, so it is removed first.
 */
export const adjustGrid = defineBotChange({
  // Values that another device may have changed while the form was open. If one differs, nothing is sent, and the user reads its name,
  // such as "trigger price".
  ifUnchanged: (bot, { condition }: AdjustParams) => {
    const seenValues = { ...rangeOf(bot), ...seenStop(bot, 'stop-loss') };
    if (!condition) return seenValues;
    // Funds that are added at a trigger price replace those that still wait for another one. This can also remove the take-profit.
    const triggerPrice = bot.exchangeGridV4FuturesOrder?.invest_in_triggers;
    return { ...seenValues, ...seenStop(bot, 'stop-profit'), triggerPrice };
  },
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
        const { condition: triggerPrice } = requested;
        await tools.check(() => verifyLivePrices([bot]));
        if (triggerPrice) await tools.check(createDirectionCheck(bot, triggerPrice));
        await tools.check(createServerCheck(bot, requested, askLiquidation));
        await tools.confirmSending(() => confirmStopRemoval?.());
        // `next` names this change in a warning, in case the app is closed after it has removed the stop.
        const removal = { stop: conflictingStop, next: 'add' } as const;
        return sendWithoutStop(bot.displayed, removal, tools, () => sendAdjustment(bot, requested, tools));
      },
      onOutcome,
      adjustmentDedupeKeyOf,
    ),
});
