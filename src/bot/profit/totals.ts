import { byKind } from '@/bot/byKind';
import { botData } from '@/bot/card/botState';
import { lockedProfitOf } from '@/bot/futuresGrid/records/lockedGrid';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { gridCoinOf, gridOf, type SpotGridBot } from '@/bot/read/gridOf';
import type { GroupOrder } from '@/bot/read/groupRecord';
import { quoteProfitOfBot } from '@/earn/dual/bot/cardFigures';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { latestPrice } from '@/market/ticker/latestPrice';
import { toNumberOrNaN, toNumberOrZero } from '@/network/answer/fields';
import { sumOf } from '@/network/number/sums';
import { tradeProfitOf } from './conditionalProfit';
import { percentOf } from './figures';
import { payoutOfClosedSides } from './hedgeGridProfit';
import { userProfitOf } from './leaderShare';

/** Total profit of a bot, and its percentage of the investment: 5 is 5%. */
export interface TotalProfit {
  profit: number;
  percent: number;
  /** Coin of the profit. */
  coin: string;
}

/**
 * What a bot was given, has earned and has paid out since its start. All amounts are in `coin`, and `NaN` if unknown.
 *
 * A bot that copies another user, its "leader", gives that user a share of the profit when it closes. `profit` includes this share
 * while the bot runs, but not afterwards.
 */
export interface BotTotals extends TotalProfit {
  /** Includes reinvested profit. */
  invested: number;
  /** Margin that was added later. Negative if margin was taken out. */
  addedMargin: number;
  withdrawnProfit: number;
  /** Profit of parts of the position that were closed earlier, and paid out. Negative for losses. */
  reducedProfit: number;
  reinvestedProfit: number;
  /** Funds that the closed grid of a hedge has returned, while the other grid continues. */
  returned: number;
}

/** Creates the totals of a bot. Amounts that `others` omits are 0, as most bots have no added margin or withdrawn profit. */
const totals = (
  coin: string,
  invested: number,
  record: { totalProfit: number; totalProfitPercent?: number },
  others: Partial<BotTotals> = {},
): BotTotals => ({
  coin,
  invested,
  profit: record.totalProfit,
  percent: record.totalProfitPercent ?? percentOf(record.totalProfit, invested),
  addedMargin: 0,
  withdrawnProfit: 0,
  reducedProfit: 0,
  reinvestedProfit: 0,
  returned: 0,
  ...others,
});

const spotGrid = (bot: SpotGridBot) => {
  const grid = gridOf(bot);
  const { totalCost, latestPrice: price, profitWithdrawn } = grid;
  const coin = gridCoinOf(bot, grid);
  // Profit is always withdrawn in the quote coin. If the grid's totals are in the base coin, it is converted at the current price,
  // like the withdrawn part of `totalProfit`.
  const withdrawnProfit = coin === bot.quote || !profitWithdrawn ? profitWithdrawn : profitWithdrawn / price;
  return totals(coin, totalCost, grid, { withdrawnProfit });
};
const martingale = ({ quote, exchangeMTGOrder: record }: BotOf<'martingale' | 'futures_martingale'>) =>
  totals(quote, record.totalInvest, record);
const position = ({ quote, exchangeFSTOrder: record }: BotOf<'futures_smart_trade' | 'futures_lite'>) =>
  totals(quote, record.quote_invest, record, { addedMargin: record.transfer_in - record.transfer_out });
const group = ({ quote }: ExchangeOrder, record: GroupOrder) =>
  totals(record.quote_type ?? quote, record.quote_type_investment, record);
/** The server calculates the profit of recurring purchases. */
const purchases = (bot: BotOf<'aip' | 'enhanced_aip'>) => {
  const { totalInvest } = bot.orderType === 'aip' ? bot.exchangeAIPOrder : bot.exchangeEnhancedAipOrder;
  return totals(bot.quote, totalInvest, {
    totalProfit: userProfitOf(bot, toNumberOrNaN(botData(bot).profit)),
  });
};
const trade = (bot: BotOf<'trailingStop' | 'smartTrade'>) => {
  const result = tradeProfitOf(bot);
  return result && totals(bot.quote, result.investment, { totalProfit: result.profit });
};
const withoutProfit = undefined;

/**
 * Calculates the totals by type of bot. A missing type is a compile error. Orders that only buy or only sell have no profit.
 *
 * The leader's share of a closed copy is already deducted in records whose profit `calcGridOrderProfit` has calculated. For profits
 * that come from the server, `userProfitOf` deducts it here.
 */
