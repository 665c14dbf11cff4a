import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { byKind } from '@/bot/byKind';
import { gridCoinOf, gridOf, type SpotGridBot } from '@/bot/card/presentations/spotGrids';
import { paidToUser } from '@/bot/copy/amountDueToLeader';
import { totalProfitOf } from '@/bot/detail/profits';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { paidOutOf, payoutOfClosedSides, settledProfitOf } from '@/bot/profit/futuresGridProfit';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { sumOf } from '@/network/number/sums';

const sidesOf = ({ exchangeGridV4FuturesHedgeGridOrder: { long, short } }: BotOf<'future_hedge_grid'>) =>
  [long, short].filter((side) => side !== undefined);

/** Amounts in the quote coin that determine the payout, besides the profit. */
interface Funds {
  /** Total investment. Undefined if the record lacks it, or if the bot is counted in another coin. */
  investment: ((bot: ExchangeOrder, addedMargin: number) => number | undefined) | undefined;
  /** Profit paid out or reinvested before the closing, and the payout of closed grids of a hedge. */
  paidOut?: (bot: ExchangeOrder) => number;
}

const spotGrid = {
  investment: (bot: SpotGridBot) => {
    const grid = gridOf(bot);
    return gridCoinOf(bot, grid) === bot.base ? undefined : grid.totalCost;
  },
  paidOut: (bot: SpotGridBot) => gridOf(bot).profitWithdrawn,
};
const position = {
  investment: ({ exchangeFSTOrder: trade }: BotOf<'futures_smart_trade' | 'futures_lite'>) =>
    trade.quote_invest + trade.transfer_in - trade.transfer_out,
};
const martingale = {
  investment: (bot: BotOf<'martingale' | 'futures_martingale'>) => bot.exchangeMTGOrder.totalInvest,
};
/** For types whose payout isn't calculated: `closedResult` is then undefined. */
const unknownInvestment = { investment: undefined };

/** A missing type is a compile error. */
const fundsByType = byKind<Funds>({
  grid: spotGrid,
  gridClassic: spotGrid,
  gridPro: spotGrid,
  gridV3: spotGrid,
  gridV4: spotGrid,
  grid_v5: spotGrid,
  ig: spotGrid,
  gridShort: spotGrid,
  gridLoan: spotGrid,
  gridLeverage: spotGrid,
  gridLeverageShort: spotGrid,
  // Predecessor of the current futures grid, with the record of a spot grid.
  gridFuture: spotGrid,
  future_grid_v4: {
    investment: (bot) => {
      const { locked_order, totalCost, extra_margin } = bot.exchangeGridV4FuturesOrder;
      // The calculation below would be wrong: a bonus is returned, and a locked grid gives away a part of its profit.
      return locked_order || isPaidByBonus(bot) ? undefined : totalCost + extra_margin;
    },
    paidOut: (bot) => settledProfitOf(bot.exchangeGridV4FuturesOrder).toNumber(),
  },
  future_hedge_grid: {
    investment: ({ exchangeGridV4FuturesHedgeGridOrder: hedge }) => hedge.totalCost + hedge.extra_margin,
    paidOut: (bot) => {
      const sides = sidesOf(bot);
      return sumOf(sides.map((side) => paidOutOf(side).toNumber())) + payoutOfClosedSides(sides);
    },
  },
  martingale,
  futures_martingale: martingale,
  smart_rebalance: { investment: (bot) => bot.exchangeSROrder.totalInvest },
  smart_copy: { investment: (bot) => bot.exchangeSCOrder.quoteOriginalInvestment },
  aip: { investment: (bot) => bot.exchangeAIPOrder.totalInvest },
  enhanced_aip: { investment: (bot) => bot.exchangeEnhancedAipOrder.totalInvest },
  twap: unknownInvestment,
  stopLimit: unknownInvestment,
  stop_limit_pro: unknownInvestment,
  trailingStop: unknownInvestment,
  trailingBuy: unknownInvestment,
  trailingSell: unknownInvestment,
  smartTrade: unknownInvestment,
  futures_smart_trade: position,
  futures_lite: position,
  fsa: {
    investment: ({ exchangeFSAOrder: arbitrage }, addedMargin) => arbitrage.investment + addedMargin,
    paidOut: (bot) => bot.exchangeFSAOrder.profitWithdrawn,
  },
  cm_fsa: unknownInvestment,
  reverse_fsa: unknownInvestment,
  copy_bot: { investment: (bot) => bot.exchangeCopyBotOrder.group_info.quote_type_investment },
  order_group: unknownInvestment,
  dual_auto: unknownInvestment,
  bitfinex_certificate: unknownInvestment,
});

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
  const funds = fundsByType(closedBot.orderType);
  const totalInvestment = funds?.investment?.(closedBot, addedMargin);
  const totalProfit = totalProfitOf(closedBot)?.profit;
  if (closeMode !== BotOrderCloseModel.TO_QUOTE || !funds) return undefined;
  if (totalInvestment === undefined || totalProfit === undefined) return undefined;
  // From the record before closing, as the one of the closed bot also includes what the closing paid out. For copies, without the
  // leader's share.
  const paidOut = paidToUser(runningBot, funds.paidOut?.(runningBot) ?? 0).toNumber();
  const result = totalInvestment + totalProfit - paidOut;
  return Number.isNaN(result) ? undefined : Math.max(0, result);
};

/** Payout of one grid of a hedge that continues. Undefined while that grid is running. */
export const closedSideResult = (bot: ExchangeOrder, side: HedgeSide): number | undefined => {
  const grid = bot.exchangeGridV4FuturesHedgeGridOrder?.[side];
  return grid && !grid.isRunning ? payoutOfClosedSides([grid]) : undefined;
};
