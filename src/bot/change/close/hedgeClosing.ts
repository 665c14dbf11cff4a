import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, investmentFigure, priceFigure, profitFigure } from '@/bot/card/figureTexts';
import { receivedProfit } from '@/bot/copy/amountDueToLeader';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { paidOutOf, payoutOfClosedSides } from '@/bot/profit/futuresGridProfit';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Rates, sideResult } from './closePayout';

/** Investment and profit of a hedge or one of its grids, with the amounts that explain the difference to the payout. */
export const hedgeClosingRows = (
  bot: BotOf<'future_hedge_grid'>,
  rates: Rates,
  /** The grid that is closed. Undefined for the whole hedge. */
  side?: HedgeSide,
): Figure[] => {
  const { long, short, extra_margin: margin } = bot.exchangeGridV4FuturesHedgeGridOrder;
  // A closed grid still counts towards the profit of the hedge.
  const grids = [long, short].flatMap((grid) =>
    grid && (side === undefined || grid.trend === side) ? [grid] : [],
  );
  const [firstGrid] = grids;
  // A single grid that waits for its trigger price has no profit yet, so that price is shown instead.
  if (firstGrid?.isRunning && grids.length === 1 && firstGrid.isConditionAndNotTriggered)
    return [
      investmentFigure(firstGrid.quote_investment, bot.quote),
      priceFigure($st('bot_grid_confirm_trigger'), firstGrid.condition, bot),
    ];
  const total = SafeDecimal.sum(0, ...grids.map((grid) => grid.totalProfit)).toNumber();
  // Funds that a closed grid has already returned, while the other one continues.
  const closedSidesPayout = payoutOfClosedSides(grids);
  const paidOut = SafeDecimal.sum(0, ...grids.map(paidOutOf));
  // The leader's share is only deducted for the whole hedge, as it refers to the profit of both grids.
  const withdrawnAmount = (side ? paidOut : receivedProfit(bot, paidOut)).toNumber();
  const coveredLoss = side ? -Math.min(0, sideResult(bot, side, rates)?.quote ?? 0) : 0;
  return [
    investmentFigure(SafeDecimal.sum(0, ...grids.map((grid) => grid.totalCost)).toNumber(), bot.quote),
    ...(side || !margin ? [] : [amountFigure($st('grid_futures_dynamic_margin'), margin, bot.quote)]),
    profitFigure($st('bot_card_total'), total, bot.quote),
    ...(withdrawnAmount !== 0 ? [amountFigure($st('bot_close_taken_out'), withdrawnAmount, bot.quote)] : []),
    ...(closedSidesPayout !== 0
      ? [amountFigure($st('hedge_close_returned'), closedSidesPayout, bot.quote)]
      : []),
    // A loss above the grid's own funds is covered by the other grid, as both share their margin.
    ...(coveredLoss > 0 ? [amountFigure($st('hedge_close_owed'), coveredLoss, bot.quote)] : []),
  ];
};
