import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { coinOfGrid, gridOf } from '@/bot/card/faces/spotGrids';
import { leftForUser } from '@/bot/copy/owedToLeader';
import { gainOf } from '@/bot/detail/profits';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { sumOf } from '@/bot/profit/figures';
import { paidOutOf, returnedBySides } from '@/bot/profit/futuresGridProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

const sidesOf = ({ exchangeGridV4FuturesHedgeGridOrder: hedge }: ExchangeOrder) =>
  [hedge?.long, hedge?.short].flatMap((side) => side ?? []);

/** What its user has put into a bot, in its quote coin; nothing for kinds that don't tell that, or count in another coin. */
const putInto = (bot: ExchangeOrder, addedMargin: number): number | undefined => {
  const grid = gridOf(bot);
  if (grid) return coinOfGrid(bot, grid) === bot.base ? undefined : grid.totalCost;
  const futures = bot.exchangeGridV4FuturesOrder ?? bot.exchangeGridV4FuturesHedgeGridOrder;
  // Of what others have given or locked, its user gets another part.
  if (bot.exchangeGridV4FuturesOrder?.locked_order || isPaidByBonus(bot)) return undefined;
  if (futures) return futures.totalCost + futures.extra_margin;
  const { exchangeFSTOrder: trade, exchangeFSAOrder: legs, exchangeCopyBotOrder: copy } = bot;
  if (trade) return trade.quote_invest + trade.transfer_in - trade.transfer_out;
  if (legs) return legs.investment + addedMargin;
  if (copy?.group_info) return copy.group_info.quote_type_investment;
  const plan = bot.exchangeAIPOrder ?? bot.exchangeEnhancedAipOrder;
  const told = plan ?? bot.exchangeMTGOrder ?? bot.exchangeSROrder;
  return told?.totalInvest ?? bot.exchangeSCOrder?.quoteOriginalInvestment;
};

/**
 * What has come back from a running bot beside its investment: profit that was taken out, what a reduced position has gained or
 * lost, and what was left of one grid of a hedge.
 */
const cameBackFrom = (bot: ExchangeOrder): number => {
  const sides = sidesOf(bot);
  const futures = bot.exchangeGridV4FuturesOrder ? [bot.exchangeGridV4FuturesOrder] : sides;
  const takenOut = sumOf(futures.map((grid) => paidOutOf(grid).toNumber()));
  const taken = takenOut + (gridOf(bot)?.profitWithdrawn ?? bot.exchangeFSAOrder?.profitWithdrawn ?? 0);
  return leftForUser(bot, taken).toNumber() + returnedBySides(sides);
};

/**
 * What a bot has given back at its end, in its quote coin, as its record and the one from before tell it. Nothing where it gave
 * back other coins, or where they don't tell: no estimate passes for a result. `addedMargin` is what an arbitrage has got under
 * its perpetual.
 */
export const closedResult = (
  ended: ExchangeOrder,
  before: ExchangeOrder,
  way: BotOrderCloseModel = BotOrderCloseModel.TO_QUOTE,
  addedMargin = Number.NaN,
): number | undefined => {
  const [put, gained] = [putInto(ended, addedMargin), gainOf(ended)?.profit];
  if (way !== BotOrderCloseModel.TO_QUOTE || put === undefined || gained === undefined) return undefined;
  const result = put + gained - cameBackFrom(before);
  return Number.isNaN(result) ? undefined : Math.max(0, result);
};

/** The same for one grid of a hedge that goes on; nothing before it has ended. */
export const closedSideResult = (bot: ExchangeOrder, side: HedgeSide): number | undefined => {
  const grid = bot.exchangeGridV4FuturesHedgeGridOrder?.[side];
  return grid && !grid.isRunning ? returnedBySides([grid]) : undefined;
};
