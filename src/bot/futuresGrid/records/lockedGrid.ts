import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { isPositive } from '../../isPositive';

interface Valued {
  exchangeOrder: ExchangeOrder;
  /** Counts in dollars, as locked grids do whose pair is quoted in another coin. */
  shouldPerformCalculation: boolean;
  /** The pair's, and its quote coin's in dollars. */
  curPrice?: Numeric;
  quoteCurPrice?: Numeric;
}

export interface GridTotals {
  totalCost: Numeric;
  /** Nothing while the prices aren't known. */
  totalProfit?: Numeric;
  totalProfitPercent?: Numeric;
}

/** What a futures grid has cost and earned. */
export const useGFLockedOrderBasicInfo = (asked: Valued): GridTotals | undefined => {
  const { exchangeOrder, shouldPerformCalculation, curPrice, quoteCurPrice } = asked;
  const grid = exchangeOrder.exchangeGridV4FuturesOrder;
  if (!grid) return undefined;
  const { totalCost, totalProfit, totalProfitPercent } = grid;
  if (!shouldPerformCalculation) return { totalCost, totalProfit, totalProfitPercent };
  const cost = new SafeDecimal(grid.usdt_investment);
  const worthOf = () => {
    if (!exchangeOrder.isRunning)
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
