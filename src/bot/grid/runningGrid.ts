import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { GridForm } from './gridForm';

/** The grid of a running bot, with what its coins have cost; nothing for what is no spot grid. */
export const runningGridOf = (order: ExchangeOrder) => {
  const { exchangeGridV3Order: oldest, exchangeGridV4Order, exchangeGridV5Order } = order;
  if (oldest) return { ...oldest, cost: oldest.avgOpenPrice };
  const grid = exchangeGridV4Order ?? exchangeGridV5Order;
  return grid && { ...grid, cost: grid.breakEvenWithoutGridProfit };
};
export type SpotGrid = NonNullable<ReturnType<typeof runningGridOf>>;

export interface NewRange {
  top: string;
  bottom: string;
  row: string;
}

/** What the bot holds, in the quote coin. */
export const heldInvestment = (
  { baseAmount, quoteAmount }: { baseAmount: Numeric; quoteAmount: Numeric },
  price: Numeric,
): string => new SafeDecimal(baseAmount).times(price).plus(quoteAmount).toFixed();

type Held = Pick<SpotGrid, 'baseAmount' | 'quoteAmount' | 'gridProfitOriginal' | 'profitWithdrawn'> & {
  profit_reinvest?: number;
};

/** What its orders trade with: profit that hasn't been taken out or invested again lies beside them. */
const atWork = (grid: Held, price: Numeric): string =>
  new SafeDecimal(heldInvestment(grid, price))
    .minus(grid.gridProfitOriginal)
    .plus(grid.profitWithdrawn)
    .plus(grid.profit_reinvest ?? 0)
    .toFixed();

/** The running grid as a form, with its new range: it trades with what it holds now, whatever was put in. */
export const formOf = (
  order: Pick<ExchangeOrder, 'orderType'>,
  grid: Pick<SpotGrid, 'gridType' | 'trend'> & Held,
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
  invest: atWork(grid, currentPrice),
  currentPrice,
  fee,
});
