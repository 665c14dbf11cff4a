import type { HedgeGridOrder, HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  percentagesOf,
  type ProfitInputs,
  type Profits,
  releasedFundsOf,
  totalOfGrid,
  withProfits,
} from './futuresGridProfit';
import { gridPayoutOf } from './settledProfit';

// Profit of a hedge: a long and a short futures grid with shared margin. Each of the two is a "side". One can close while the other
// continues. Its remaining funds are then paid out, or if it has lost more than it had, the other side pays.

const exactSum = (values: number[]) =>
  values.reduce((sum, value) => sum.plus(value), new SafeDecimal(0)).toNumber();

/** Funds at the closing of a side, as reported by the server. Negative if it has lost funds of the other side, `NaN` if unknown. */
const finalFundsOf = (side: HedgeSideRecord, canLoseMore: boolean) => {
  const reported = releasedFundsOf(side);
  // Some servers report 0 instead of a negative amount, which hides how much was lost.
  const mayHideLoss = canLoseMore && reported.isZero();
  return mayHideLoss ? new SafeDecimal(Number.NaN) : reported;
};

/**
 * Adds the profits of one side to its record; `Trend` in the name means a side. `canLoseMore`: the side can lose more than its own
 * funds.
 */
export const _calcGridV4FuturesHedgeGridTrendProfit = (
  side: HedgeSideRecord,
  inputs: ProfitInputs,
  canLoseMore = false,
): HedgeSideRecord => {
  const total = totalOfGrid(side, side.quote_investment, finalFundsOf(side, canLoseMore), inputs).toNumber();
  return withProfits(side, inputs.price, total);
};

/**
 * Funds at the closing of a side, calculated from its total profit: 100 invested, with a profit of 20 of which 5 were withdrawn
 * before, leave 115. Negative if it has lost funds of the other side.
 */
export const remainingFundsOfSide = (side: HedgeSideRecord): number =>
  new SafeDecimal(side.quote_investment).plus(side.totalProfit).minus(gridPayoutOf(side)).toNumber();

/** Funds that closed sides have paid out at their closing, while the other side is running. */
export const payoutOfClosedSides = (sides: readonly HedgeSideRecord[]): number =>
  exactSum(
    sides
      .filter(({ isRunning }) => !isRunning)
      .map((side) => remainingFundsOfSide(side))
      .filter((funds) => funds > 0),
  );

/** Adds the profits of both sides, and their total, to the record of a hedge. */
export const _calcGridV4FuturesHedgeGridProfit = (hedge: HedgeGridOrder, price: number): HedgeGridOrder => {
  // A single side without extra margin can only lose its own funds.
  const canLoseMore = hedge.extra_margin !== 0 || (hedge.long !== undefined && hedge.short !== undefined);
  const profitOf = (side?: HedgeSideRecord) => {
    if (!side) return undefined;
    const { innerStatus, isRunning, msg } = side;
    const inputs = { innerStatus, isRunning, msg, price };
    const result = _calcGridV4FuturesHedgeGridTrendProfit(side, inputs, canLoseMore);
    return { ...result, profit: result.totalProfit, profitRate: result.totalProfitPercent };
  };
  const [long, short] = [profitOf(hedge.long), profitOf(hedge.short)];
  const sides = [long, short].filter((side) => side !== undefined);
  const sum = (name: keyof Profits) => exactSum(sides.map((side) => side[name]));
  const profits = {
    totalProfit: sum('totalProfit'),
    gridProfit: sum('gridProfit'),
    unRealizedProfit: sum('unRealizedProfit'),
  };
  // In practice, only a hedge that hasn't traded has a total of exactly 0. Its cost can still be unknown, which would make the
  // percentages `NaN`. With a cost of 0, they are 0.
  const hasTraded = profits.totalProfit !== 0;
  const cost = hasTraded ? hedge.totalCost : 0;
  return { ...hedge, long, short, ...profits, ...percentagesOf(profits, cost) };
};
