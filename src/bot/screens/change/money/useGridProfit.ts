import { areRangesHidden } from '@/bot/card/pageOfBot';
import {
  calculateWithdrawableProfit,
  canWithdrawProfit,
  gridWithProfitOf,
  waitingPurchases,
  withdrawableProfits,
  withdrawalAmount,
} from '@/bot/change/money/withdrawableProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/** The profit that the user can withdraw from a spot grid now, and the part of it that a copied leader gets. */
export const useGridProfit = (order: ExchangeOrder) => {
  const grid = gridWithProfitOf(order);
  // If the leader hides the range, the profit can't be calculated from current orders: only the server's maximum is known.
  const isRangeHidden = areRangesHidden(order);
  const pendingPurchases = useQuery({
    ...waitingPurchases(order),
    refetchInterval: 5000,
    enabled: !isRangeHidden,
  });
  const withdrawable = useQuery(withdrawableProfits);
  const withdrawableList = withdrawable.data;
  const canWithdraw = canWithdrawProfit(order);
  const record = withdrawableList?.find(({ orderId }) => orderId === order.id);
  /** Maximum allowed by the server, after a reserve for fees. Bots that its list omits have nothing to withdraw. */
  const max = withdrawableList && (record?.maxAmount ?? '0');
  const profitOf = () => {
    if (!canWithdraw || max === undefined) return undefined;
    if (isRangeHidden) return withdrawalAmount(max);
    const calculatedProfit =
      grid && calculateWithdrawableProfit(order.orderType, grid, pendingPurchases.data);
    return calculatedProfit === undefined
      ? undefined
      : withdrawalAmount(SafeDecimal.min(calculatedProfit, max));
  };
  const profit = profitOf();
  const leaderAmountOf = () => {
    // The leader's share as a fraction, such as "0.1" for 10%. Missing if the grid isn't a copy, or if the server omits it.
    const leaderShare = record?.shareRatio;
    if (leaderShare) return withdrawalAmount(new SafeDecimal(orNaN(profit)).times(leaderShare));
    return isFollow(order) ? 'NaN' : '0';
  };
  return {
    grid,
    isRangeHidden,
    /** Query of the total value of the grid's open buy orders. */
    pendingPurchases,
    /** Query of the server's maximum. */
    withdrawable,
    canWithdraw,
    /** Amount to withdraw. Undefined while it is unknown, and for grids that can't withdraw now. */
    profit,
    /** The leader's part of `profit`. "NaN" if unknown. */
    leaderAmount: leaderAmountOf(),
  };
};
