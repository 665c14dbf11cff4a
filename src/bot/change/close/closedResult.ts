import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { gridCoinOf, gridOf } from '@/bot/card/presentations/spotGrids';
import { paidToUser } from '@/bot/copy/amountDueToLeader';
import { totalProfitOf } from '@/bot/detail/profits';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { sumOf } from '@/bot/profit/figures';
import { paidOutOf, payoutOfClosedSides } from '@/bot/profit/futuresGridProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

const sidesOf = ({ exchangeGridV4FuturesHedgeGridOrder: hedge }: ExchangeOrder) =>
  [hedge?.long, hedge?.short].flatMap((side) => side ?? []);

/** Total investment in the quote coin. Undefined if the record lacks it, or if the bot is counted in another coin. */
const investmentOf = (bot: ExchangeOrder, addedMargin: number): number | undefined => {
  const grid = gridOf(bot);
  if (grid) return gridCoinOf(bot, grid) === bot.base ? undefined : grid.totalCost;
  const futures = bot.exchangeGridV4FuturesOrder ?? bot.exchangeGridV4FuturesHedgeGridOrder;
  // With a bonus or locked funds, the user receives a different part.
  if (bot.exchangeGridV4FuturesOrder?.locked_order || isPaidByBonus(bot)) return undefined;
  if (futures) return futures.totalCost + futures.extra_margin;
  const { exchangeFSTOrder: trade, exchangeFSAOrder: arbitrage, exchangeCopyBotOrder: copy } = bot;
  if (trade) return trade.quote_invest + trade.transfer_in - trade.transfer_out;
  if (arbitrage) return arbitrage.investment + addedMargin;
  if (copy?.group_info) return copy.group_info.quote_type_investment;
  const plan = bot.exchangeAIPOrder ?? bot.exchangeEnhancedAipOrder;
  const record = plan ?? bot.exchangeMTGOrder ?? bot.exchangeSROrder;
  return record?.totalInvest ?? bot.exchangeSCOrder?.quoteOriginalInvestment;
};

/**
 * Amount that was already paid out while the bot was running: withdrawn profit, reduced positions, and closed grids of a hedge.
 */
const paidOutBefore = (bot: ExchangeOrder): number => {
  const sides = sidesOf(bot);
  const futures = bot.exchangeGridV4FuturesOrder ? [bot.exchangeGridV4FuturesOrder] : sides;
  const paidOut = sumOf(futures.map((grid) => paidOutOf(grid).toNumber()));
  const withdrawnProfit =
    paidOut + (gridOf(bot)?.profitWithdrawn ?? bot.exchangeFSAOrder?.profitWithdrawn ?? 0);
  return paidToUser(bot, withdrawnProfit).toNumber() + payoutOfClosedSides(sides);
};

/**
 * Payout of a closed bot in its quote coin, calculated from its records before and after closing. Undefined if it was paid in
 * other coins or if a value is missing, as an estimate must not look like a result. `addedMargin` is only required for arbitrage
 * bots, whose records lack the margin that was added later.
 */
export const closedResult = (
  closedBot: ExchangeOrder,
  runningBot: ExchangeOrder,
  closeMode: BotOrderCloseModel = BotOrderCloseModel.TO_QUOTE,
  addedMargin = Number.NaN,
): number | undefined => {
  const [totalInvestment, totalProfit] = [
    investmentOf(closedBot, addedMargin),
    totalProfitOf(closedBot)?.profit,
  ];
  if (closeMode !== BotOrderCloseModel.TO_QUOTE || totalInvestment === undefined || totalProfit === undefined)
    return undefined;
  const result = totalInvestment + totalProfit - paidOutBefore(runningBot);
  return Number.isNaN(result) ? undefined : Math.max(0, result);
};

/** Payout of one grid of a hedge that continues. Undefined while that grid is running. */
export const closedSideResult = (bot: ExchangeOrder, side: HedgeSide): number | undefined => {
  const grid = bot.exchangeGridV4FuturesHedgeGridOrder?.[side];
  return grid && !grid.isRunning ? payoutOfClosedSides([grid]) : undefined;
};
