import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { ChartPoint } from '@/bot/futuresGrid/records/historyChart';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import type { GridV4Order } from '@/bot/read/spotGridVersions';
import { latestPrice } from '@/market/ticker/latestPrice';
import { toNumberOrNaN } from '@/network/answer/fields';
import { isDollar } from '@/network/edition/dollarCoins';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { BalanceChart } from './balanceChart';

// A spot grid for ETH/BTC calculates its profit in BTC. The functions here convert it to dollars, and include what the user has won
// or lost because the dollar price of BTC has changed since the start.

/** Fields with the dollar price of the quote coin at the closing. For TO_USDT, it is the price at which the coin was sold. */
const closingPrices = {
  [BotOrderCloseModel.TO_QUOTE]: 'closed_quote_price',
  [BotOrderCloseModel.TO_USDT]: 'quote_sell_price',
  [BotOrderCloseModel.NOT_SELL]: 'closed_quote_price',
} as const;
const closingPriceOf = (grid: GridV4Order): number | undefined =>
  grid.close_sell_model === 'unknown' ? undefined : grid[closingPrices[grid.close_sell_model]];

/** Maximum difference between the investment and the balances at the start, as a fraction. Opening trades cost fees and slippage. */
const maxOpeningCost = 0.01;
/**
 * Whether the user has added or withdrawn money since the start. The record doesn't say so, but the investment then differs from
 * the balances at the start. Its dollar value is unknown, as the record has no dollar price for the time of that change.
 */
const hasChangedInvestment = ({
  totalCost,
  open_base_amount,
  open_quote_amount,
  openInitPrice,
}: GridV4Order): boolean => {
  const openingValue = open_base_amount * openInitPrice + open_quote_amount;
  return openingValue > 0 && Math.abs(totalCost / openingValue - 1) > maxOpeningCost;
};

/**
 * Whether the profit of a spot grid can also be shown in dollars. Its quote coin must not be a dollar coin, and must have a
 * dollar price for the whole investment, and for the closing if coins were sold then.
 */
export const hasDollarValue = (bot: ExchangeOrder): boolean => {
  const grid = gridSinceV4(bot);
  if (!grid || isDollar(bot.quote) || grid.isConditionAndNotTriggered || hasChangedInvestment(grid))
    return false;
  if (!isPositive(grid.openQuotePrice)) return false;
  if (bot.isRunning) return true;
  // Coins that the user has kept weren't sold at any price. Without a closing price, the investment and the earlier profits can
  // still be shown in dollars, and only the final profit reads "--".
  if (grid.close_sell_model === BotOrderCloseModel.NOT_SELL) return true;
  return isPositive(closingPriceOf(grid));
};

/** Dollar price of the quote coin, current or at the closing. Undefined if it is loading or missing. */
const quotePriceOf = (bot: ExchangeOrder, currentPrice: Numeric | undefined): Numeric | undefined => {
  const grid = gridSinceV4(bot);
  const price = grid && (bot.isRunning ? currentPrice : closingPriceOf(grid));
  return isPositive(price) ? price : undefined;
};

/** Dollar value of the investment at the start. */
const investedDollarsOf = (bot: ExchangeOrder): SafeDecimal => {
  const grid = gridSinceV4(bot);
  return new SafeDecimal(orNaN(grid?.totalCost)).times(orNaN(grid?.openQuotePrice));
};

/**
 * Profit in dollars, including the price change of the quote coin. Undefined while a price is missing. `quotePrice`: current
 * dollar price of the quote coin.
 */
export const profitInDollars = (bot: ExchangeOrder, quotePrice: Numeric | undefined) => {
  const [grid, price] = [gridSinceV4(bot), quotePriceOf(bot, quotePrice)];
  // `totalProfit` was calculated at the latest price of the pair, so it is unknown without that.
  if (!grid?.latestPrice || !price) return undefined;
  const invested = investedDollarsOf(bot);
  const profit = new SafeDecimal(grid.totalCost).plus(grid.totalProfit).times(price).minus(invested);
  return {
    profit: profit.toNumber(),
    percent: invested.isZero() ? undefined : profit.div(invested).times(100).toNumber(),
  };
};

/**
 * Parts of the dollar profit: `gridProfit` at the current price (or the closing price), and `floating`, which results from price
 * changes.
 */
export const profitPartsInDollars = (bot: ExchangeOrder, quotePrice: Numeric | undefined) => {
  const invested = investedDollarsOf(bot).toNumber();
  const total = profitInDollars(bot, quotePrice);
  if (!total) return { invested, gridProfit: Number.NaN, floating: Number.NaN };
  const gridProfit = new SafeDecimal(orNaN(gridSinceV4(bot)?.gridProfit))
    .times(orNaN(quotePriceOf(bot, quotePrice)))
    .toNumber();
  return { invested, gridProfit, floating: total.profit - gridProfit };
};

/**
 * Converts a profit chart to dollars, with the prices in `chart`: its entries belong to the points with the same index. The last
 * point has the current profit.
 */
export const chartPointsInDollars = (
  points: readonly ChartPoint[],
  chart: BalanceChart | undefined,
  bot: ExchangeOrder,
): ChartPoint[] => {
  const cost = new SafeDecimal(orNaN(gridSinceV4(bot)?.totalCost));
  const invested = investedDollarsOf(bot);
  const currentProfit =
    profitInDollars(bot, latestPrice({ base: bot.quote, quote: 'USDT' }))?.profit ?? Number.NaN;
  return points.map((point, i) => {
    const price = toNumberOrNaN(chart?.sequence[i]?.quote_price);
    const pastProfit = cost.plus(point.profit).times(price).minus(invested).toNumber();
    const profit = i === points.length - 1 ? currentProfit : pastProfit;
    // `balancePercent` is a fraction, despite its name.
    return { ...point, profit: String(profit), balancePercent: profit / invested.toNumber() };
  });
};
