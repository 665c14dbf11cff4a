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

// Profit of a hedge: a long and a short futures grid with shared margin.

const exactSum = (values: number[]) =>
  values.reduce((sum, value) => sum.plus(value), new SafeDecimal(0)).toNumber();

/**
 * Funds that one side has returned when it closed. The sides of a hedge share their margin, so one can lose more than its own
 * funds: the amount is then negative. But servers may report 0 instead, so with a 0, the loss is unknown.
 */
const releasedFundsOfSide = (side: HedgeSideRecord, canLoseMore: boolean) => {
  const released = releasedFundsOf(side);
  return canLoseMore && released.isZero() ? new SafeDecimal(Number.NaN) : released;
};

/** Adds the profits of one side of a hedge to its record. `canLoseMore`: the side can lose more than its own funds. */
export const _calcGridV4FuturesHedgeGridTrendProfit = (
  side: HedgeSideRecord,
  inputs: ProfitInputs,
  canLoseMore = false,
): HedgeSideRecord => {
  const released = releasedFundsOfSide(side, canLoseMore);
  const total = totalOfGrid(side, side.quote_investment, released, inputs).toNumber();
  return withProfits(side, inputs.price, total);
};

/** Remaining funds of a closed side. Negative if it has lost funds of the other side. */
export const remainingFundsOfSide = (side: HedgeSideRecord): number =>
  new SafeDecimal(side.quote_investment).plus(side.totalProfit).minus(gridPayoutOf(side)).toNumber();

/** Funds that were paid out for closed sides while the other side is running. */
export const payoutOfClosedSides = (sides: readonly HedgeSideRecord[]): number =>
  exactSum(
    sides
      .filter(({ isRunning }) => !isRunning)
      .map((side) => remainingFundsOfSide(side))
      .filter((funds) => funds > 0),
  );

/** Profit of both sides, and their total. */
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
  // If the total profit is 0, its parts show 0%, too: `percentOf` returns 0 for a cost of 0.
  const cost = profits.totalProfit === 0 ? 0 : hedge.totalCost;
  return { ...hedge, long, short, ...profits, ...percentagesOf(profits, cost) };
};
