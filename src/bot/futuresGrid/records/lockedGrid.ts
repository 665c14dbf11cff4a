import { isPositive } from '@/bot/isPositive';
import { worthOf } from '@/bot/profit/figures';
import { userPayoutOf } from '@/bot/profit/futuresGridProfit';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Prices {
  /** Price of the pair, and dollar price of its quote coin. */
  curPrice?: Numeric;
  quoteCurPrice?: Numeric;
}

/** Investment and total profit of a locked grid in dollars. */
export const lockedTotals = (grid: FuturesGridOrder, isRunning: boolean, prices: Prices) => {
  const { curPrice, quoteCurPrice } = prices;
  const cost = new SafeDecimal(grid.usdt_investment);
  const received = userPayoutOf(grid);
  const worth = () => {
    if (!isRunning)
      return new SafeDecimal(grid.closed_quote_price)
        .times(received.plus(grid.unlock_quote_amount))
        .plus(grid.unlock_usdt_amount);
    if (!isPositive(curPrice) || !isPositive(quoteCurPrice)) return undefined;
    const gain = worthOf(grid.position, new SafeDecimal(curPrice).minus(grid.position_open_price));
    return gain.plus(grid.margin_balance).plus(received).times(quoteCurPrice);
  };
  return { totalCost: cost, totalProfit: worth()?.minus(cost) };
};
