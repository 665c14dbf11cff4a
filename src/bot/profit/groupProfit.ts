import { isFinancialBotType, kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { _convertGroupOrderInfo, type GroupOrder, type SubOrder } from '@/bot/read/groupRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { sumOf, valueAtPrice } from '@/network/number/sums';
import { percentOf } from './figures';
import { type Prices, rateOf, type SymbolEntry } from './prices';

// Value and profit of groups, which combine several bots of a user under one name. Copy bots are groups, too.

/** Whether a group contains earn products. */
export const isFinancialExchangeGroupOrder = ({
  group_sub_types: types,
}: Pick<GroupOrder, 'group_sub_types'>) => types.some(isFinancialBotType);

const zero = new SafeDecimal(0);

/** Price of a coin in another one, by way of a third coin if there is no direct pair. `NaN` if unknown. */
const priceIn = (
  prices: Prices,
  coin: string,
  target: string,
  intermediateCoins: readonly string[],
): number => {
  const directRate = rateOf(prices, coin, target);
  if (directRate) return directRate;
  const indirectRates = intermediateCoins.map(
    (intermediate) => (rateOf(prices, coin, intermediate) ?? 0) * (rateOf(prices, intermediate, target) ?? 0),
  );
  return indirectRates.find(Boolean) || Number.NaN;
};

/**
 * Value and profit of a bot's positions in the group's coin. `startPrice` and `rate`: price of the bot's quote coin in that coin,
 * at the start of the bot and now. The server sends costs in the group's coin, converted at `startPrice`.
 */
const valueOfPositions = (
  { position_list, quote }: SubOrder,
  startPrice: number,
  rate: number,
  prices: Prices,
) => {
  let [value, unrealizedProfit] = [zero, zero];
  for (const { base, qty, avg_price } of position_list) {
    const price = new SafeDecimal(prices.get(`${base}/${quote}`)?.latest || Number.NaN);
    // Multiplied by a price in the bot's quote coin, this is a value in the group's coin.
    const size = valueAtPrice(qty, rate);
    value = value.plus(valueAtPrice(size, price).abs());
    unrealizedProfit = unrealizedProfit.plus(
      valueAtPrice(size, price.minus(new SafeDecimal(avg_price).div(startPrice))),
    );
  }
  return { value, unrealizedProfit };
};

/** Value of a bot's coins in the group's coin. */
const valueOfCoins = (order: SubOrder, groupCoin: string, prices: Prices, isClosed: boolean) => {
  const { quote = groupCoin, current_portfolio_list, stop_run_price: closingPrice } = order;
  const hasSingleCoin = current_portfolio_list.filter(({ base }) => base !== groupCoin).length === 1;
  // The closing price is in the bot's quote coin, and a single price can't value several coins.
  const finalPrice = hasSingleCoin && quote === groupCoin ? closingPrice : undefined;
  const priceOf = (coin: string) => {
    if (coin === groupCoin) return 1;
    // Coins that were paid out at the closing are valued at the closing price.
    if (isClosed) return finalPrice || Number.NaN;
    return priceIn(prices, coin, groupCoin, ['USDT', quote]);
  };
  return SafeDecimal.sum(
    0,
    ...current_portfolio_list.map(({ base, amount }) => valueAtPrice(amount, priceOf(base))),
  );
};

const valueSubOrder = (order: SubOrder, groupCoin: string, prices: Prices, isClosed = false): SubOrder => {
  const { quote = groupCoin, open_quote_price, dynamic_margin, quote_type_investment } = order;
  const startPrice = open_quote_price || 1;
  const rate = rateOf(prices, quote, groupCoin) ?? Number.NaN;
  const { value, unrealizedProfit } = valueOfPositions(order, startPrice, rate, prices);
  const coins = valueOfCoins(order, groupCoin, prices, isClosed);
  const cash = order.current_portfolio_list.filter(({ base }) => base === groupCoin);
  // The server has converted added margin at `startPrice`, too. This corrects it to the current price.
  const margin = valueAtPrice(dynamic_margin, quote === groupCoin ? 1 : rate / startPrice);
  return {
    ...order,
    positionValue: value.toNumber(),
    // Without cash in the group's coin.
    coinsValue: coins.minus(sumOf(cash.map(({ amount }) => amount))).toNumber(),
    totalProfit: unrealizedProfit.plus(coins).minus(quote_type_investment).minus(margin).toNumber(),
  };
};

/**
 * The bots that count for the group's value. If closed bots leave the group, these are the running ones, or after all have
 * closed, those with known final balances.
 */
const countedOrdersOf = ({ group_sub_types, sub_order_list }: GroupOrder): SubOrder[] => {
  if (!group_sub_types.some((type) => kindOf(type)?.leavesGroup)) return sub_order_list;
  const running = sub_order_list.filter(({ order_status }) => order_status === 'open');
  return running.length ? running : sub_order_list.filter((order) => order.current_portfolio_list.length);
};

const stableCoins: ReadonlySet<string | undefined> = new Set(dollarCoinsFor('earn'));

/** Value of an earn product, whose `currency` is the coin of the investment. */
const valueOfEarnProduct = (order: SubOrder, currency: string, prices: Prices): SafeDecimal => {
  // Only products in dollar coins can join groups. Others count as 0.
  if (!stableCoins.has(currency)) return zero;
  const { quote = currency, stop_run_price: closingPrice, current_portfolio_list } = order;
  const priceOf = (coin: string) =>
    coin === currency ? 1 : closingPrice || priceIn(prices, coin, quote, ['USDT']);
  return SafeDecimal.sum(
    0,
    ...current_portfolio_list.map(({ base, amount }) => valueAtPrice(amount, priceOf(base))),
  );
};

/** For groups with earn products, which can contain other bots, too. */
const valueFinancialGroup = (group: GroupOrder, prices: Prices): GroupOrder => {
  const values = countedOrdersOf(group).map((order) => {
    // Only earn products have a `currency`.
    if (order.currency !== undefined) return valueOfEarnProduct(order, order.currency, prices);
    const { totalProfit, quote_type_investment } = valueSubOrder(order, group.quote_type ?? 'USDT', prices);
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
  /** The group is a copy bot, in which the payouts of its closed bots remain. */
  isCopy?: boolean;
}

const valueGroup = (
  group: GroupOrder,
  prices: Prices,
  { isClosed = false, isCopy = false }: GroupState = {},
): GroupOrder => {
  if (isFinancialExchangeGroupOrder(group)) return valueFinancialGroup(group, prices);
  const sub_order_list = (isCopy ? group.sub_order_list : countedOrdersOf(group)).map((order) =>
    valueSubOrder(order, group.quote_type ?? 'USDT', prices, isClosed),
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
    // 0% for a negative investment.
    totalProfitPercent: percentOf(totalProfit, Math.max(0, group.quote_type_investment)),
  };
};

/** Pairs whose prices are needed for a group. */
const getOrderSymbolImp = (group: GroupOrder, market = ''): SymbolEntry[] => {
  const entries = new Map<string, SymbolEntry>();
  const add = (coin: string, target = '') => {
    const isReverse =
      !SymbolDataProvider.getSymbol(coin, target) && SymbolDataProvider.getSymbol(target, coin);
    const [base, quote] = isReverse ? [target, coin] : [coin, target];
    if (base && quote && base !== quote) entries.set(`${base}/${quote}`, { base, quote, market });
  };
  for (const { quote, position_list, current_portfolio_list } of group.sub_order_list) {
    for (const { base } of position_list) add(base, quote);
    for (const { base } of current_portfolio_list) add(base, 'USDT');
    add(quote ?? '', group.quote_type);
  }
  add(group.quote_type ?? '', 'USDT');
  return [...entries.values()];
};

/** Calculations for groups of bots. */
export const OrderGroupUtils = {
  getOrderSymbolImp,
  getOrderGroupSymbol: ({ exchangeGroupOrder, exchange }: ExchangeOrder): SymbolEntry[] =>
    exchangeGroupOrder ? getOrderSymbolImp(exchangeGroupOrder, exchange) : [],
  _convertGroupOrderInfo,
  /** For the record of a group. `_calcOrderGroupProfit` expects the bot that contains it, which must be running. */
  __calcOrderGroupProfitImp: valueGroup,
  _calcOrderGroupProfit: (order: ExchangeOrder, prices: Prices): ExchangeOrder =>
    order.exchangeGroupOrder
      ? { ...order, exchangeGroupOrder: valueGroup(order.exchangeGroupOrder, prices) }
      : order,
};