const totalsByType = byKind<((bot: ExchangeOrder, addedMargin: number) => BotTotals | undefined) | undefined>(
  {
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
    gridFuture: spotGrid,
    future_grid_v4: ({ quote, exchangeGridV4FuturesOrder: grid }) =>
      totals(quote, grid.totalCost, grid, {
        addedMargin: grid.extra_margin,
        withdrawnProfit: grid.profitWithdrawn,
        reducedProfit: grid.profit_reduce,
        reinvestedProfit: grid.profitReinvest,
      }),
    future_hedge_grid: ({ quote, exchangeGridV4FuturesHedgeGridOrder: hedge }) => {
      const sides = [hedge.long, hedge.short].filter((side) => side !== undefined);
      return totals(quote, hedge.totalCost, hedge, {
        addedMargin: hedge.extra_margin,
        withdrawnProfit: sumOf(sides.map((side) => side.profitWithdrawn)),
        reducedProfit: sumOf(sides.map((side) => side.profit_reduce)),
        returned: payoutOfClosedSides(sides),
      });
    },
    martingale,
    futures_martingale: martingale,
    smart_rebalance: ({ quote, exchangeSROrder: record }) => totals(quote, record.totalInvest, record),
    smart_copy: ({ quote, exchangeSCOrder: record }) => totals(quote, record.quoteOriginalInvestment, record),
    aip: purchases,
    enhanced_aip: purchases,
    // The next three are arbitrage bots.
    fsa: ({ quote, exchangeFSAOrder: record }, addedMargin) =>
      totals(quote, record.investment, record, { addedMargin, withdrawnProfit: record.profitWithdrawn }),
    cm_fsa: (bot) =>
      totals(bot.quote, bot.exchangeCMFSAOrder.investment, bot.exchangeCMFSAOrder, {
        withdrawnProfit: toNumberOrZero(botData(bot).profit_withdrawn),
      }),
    // Counted in the base coin.
    reverse_fsa: (bot) => {
      const { investment, totalProfit } = bot.exchangeReverseFSAOrder;
      return totals(
        bot.base,
        investment,
        { totalProfit: userProfitOf(bot, totalProfit) },
        { withdrawnProfit: toNumberOrZero(botData(bot).profit_withdrawn) },
      );
    },
    trailingStop: trade,
    smartTrade: trade,
    futures_smart_trade: position,
    futures_lite: position,
    order_group: (bot) => group(bot, bot.exchangeGroupOrder),
    copy_bot: (bot) => group(bot, bot.exchangeCopyBotOrder.group_info),
    dual_auto: (bot) => {
      const record = toDualBot(bot);
      const { profit = Number.NaN, percent } = (record && quoteProfitOfBot(record, latestPrice(bot))) ?? {};
      return totals(bot.quote, Number.NaN, { totalProfit: profit, totalProfitPercent: percent });
    },
    bitfinex_certificate: (bot) => {
      const { init_amount, issue_profit_amount: interest } = botData(bot);
      return totals(bot.quote, toNumberOrNaN(init_amount), {
        totalProfit: userProfitOf(bot, toNumberOrNaN(interest)),
      });
    },
    twap: withoutProfit,
    stopLimit: withoutProfit,
    stop_limit_pro: withoutProfit,
    trailingBuy: withoutProfit,
    trailingSell: withoutProfit,
  },
);

/**
 * Undefined for orders without a profit. Expects a bot with its profit at the latest prices, from `calcGridOrderProfit`.
 * `addedMargin` is only used for arbitrage bots, whose record omits it: see `arbitrage/addedMargin`.
 */
export const totalsOf = (bot: ExchangeOrder, addedMargin = Number.NaN): BotTotals | undefined =>
  totalsByType(bot.orderType)?.(bot, addedMargin);

/** Profit that has left the bot: withdrawn, or paid out for reduced positions. */
export const paidOutOf = ({ withdrawnProfit, reducedProfit }: BotTotals) => withdrawnProfit + reducedProfit;

/** Value of what the bot still holds, before closing fees and the leader's share. */
export const remainingValueOf = (botTotals: BotTotals | undefined): number => {
  if (!botTotals) return Number.NaN;
  const { invested, addedMargin, profit, reinvestedProfit, returned } = botTotals;
  // Both `invested` and `profit` include the reinvested profit.
  return invested + addedMargin + profit - paidOutOf(botTotals) - reinvestedProfit - returned;
};

/** The bot's record if it is a "locked" futures grid, in which the user has locked coins for a term. */
const lockedGridOf = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder): FuturesGridOrder | undefined =>
  grid?.locked_order ? grid : undefined;

/** Total profit as displayed: that of locked grids is in dollars. Undefined for orders without a profit. */
export const totalProfitOf = (bot: ExchangeOrder): TotalProfit | undefined => {
  const lockedGrid = lockedGridOf(bot);
  return lockedGrid ? lockedProfitOf(bot, lockedGrid) : totalsOf(bot);
};
