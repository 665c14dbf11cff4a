import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { GridForm } from './gridForm';

/**
 * Record of a running spot grid. Undefined for other bots. `cost` is the price below which the grid would sell its coins at a loss:
 * their average cost, or for newer records, which lack it, the price at which the grid breaks even. `isAverageCost`: which of them.
 */
export const runningGridOf = (order: ExchangeOrder) => {
  const { exchangeGridV3Order: oldest } = order;
  if (oldest) return { ...oldest, cost: oldest.avgOpenPrice, isAverageCost: true };
  const grid = gridSinceV4(order);
  return grid && { ...grid, cost: grid.breakEvenWithoutGridProfit, isAverageCost: false };
};
export type SpotGrid = NonNullable<ReturnType<typeof runningGridOf>>;

export interface NewRange {
  top: string;
  bottom: string;
  /** Number of price levels. */
  row: string;
}

/** Current value of a bot in the quote coin. */
export const gridValueAt = (
  { baseAmount, quoteAmount }: { baseAmount: Numeric; quoteAmount: Numeric },
  price: Numeric,
): string => new SafeDecimal(baseAmount).times(price).plus(quoteAmount).toFixed();

type GridFunds = Pick<SpotGrid, 'baseAmount' | 'quoteAmount' | 'gridProfitOriginal' | 'profitWithdrawn'> & {
  profit_reinvest?: number;
};

/** Funds that the grid trades with. Its profit is kept aside until it is withdrawn, unless it was reinvested. */
const tradingFundsOf = (grid: GridFunds, price: Numeric): string => {
  const profitKeptAside = new SafeDecimal(grid.gridProfitOriginal)
    .minus(grid.profitWithdrawn)
    .minus(grid.profit_reinvest ?? 0);
  return new SafeDecimal(gridValueAt(grid, price)).minus(profitKeptAside).toFixed();
};

/**
 * Creates a form for changing the range of a running grid, with its current funds as the investment. `fee` is the fee rate per
 * trade, such as 0.001 for 0.1%.
 */
export const rangeFormOf = (
  order: Pick<ExchangeOrder, 'orderType'>,
  grid: Pick<SpotGrid, 'gridType' | 'trend'> & GridFunds,
  symbol: ExchangeSymbol,
  { top, bottom, row }: NewRange,
  currentPrice: Numeric,
  fee: Numeric,
): GridForm => ({
  botType: order.orderType,
  symbol,
  top,
  bottom,
  count: row,
  gridType: grid.gridType ?? 'arithmetic',
  trend: grid.trend,
  earnCoin: symbol.quote,
  invest: tradingFundsOf(grid, currentPrice),
  currentPrice,
  fee,
});
