import { isFinancialBotType, kindOf } from '@/bot/kinds/kinds';
import type { GroupOrder, SubOrder } from '@/bot/read/groupRecord';
import { sumOf } from '@/network/number/sums';
import { valueEarnGroup } from './earnGroupProfit';
import { percentOf } from './figures';
import type { Prices } from './prices';
import { valueSubOrder } from './subOrderValue';

// Value and profit of groups, which combine several bots of a user under one name. Copy bots are groups, too. In names, as in the
// servers' records, a bot is an "order", the bots of a group are its "sub orders", and earn products are "financial".

/** Whether a group contains earn products. */
export const isFinancialExchangeGroupOrder = ({
  group_sub_types: types,
}: Pick<GroupOrder, 'group_sub_types'>) => types.some(isFinancialBotType);

interface GroupState {
  /** The whole group has closed. */
  isClosed?: boolean;
  /** The group is a copy bot. The payouts of its closed bots remain in it, so these still count. */
  isCopy?: boolean;
}

/** The bots that count for the value of a group that isn't a copy bot. */
const countedOrdersOf = ({ group_sub_types, sub_order_list }: GroupOrder): SubOrder[] => {
  const canBotsLeave = group_sub_types.some((type) => kindOf(type)?.leavesGroupWhenClosed);
  if (!canBotsLeave) return sub_order_list;
  // Closed bots have left the group.
  const running = sub_order_list.filter(({ order_status }) => order_status === 'open');
  if (running.length) return running;
  // After all bots have closed, the group shows its final value, from the bots with known final balances.
  return sub_order_list.filter((order) => order.current_portfolio_list.length);
};

/** Adds value and profit to the record of a group. */
export const valueGroup = (
  group: GroupOrder,
  prices: Prices,
  { isClosed = false, isCopy = false }: GroupState = {},
): GroupOrder => {
  // Copy bots never contain earn products.
  if (isFinancialExchangeGroupOrder(group)) return valueEarnGroup(group, countedOrdersOf(group), prices);
  const countedOrders = isCopy ? group.sub_order_list : countedOrdersOf(group);
  const sub_order_list = countedOrders.map((order) =>
    valueSubOrder(order, group.quote_type ?? 'USDT', prices, { useClosingPrices: isClosed }),
  );
  const profits = sub_order_list.map((order) => order.totalProfit);
  // A copy bot can be empty at first. For other groups, it means that the value is unknown.
  const totalProfit = profits.length || isCopy ? sumOf(profits) : Number.NaN;
  const positiveSubOrderTotalProfit = sumOf(profits.filter((profit) => profit > 0));
  return {
    ...group,
    sub_order_list,
    totalProfit,
    positiveSubOrderTotalProfit,
    negativeSubOrderTotalProfit: totalProfit - positiveSubOrderTotalProfit,
    positionValue: sumOf(sub_order_list.map(({ positionValue }) => positionValue)),
    // The investment is negative if the user has taken out more than was paid in. The percentage is then 0, as it would have the
    // wrong sign.
    totalProfitPercent: percentOf(totalProfit, Math.max(0, group.quote_type_investment)),
  };
};
