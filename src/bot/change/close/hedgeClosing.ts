import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, investmentFigure, priceFigure, profitFigure } from '@/bot/card/figureTexts';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { gridPayoutOf } from '@/bot/profit/settledProfit';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { sideProceeds } from './expectedPayout';
import type { Rates } from './fundsCalculation';

/** Investment and profit of one grid of a hedge, with the amounts that explain the difference to the payout. */
export const sideClosingRows = (bot: BotOf<'future_hedge_grid'>, rates: Rates, side: HedgeSide): Figure[] => {
  const grid = bot.exchangeGridV4FuturesHedgeGridOrder[side];
  if (!grid) return [];
  const invested = investmentFigure(grid.totalCost, bot.quote);
  // A grid that waits for its trigger price has no profit yet, so that price is shown instead.
  if (grid.isConditionAndNotTriggered)
    return [invested, priceFigure($st('bot_grid_confirm_trigger'), grid.condition, bot)];
  // The leader's share isn't deducted, as it refers to the profit of both grids.
  const paidOut = gridPayoutOf(grid).toNumber();
  const coveredLoss = -Math.min(0, sideProceeds(bot, side, rates)?.quote ?? 0);
  return [
    invested,
    profitFigure($st('bot_card_total'), grid.totalProfit, bot.quote),
    ...(paidOut !== 0 ? [amountFigure($st('bot_close_taken_out'), paidOut, bot.quote)] : []),
    // A loss above the grid's own funds is covered by the other grid, as both share their margin.
    ...(coveredLoss > 0 ? [amountFigure($st('hedge_close_owed'), coveredLoss, bot.quote)] : []),
  ];
};
