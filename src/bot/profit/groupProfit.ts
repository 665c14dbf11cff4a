import { isFinancialBotType, kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { _convertGroupOrderInfo, type GroupOrder, type SubOrder } from '@/bot/read/groupRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { sumOf } from '@/network/number/sums';
import { percentOf } from './figures';
import { getOrderSymbolImp } from './groupPairs';
import type { Prices, SymbolEntry } from './prices';
import { valueOfEarnProduct, valueSubOrder } from './subOrderValue';

// Value and profit of groups, which combine several bots of a user under one name. Copy bots are groups, too. In names, as in the
// servers' records, a bot is an "order", the bots of a group are its "sub orders", and earn products are "financial".

/** Whether a group contains earn products. */
export const isFinancialExchangeGroupOrder = ({
  group_sub_types: types,
}: Pick<GroupOrder, 'group_sub_types'>) => types.some(isFinancialBotType);

/** The bots that count for the value of a group that isn't a copy bot. */
const countedOrdersOf = ({ group_sub_types, sub_order_list }: GroupOrder): SubOrder[] => {
  if (!group_sub_types.some((type) => kindOf(type)?.leavesGroupWhenClosed)) return sub_order_list;
  // Bots such as grids leave the group when they close, so only the running ones count. After all have closed, the group shows its
  // final value, from the bots with known final balances.
  const running = sub_order_list.filter(({ order_status }) => order_status === 'open');
  return running.length ? running : sub_order_list.filter((order) => order.current_portfolio_list.length);
};

/** For groups with earn products, which can contain other bots, too. Copy bots never contain earn products. */
const valueFinancialGroup = (group: GroupOrder, prices: Prices): GroupOrder => {
  const values = countedOrdersOf(group).map((order) => {
    // Only earn products have a `currency`.
    if (order.currency !== undefined) return valueOfEarnProduct(order, order.currency, prices);
    const { totalProfit, quote_type_investment } = valueSubOrder(order, group.quote_type ?? 'USDT', prices, {
      // Also after closing: that has sold all coins of such a group, so there are none left to value at a closing price.
      isClosed: false,
    });
    return new SafeDecimal(totalProfit).plus(quote_type_investment);
  });
  // Without any bot, the value is unknown.
  const value = values.length ? SafeDecimal.sum(0, ...values) : new SafeDecimal(Number.NaN);
  const totalProfit = value.minus(group.quote_type_investment).toNumber();
  return { ...group, totalProfit, totalProfitPercent: percentOf(totalProfit, group.quote_type_investment) };
};

interface GroupState {
  /** The whole group has closed. */
  isClosed?: boolean;
  /** The group is a copy bot. The payouts of its closed bots remain in it, so these still count. */
  isCopy?: boolean;
}

/** Adds value and profit to the record of a group. */
export const valueGroup = (
  group: GroupOrder,
  prices: Prices,
  { isClosed = false, isCopy = false }: GroupState = {},
): GroupOrder => {
  if (isFinancialExchangeGroupOrder(group)) return valueFinancialGroup(group, prices);
  const countedOrders = isCopy ? group.sub_order_list : countedOrdersOf(group);
  const sub_order_list = countedOrders.map((order) =>
    valueSubOrder(order, group.quote_type ?? 'USDT', prices, { isClosed }),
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

/** Adds value and profit to the group of a running bot. Bots that aren't groups are returned unchanged. */
const valueGroupBot = (bot: ExchangeOrder, prices: Prices): ExchangeOrder =>
  bot.exchangeGroupOrder ? { ...bot, exchangeGroupOrder: valueGroup(bot.exchangeGroupOrder, prices) } : bot;

/** The functions for groups, under the names that other areas use. */
export const OrderGroupUtils = {
  getOrderSymbolImp,
  getOrderGroupSymbol: ({ exchangeGroupOrder, exchange }: ExchangeOrder): SymbolEntry[] =>
    exchangeGroupOrder ? getOrderSymbolImp(exchangeGroupOrder, exchange) : [],
  _convertGroupOrderInfo,
  __calcOrderGroupProfitImp: valueGroup,
  _calcOrderGroupProfit: valueGroupBot,
};
