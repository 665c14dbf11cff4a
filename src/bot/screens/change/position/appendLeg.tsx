import { firstValueFrom, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { withoutImpossibleTopUp, withReadableError } from '@/bot/change/botErrors';
import { botLockKey } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { ifBotHasState } from '@/bot/change/readBot';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { createOrder } from '@/bot/create/createOrder';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { botQueryKey } from '@/bot/live/botOrders';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { hedgeDraftFrom, type HedgeLeg, hedgeRequest } from '@/bot/screens/create/hedgeGrid/hedgeRequest';
import { hedgeSummary } from '@/bot/screens/create/hedgeGrid/hedgeSummary';
import { LegSheetWithBalance } from '@/bot/screens/create/hedgeGrid/LegSheetWithBalance';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { change } from '@/change/change';
import { isNearPrice } from '@/change/priceMoves';
import { reportOutcome } from '@/change/reportOutcome';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { latestPrice } from '@/market/ticker/latestPrice';
import { queries } from '@/network/query/queries';
import { estimateHedgeLiquidation } from './estimateHedgeLiquidation';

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
        const { liquidation, warning } = await estimateHedgeLiquidation(bot.displayed, side, leg, symbol);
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
          // After a lost response: the grid was added if the bot's record contains it.
          () =>
            ifBotHasState(bot, (latest) => latest.exchangeGridV4FuturesHedgeGridOrder?.[side] !== undefined),
        );
      },
      onOutcome: (outcome) => {
        void queries.refresh(botQueryKey);
        // If the balance is too low, the error message offers a deposit, but only where that would help: not for demo money.
        const readableOutcome = withoutImpossibleTopUp(bot.id, withReadableError(outcome));
        reportOutcome($st('hedge_grid_append_done'))(readableOutcome);
      },
    });
  },
});
