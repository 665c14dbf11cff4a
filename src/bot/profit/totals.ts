import { byBotType } from '@/bot/byBotType';
import { botData } from '@/bot/card/botState';
import { lockedProfitOf } from '@/bot/futuresGrid/records/lockedGrid';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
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
  /** Includes reinvested profit, but not the added margin. */
  invested: number;
  /** Margin that was added later. Negative if margin was taken out. */
  addedMargin: number;
  /** Part of `profit`. */
  withdrawnProfit: number;
  /** Part of `profit`, from parts of the position that were closed earlier, and paid out. Negative for losses. */
  reducedProfit: number;
  /** Part of both `profit` and `invested`. */
  reinvestedProfit: number;
  /** Funds that the closed grid of a hedge has returned, while the other grid continues. */
  returned: number;
}

/** Profit that has left the bot: withdrawn, or paid out for reduced positions. */
export const paidOutOf = ({ withdrawnProfit, reducedProfit }: BotTotals) => withdrawnProfit + reducedProfit;

/**
 * Value of what the bot still holds, before closing fees and the leader's share. For example, 1,000 USDT have earned 150, of which
 * the user has reinvested 100 and withdrawn 20. These 100 are part of `invested`, which is 1,100, and of `profit`, so they are
 * subtracted once: 1,100 + 150 − 20 − 100 = 1,130.
 */
export const remainingValueOf = (botTotals: BotTotals | undefined): number => {
  if (!botTotals) return Number.NaN;
  const { invested, addedMargin, profit, reinvestedProfit, returned } = botTotals;
  return invested + addedMargin + profit - paidOutOf(botTotals) - reinvestedProfit - returned;
};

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

/**
 * Profit that the server has calculated. If the bot has closed, the leader's share is deducted here. All other profits below come from
 * `calcGridOrderProfit` or `quoteProfitOfBot`, which do the same.
 */
const profitFromServer = (bot: ExchangeOrder, profit: unknown) => ({
  totalProfit: userProfitOf(bot, toNumberOrNaN(profit)),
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
/** Recurring purchases. */
const purchases = (bot: BotOf<'aip' | 'enhanced_aip'>) => {
  const { totalInvest } = bot.orderType === 'aip' ? bot.exchangeAIPOrder : bot.exchangeEnhancedAipOrder;
  return totals(bot.quote, totalInvest, profitFromServer(bot, botData(bot).profit));
};
const trade = (bot: BotOf<'trailingStop' | 'smartTrade'>) => {
  const result = tradeProfitOf(bot);
  return result && totals(bot.quote, result.investment, { totalProfit: result.profit });
};
const withoutProfit = undefined;

/** Calculates the totals by type of bot. A missing type is a compile error. Orders that only buy or only sell have no profit. */
const totalsByType = byBotType<((bot: ExchangeOrder) => BotTotals | undefined) | undefined>({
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
  fsa: ({ quote, exchangeFSAOrder: record }) =>
    totals(quote, record.investment, record, {
      // Not in the record.
      addedMargin: Number.NaN,
      withdrawnProfit: record.profitWithdrawn,
    }),
  cm_fsa: (bot) =>
    totals(bot.quote, bot.exchangeCMFSAOrder.investment, bot.exchangeCMFSAOrder, {
      withdrawnProfit: toNumberOrZero(botData(bot).profit_withdrawn),
    }),
  // Counted in the base coin.
  reverse_fsa: (bot) => {
    const { investment, totalProfit } = bot.exchangeReverseFSAOrder;
    return totals(bot.base, investment, profitFromServer(bot, totalProfit), {
      withdrawnProfit: toNumberOrZero(botData(bot).profit_withdrawn),
    });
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
    return totals(bot.quote, toNumberOrNaN(init_amount), profitFromServer(bot, interest));
  },
  twap: withoutProfit,
  stopLimit: withoutProfit,
  stop_limit_pro: withoutProfit,
  trailingBuy: withoutProfit,
  trailingSell: withoutProfit,
});

/**
 * Undefined for orders without a profit. Expects a bot with its profit at the latest prices, from `calcGridOrderProfit`.
 * `arbitrageMargin`: added margin of an arbitrage of the type "fsa", if the caller knows it. Ignored for all other bots.
 */
export const totalsOf = (bot: ExchangeOrder, arbitrageMargin?: number): BotTotals | undefined => {
  const botTotals = totalsByType(bot.orderType)?.(bot);
  if (!botTotals || bot.orderType !== 'fsa' || arbitrageMargin === undefined) return botTotals;
  return { ...botTotals, addedMargin: arbitrageMargin };
};

/** Total profit as displayed. Undefined for orders without a profit. */
export const totalProfitOf = (bot: ExchangeOrder): TotalProfit | undefined => {
  const { exchangeGridV4FuturesOrder: futuresGrid } = bot;
  // If the user has locked coins in a futures grid for a term, the profit is displayed in dollars.
  return futuresGrid?.locked_order ? lockedProfitOf(bot, futuresGrid) : totalsOf(bot);
};
