import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { FuturesGridOrder, HedgeGridOrder, HedgeGridSide } from '@/bot/read/futuresGridRecord';
import { GridFuturesInvestmentFrom } from '@/bot/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { profitPercents, worthOf } from './figures';
import { splitLockedProfit } from './lockedProfit';

interface Moment {
  innerStatus?: string;
  price: number;
  isRunning: boolean;
  /** Why it has ended. */
  msg?: string;
}

/** The bot could not set its money aside: nothing was traded, so nothing was won or lost. */
const neverTraded = 'not_enough_balance_when_lock';

type Futures = Pick<
  FuturesGridOrder,
  | 'margin_balance'
  | 'position'
  | 'position_open_price'
  | 'totalProfit'
  | 'unlock_quote_amount'
  | 'quote_amount_sell'
  | 'profitWithdrawn'
  | 'profit_reduce'
>;

/** Profit that has left a grid: taken out by its user, or paid when a part of its position was closed. */
export const paidOutOf = ({
  profitWithdrawn,
  profit_reduce,
}: Pick<Futures, 'profitWithdrawn' | 'profit_reduce'>) => SafeDecimal.sum(profitWithdrawn, profit_reduce);

/** What of it has reached the user: the profit of a locked grid is shared with others. */
export const receivedFrom = (
  grid: Pick<Futures, 'profitWithdrawn' | 'profit_reduce'> & { locked_order?: boolean },
) =>
  grid.locked_order ? splitLockedProfit(grid.profitWithdrawn).user.plus(grid.profit_reduce) : paidOutOf(grid);

/** What of its gain a grid still has: only that can become investment. */
export const keptGainOf = (grid: Pick<Futures, 'totalProfit' | 'profitWithdrawn' | 'profit_reduce'>) =>
  new SafeDecimal(grid.totalProfit).minus(paidOutOf(grid));

/** All that it has brought since its start: live while it runs, by what it released once it has ended. */
const totalOf = (grid: Futures, investment: Numeric, released: SafeDecimal, moment: Moment) => {
  const { price, isRunning, innerStatus, msg } = moment;
  const invested = new SafeDecimal(investment).minus(paidOutOf(grid));
  if (!isRunning) return msg === neverTraded ? new SafeDecimal(0) : released.minus(invested);
  const isTrading = innerStatus !== OrderInnerStatus.lockCurrency && innerStatus !== OrderInnerStatus.prepare;
  if (!isTrading) return new SafeDecimal(grid.totalProfit);
  const openProfit = worthOf(grid.position, new SafeDecimal(price).minus(grid.position_open_price));
  return openProfit.plus(grid.margin_balance).minus(invested);
};

const releasedBy = (grid: Futures) => new SafeDecimal(grid.unlock_quote_amount).plus(grid.quote_amount_sell);

/** What futures grids tell as a share of their investment; their pages know the whole shares by names of their own. */
const sharesOf = (profits: Parameters<typeof profitPercents>[0], cost: number) => {
  const percents = profitPercents(profits, cost);
  return {
    ...percents,
    total_profit_percentage: percents.totalProfitPercent,
    grid_profit_percentage: percents.gridProfitPercent,
  };
};

const withProfits = <Grid extends Pick<FuturesGridOrder, 'totalCost'>>(
  grid: Grid,
  price: number,
  totalProfit: number,
  gridProfit: number,
): Grid => {
  const profits = { totalProfit, gridProfit, unRealizedProfit: totalProfit - gridProfit };
  return { ...grid, latestPrice: price, ...profits, ...sharesOf(profits, grid.totalCost) };
};

export const _calcGridV4FuturesProfit = (grid: FuturesGridOrder, moment: Moment): FuturesGridOrder => {
  const invested = new SafeDecimal(grid.quote_investment).plus(grid.extra_margin);
  const released =
    grid.investment_from === GridFuturesInvestmentFrom.FUTURE_GRID_BONUS
      ? new SafeDecimal(grid.quote_amount_before_sell)
      : releasedBy(grid);
  const total = totalOf(grid, invested, released, moment).toNumber();
  // Profit that was reinvested counts as investment by now.
  const earned = grid.gridProfitOriginal + grid.profit_reduce - grid.profitReinvest;
  return withProfits(grid, moment.price, total, earned);
};

/**
 * Both sides of a hedge stand on the same money, so that one can lose more than its own. Of one that has released nothing, a
 * server may have left that out: then nobody knows what it has lost.
 */
const releasedBySide = (side: HedgeGridSide, hasMoreBelow: boolean) => {
  const released = releasedBy(side);
  return hasMoreBelow && released.isZero() ? new SafeDecimal(Number.NaN) : released;
};

export const _calcGridV4FuturesHedgeGridTrendProfit = (
  side: HedgeGridSide,
  moment: Moment,
  hasMoreBelow = false,
): HedgeGridSide => {
  const released = releasedBySide(side, hasMoreBelow);
  const total = totalOf(side, side.quote_investment, released, moment).toNumber();
  return withProfits(side, moment.price, total, side.gridProfitOriginal + side.profit_reduce);
};

/** What a side had left when it ended: below 0, it has lost money of the other one. */
export const leftBySide = (side: HedgeGridSide): number =>
  new SafeDecimal(side.quote_investment).plus(side.totalProfit).minus(paidOutOf(side)).toNumber();

/** What the ended sides of a hedge have handed back to its user, who still has the other one. */
export const returnedBySides = (sides: readonly HedgeGridSide[]): number =>
  exactSum(sides.map((side) => (!side.isRunning && leftBySide(side) > 0 ? leftBySide(side) : 0)));

const exactSum = (values: number[]) =>
  values.reduce((sum, value) => sum.plus(value), new SafeDecimal(0)).toNumber();

/** Both sides, and what they come to together. */
export const _calcGridV4FuturesHedgeGridProfit = (hedge: HedgeGridOrder, price: number): HedgeGridOrder => {
  const hasMoreBelow = hedge.extra_margin !== 0 || (hedge.long !== undefined && hedge.short !== undefined);
  const profitOf = (side?: HedgeGridSide) => {
    if (!side) return undefined;
    const { innerStatus, isRunning, msg } = side;
    const moment = { innerStatus, isRunning, msg, price };
    const valued = _calcGridV4FuturesHedgeGridTrendProfit(side, moment, hasMoreBelow);
    return { ...valued, profit: valued.totalProfit, profitRate: valued.totalProfitPercent };
  };
  const [long, short] = [profitOf(hedge.long), profitOf(hedge.short)];
  const sides = [long, short].filter((side) => side !== undefined);
  const sum = (name: 'totalProfit' | 'gridProfit' | 'unRealizedProfit' | 'totalCost') =>
    exactSum(sides.map((side) => side[name]));
  // With a side that has ended: what it has earned belongs to the bot all the same.
  const totalCost = sum('totalCost');
  const profits = {
    totalProfit: sum('totalProfit'),
    gridProfit: sum('gridProfit'),
    unRealizedProfit: sum('unRealizedProfit'),
  };
  // A hedge whose sides come to nothing shows no percentages at all.
  const cost = profits.totalProfit === 0 ? 0 : totalCost;
  return { ...hedge, long, short, totalCost, ...profits, ...sharesOf(profits, cost) };
};
