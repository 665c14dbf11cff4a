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
  /** The leader's share of the profit, as a fraction: 0 for grids that aren't copied, `NaN` if unknown. */
  const leaderShareOf = () => {
    // Empty if the server omits it. A leader without a share has the text "0", which isn't empty.
    if (record?.shareRatio) return record.shareRatio;
    return isFollow(order) ? Number.NaN : 0;
  };
  const leaderShare = leaderShareOf();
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
    leaderAmount:
      leaderShare === 0 ? '0' : withdrawalAmount(new SafeDecimal(orNaN(profit)).times(leaderShare)),
  };
};
