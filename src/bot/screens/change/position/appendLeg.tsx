import { catchError, firstValueFrom, map, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { withoutImpossibleTopUp, withReadableError } from '@/bot/change/botErrors';
import { botLockKey } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { ifBotHasState } from '@/bot/change/readBot';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { createOrder } from '@/bot/create/createOrder';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { botQueryKey } from '@/bot/live/botOrders';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { hedgeDraftFrom, type HedgeLeg, hedgeRequest } from '@/bot/screens/create/hedgeGrid/hedgeRequest';
import { hedgeSummary } from '@/bot/screens/create/hedgeGrid/hedgeSummary';
import { LegSheetWithBalance } from '@/bot/screens/create/hedgeGrid/LegSheetWithBalance';
import { requestHedgeLiquidation } from '@/bot/screens/create/hedgeGrid/useHedgeInfo';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { change } from '@/change/change';
import { isNearPrice } from '@/change/priceMoves';
import { reportOutcome } from '@/change/reportOutcome';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { latestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';

const unknownLiquidation = { liquidation: '--', warning: '' };

/**
 * What a running hedge is worth beyond the investments of its grids: extra margin, and the profit so far. Negative after a loss,
 * `NaN` if unknown.
 */
const spareMarginOf = (bot: ExchangeOrder): number => {
  const totals = totalsOf(botWithProfit(bot.id).read() ?? bot);
  if (!totals) return Number.NaN;
  const spareMargin = remainingValueOf(totals) - totals.invested;
  // Every grid starts with a small loss, its opening fee. Up to 1 %, it is ignored: see `canEstimate`.
  const isSmallLoss = spareMargin < 0 && spareMargin > totals.invested * -0.01;
  return isSmallLoss ? 0 : spareMargin;
};

/** Liquidation price and warning for the hedge with both legs, which share their margin. Unknown if the estimate fails. */
const estimateLiquidation = async (
  bot: ExchangeOrder,
  side: HedgeSide,
  leg: HedgeLeg,
  pair: ExchangeSymbol,
) => {
  const spareMargin = spareMarginOf(bot);
  // The server only estimates the liquidation of new hedges, so the running one is described as a new one with both grids. That can
  // have extra margin, but no loss.
  const canEstimate = spareMargin >= 0;
  if (!canEstimate) return unknownLiquidation;
  const extraMargin = spareMargin > 0 ? new SafeDecimal(spareMargin).toFixed(2, SafeDecimal.ROUND_DOWN) : '';
  const wholeHedge = { ...hedgeDraftFrom(bot), [side]: leg, extraMargin };
  return firstValueFrom(
    requestHedgeLiquidation(hedgeRequest(bot.orderType, wholeHedge, pair), pair).pipe(
      catchError(() => of(unknownLiquidation)),
    ),
  );
};

/**
 * A hedge consists of a long and a short grid, its legs. Adds the missing one to a running bot. Returns `undefined` if the user
 * closes the form.
 */
export const appendLeg = defineBotChange({
  ifUnchanged: ({ exchangeGridV4FuturesHedgeGridOrder: hedge }) => {
    // If another device has changed one of these values while the form was open, nothing is sent.
    const grids = [hedge?.long, hedge?.short];
    return {
      margin: hedge?.extra_margin,
      status: grids.map((grid) => grid?.isRunning),
      settings: grids.map((grid) => [grid?.low, grid?.high, grid?.number, grid?.leverage, grid?.totalCost]),
    };
  },
  run: async (bot, side: HedgeSide) => {
    const symbol = SymbolDataProvider.getSymbol(bot.base, bot.quote);
    if (!symbol) return undefined;
    const enteredLeg = await firstValueFrom(
      showQuestion<HedgeLeg>(presentInSheet(), ({ answer, close }) => (
        <LegSheetWithBalance
          isAppended
          {...{ side, symbol }}
          hedge={hedgeDraftFrom(bot.displayed)}
          type={bot.orderType}
          leadBotId={bot.displayed.copy_bot_order_id}
          onSet={answer}
          onClose={close}
        />
      )),
      { defaultValue: undefined },
    );
    if (!enteredLeg) return undefined;
    return change({
      lockKey: botLockKey(bot),
      kind: 'bot.append',
      choice: enteredLeg,
      precondition: bot.precondition,
      // A hedge has only one grid per side, so the side identifies a retry even if the suggested range changes.
      dedupeBy: () => side,
      steps: async (leg, tools) => {
        const request = hedgeRequest(bot.orderType, { [side]: leg, extraMargin: '' }, symbol);
        // The summary that the user confirms is calculated at this price.
        const priceOfSummary = requireLatestPrice(bot);
        const { liquidation, warning } = await estimateLiquidation(bot.displayed, side, leg, symbol);
        const { rows } = hedgeSummary({ gridProParam: request }, symbol, { liquidation, warning });
        // Both checks run again after the user has confirmed.
        await tools.check(() => verifyLivePrices([bot]));
        await tools.check(() => isNearPrice(latestPrice(bot), priceOfSummary));
        await tools.askUser(
          confirmBot(
            { rows, notes: [...(warning ? [warning] : []), $st('hedge_grid_append_text')] },
            { title: $st('hedge_grid_leg_add'), action: $st('hedge_grid_leg_add') },
          ),
        );
        // Like the request for a new bot with only this grid, plus the id of the running bot.
        const gridProParam = { ...request, hm_order_id: bot.id };
        return tools.send(
          (requestId) => createOrder({ gridProParam }, requestId).pipe(map(() => true as const)),
          () =>
            ifBotHasState(bot, (latest) => latest.exchangeGridV4FuturesHedgeGridOrder?.[side] !== undefined),
        );
      },
      onOutcome: (outcome) => {
        void queries.refresh(botQueryKey);
        reportOutcome($st('hedge_grid_append_done'))(
          withoutImpossibleTopUp(bot.id, withReadableError(outcome)),
        );
      },
    });
  },
});
