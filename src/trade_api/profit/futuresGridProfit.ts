/*
 * Works out the total, grid and unrealized profit of futures grids, either for one grid or for a
 * hedge with a long and a short side. Both ways first reckon the total from the money put in and
 * the position or the released money, then the grid's own share from its recorded profit. A shared
 * last step derives the unrealized rest and the percentages. A hedge values each side by itself
 * before it adds them up.
 */
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { GridFuturesInvestmentFrom } from '../botTerms';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { FuturesGridOrder, HedgeGridOrder, HedgeGridSide } from '../orders/kinds/futuresGrids';
import { percentOf, profitPercents } from './figures';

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
>;

/** Its total profit: live while it runs, by what it released once it has ended. */
const totalOf = (grid: Futures, invested: Numeric, released: SafeDecimal, moment: Moment) => {
  const { price, isRunning, innerStatus, msg } = moment;
  // With 100 invested and 112 released, an ended grid has won 12.
  if (!isRunning) return msg === neverTraded ? new SafeDecimal(0) : released.minus(invested);
  // Without a price, or before trading has begun, there is no position to value, so the total that
  // came with the record stands.
  const isTrading =
    price !== 0 && innerStatus !== OrderInnerStatus.lockCurrency && innerStatus !== OrderInnerStatus.prepare;
  if (!isTrading) return new SafeDecimal(grid.totalProfit);
  // With a position of 2 opened at 100 and a price of 110, the open profit is 20; a margin balance
  // of 95 and 100 invested then make a total of 15. A negative position gains when the price
  // falls.
  const openProfit = new SafeDecimal(price).minus(grid.position_open_price).times(grid.position);
  return openProfit.plus(grid.margin_balance).minus(invested);
};

const releasedBy = (grid: Futures) => new SafeDecimal(grid.unlock_quote_amount).plus(grid.quote_amount_sell);

const withProfits = <Grid extends Pick<FuturesGridOrder, 'totalCost' | 'profitWithdrawn'>>(
  grid: Grid,
  price: number,
  totalProfit: number,
  gridProfit: number,
): Grid => {
  const { totalCost, profitWithdrawn } = grid;
  // Unrealized profit is what remains of the total: 15 in total with 6 from the grid leaves 9. It
  // can be negative while the grid earns.
  const profits = { totalProfit, gridProfit, unRealizedProfit: totalProfit - gridProfit };
  // The two percentages with underscores add back what was withdrawn, the others don't: a total of
  // 15 with 5 withdrawn is measured as 20 against the same cost.
  return {
    ...grid,
    latestPrice: price,
    ...profits,
    ...profitPercents(profits, totalCost),
    total_profit_percentage: percentOf(totalProfit + profitWithdrawn, totalCost),
    grid_profit_percentage: percentOf(gridProfit + profitWithdrawn, totalCost),
  };
};

export const _calcGridV4FuturesProfit = (grid: FuturesGridOrder, moment: Moment): FuturesGridOrder => {
  // Margin added later counts as invested here; a hedge side counts its quote_investment alone.
  const invested = new SafeDecimal(grid.quote_investment).plus(grid.extra_margin);
  // A grid paid for by a bonus is measured by its quote amount before the sale, not by what was
  // unlocked and sold.
  const released =
    grid.investment_from === GridFuturesInvestmentFrom.FUTURE_GRID_BONUS
      ? new SafeDecimal(grid.quote_amount_before_sell)
      : releasedBy(grid);
  const total = totalOf(grid, invested, released, moment).toNumber();
  // Profit withdrawn or reinvested is no longer the grid's: 10 earned, 3 withdrawn and 2
  // reinvested leave 5. Hedge sides deduct only withdrawals.
  const own = grid.gridProfitOriginal - grid.profitWithdrawn - grid.profitReinvest;
  return withProfits(grid, moment.price, total, own);
};

export const _calcGridV4FuturesHedgeGridTrendProfit = (
  side: HedgeGridSide,
  moment: Moment,
): HedgeGridSide => {
  const total = totalOf(side, side.quote_investment, releasedBy(side), moment).toNumber();
  return withProfits(side, moment.price, total, side.gridProfitOriginal - side.profitWithdrawn);
};

const exactSum = (values: number[]) =>
  values.reduce((sum, value) => sum.plus(value), new SafeDecimal(0)).toNumber();

/** Both sides, and what they come to together. */
export const _calcGridV4FuturesHedgeGridProfit = (hedge: HedgeGridOrder, price: number): HedgeGridOrder => {
  const profitOf = (side?: HedgeGridSide) => {
    // A missing side stays undefined and is dropped from the sums below, so a hedge with one side
    // comes to that side's figures.
    if (!side) return undefined;
    const { innerStatus, isRunning, msg } = side;
    const valued = _calcGridV4FuturesHedgeGridTrendProfit(side, { innerStatus, isRunning, msg, price });
    return { ...valued, profit: valued.totalProfit, profitRate: valued.totalProfitPercent };
  };
  const [long, short] = [profitOf(hedge.long), profitOf(hedge.short)];
  const sides = [long, short].filter((side) => side !== undefined);
  const sum = (name: 'totalProfit' | 'gridProfit' | 'unRealizedProfit' | 'totalCost' | 'profitWithdrawn') =>
    exactSum(sides.map((side) => side[name]));
  const [totalCost, withdrawn] = [sum('totalCost'), sum('profitWithdrawn')];
  const profits = {
    totalProfit: sum('totalProfit'),
    gridProfit: sum('gridProfit'),
    unRealizedProfit: sum('unRealizedProfit'),
  };
  // A hedge whose sides come to nothing shows no percentages at all.
  const cost = profits.totalProfit === 0 ? 0 : totalCost;
  return {
    ...hedge,
    long,
    short,
    totalCost,
    ...profits,
    ...profitPercents(profits, cost),
    total_profit_percentage: percentOf(profits.totalProfit + withdrawn, cost),
    grid_profit_percentage: percentOf(profits.gridProfit + withdrawn, cost),
  };
};
