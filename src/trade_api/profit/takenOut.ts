import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '../orders/ExchangeOrder';
import { profitPercents } from './figures';

interface Profits {
  totalCost: number;
  totalProfit: number;
  gridProfit: number;
  unRealizedProfit: number;
}

const exactSum = (...values: number[]) => SafeDecimal.sum(0, ...values).toNumber();

/**
 * The profit that a grid has paid out, in its quote coin: what it holds tells nothing of that any more. Older kinds count it as
 * if they still held it.
 */
export const takenOutOf = (bot: ExchangeOrder): number => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const grids = [
    bot.exchangeGridV4Order,
    bot.exchangeGridV5Order,
    bot.exchangeGridV4FuturesOrder,
    hedge?.long,
    hedge?.short,
  ];
  return exactSum(...grids.map((grid) => grid?.profitWithdrawn ?? 0));
};

/** A grid's profits as it has made them since its start, wherever they are now. */
export const withTakenOut = <Grid extends Profits>(grid: Grid, takenOut: number): Grid => {
  if (!takenOut) return grid;
  const profits = {
    totalProfit: exactSum(grid.totalProfit, takenOut),
    gridProfit: exactSum(grid.gridProfit, takenOut),
    unRealizedProfit: grid.unRealizedProfit,
  };
  return { ...grid, ...profits, ...profitPercents(profits, grid.totalCost) };
};
