import { arePricesLive } from '@/bot/arePricesLive';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { hasSameDirection, removeConflictingStop, type Risks } from '@/bot/change/position/triggers';
import { recordProves } from '@/bot/change/readBot';
import { checkInfoReason, checkInfoReasonWhenAdjusting } from '@/bot/change/reasons';
import { repeatCheck } from '@/bot/change/repeatCheck';
import { useChangePreview } from '@/bot/change/useChangePreview';
import { openPriceOf } from '@/bot/latestPrice';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { reliesOn, reliesOnNothing } from '@/change/basis';
import { containsUnknown, type Data } from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { adjustBody, adjustParamsAPI, type AdjustParams, checkAdjustParams } from './adjustRequest';

/** Current range of a grid, in prices of the traded pair. */
export const currentRangeOf = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder) => ({
  top: new SafeDecimal(orNaN(grid?.high)).toFixed(),
  bottom: new SafeDecimal(orNaN(grid?.low)).toFixed(),
  row: String(orNaN(grid?.number)),
});

/** For requests that include the current range unchanged. */
export const reliesOnRange = (bot: ExchangeOrder) => reliesOn(recordProves(bot, currentRangeOf));

/** Preview of an adjustment while the form is edited. Sends no request without parameters, and fails if the range is unknown. */
export const useAdjustParamsCheckInfo = (bot: ExchangeOrder, params: AdjustParams | undefined) => {
  const isUnknown = containsUnknown(params);
  const check = useChangePreview(bot, 'adjust', isUnknown ? undefined : params, (wanted, openPrice) =>
    checkAdjustParams(bot.id, wanted, openPrice),
  );
  return isUnknown ? { ...check, error: 'FIGURE_UNKNOWN' } : check;
};

/**
 * Identifies a retry after a lost response. A new range is identified by its prices, as the missing amount changes with the
 * market; an added investment by its amount, as the request only repeats the current range.
 */
export const adjustmentDedupeKeyOf = (params: AdjustParams) => {
  const { quote_investment, extra_margin_amount, top, bottom, row, ...others } = params;
  return params.is_reinvest === undefined
    ? { ...others, quote_investment, extra_margin_amount }
    : { ...others, top, bottom, row };
};

/** Changes the range of a grid or adds funds to it, after the user has confirmed the risks. */
export const adjustGrid = (
  bot: ExchangeOrder,
  params: AdjustParams,
  tell?: OutcomeReporter<Data>,
  { conflictingStop, confirmStopRemoval, askLiquidation }: Risks = {},
) =>
  changeBot(
    bot,
    'adjust',
    params,
    params.condition ? reliesOnNothing('adds the typed amount at the typed price') : reliesOnRange(bot),
    async (chosen, tools) => {
      const { condition } = chosen;
      await tools.check(() => arePricesLive([bot]));
      if (condition) await tools.check(hasSameDirection(bot, condition));
      await tools.check(
        repeatCheck(bot, {
          ask: () => checkAdjustParams(bot.id, chosen, openPriceOf(bot)),
          sum: 'as typed',
          reasonOf: chosen.is_reinvest === undefined ? checkInfoReason : checkInfoReasonWhenAdjusting,
          askLiquidation,
        }),
      );
      if (confirmStopRemoval && !tools.isRefused()) await tools.ask(confirmStopRemoval());
      await removeConflictingStop(bot, conflictingStop, tools);
      const request = { ...chosen, orderId: bot.id, open_price: openPriceOf(bot) };
      return tools.send('adjust_params', adjustBody(request, request.open_price), {
        request: (once) => adjustParamsAPI(request, once),
        createsRecord: chosen.is_reinvest === undefined && !condition,
      });
    },
    tell,
    adjustmentDedupeKeyOf,
  );
