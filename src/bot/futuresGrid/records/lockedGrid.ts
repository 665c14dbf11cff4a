import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { FuturesGridOrder } from '@/trade_api/orders/kinds/futuresGrids';
import { isPositive } from '../../isPositive';

interface Prices {
  /** The pair's, and its quote coin's in dollars. */
  curPrice?: Numeric;
  quoteCurPrice?: Numeric;
}

interface Valued extends Prices {
  exchangeOrder: ExchangeOrder;
  /** Counts in dollars, as locked grids do whose pair is quoted in another coin. */
  shouldPerformCalculation: boolean;
}

export interface GridTotals {
  totalCost: Numeric;
  /** Nothing while the prices aren't known. */
  totalProfit?: Numeric;
  totalProfitPercent?: Numeric;
}

/** What a locked grid has cost and earned, in dollars. */
export const lockedTotals = (grid: FuturesGridOrder, isRunning: boolean, prices: Prices) => {
  const { curPrice, quoteCurPrice } = prices;
  const cost = new SafeDecimal(grid.usdt_investment);
  const worthOf = () => {
    if (!isRunning)
      return new SafeDecimal(grid.closed_quote_price)
        .times(grid.unlock_quote_amount)
        .plus(grid.unlock_usdt_amount);
    if (!isPositive(curPrice) || !isPositive(quoteCurPrice)) return undefined;
    const gain = new SafeDecimal(curPrice).minus(grid.position_open_price).times(grid.position);
    return gain.plus(grid.margin_balance).times(quoteCurPrice);
  };
  const profit = worthOf()?.minus(cost);
  return {
    totalCost: cost,
    totalProfit: profit,
    totalProfitPercent: profit && !cost.isZero() ? profit.div(cost).times(100) : undefined,
  };
};

/** What a futures grid has cost and earned. */
export const useGFLockedOrderBasicInfo = (asked: Valued): GridTotals | undefined => {
  const { exchangeOrder, shouldPerformCalculation } = asked;
  const grid = exchangeOrder.exchangeGridV4FuturesOrder;
  if (!grid) return undefined;
  if (shouldPerformCalculation) return lockedTotals(grid, exchangeOrder.isRunning, asked);
  const { totalCost, totalProfit, totalProfitPercent } = grid;
  return { totalCost, totalProfit, totalProfitPercent };
};
