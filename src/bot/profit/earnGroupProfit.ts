import type { GroupOrder, SubOrder } from '@/bot/read/groupRecord';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';
import { percentOf } from './figures';
import { priceIn, type Prices } from './prices';
import { valueSubOrder } from './subOrderValue';

// Value and profit of groups that contain earn products. They can contain other bots, too.

const dollarCoins: ReadonlySet<string | undefined> = new Set(dollarCoinsFor('earn'));

/**
 * Value of an earn product in dollars, the currency of groups that contain one. `currency`: coin of the investment. Only products in
 * dollar coins can join groups, and all of these coins count as equal.
 */
const valueOfEarnProduct = (order: SubOrder, currency: string, prices: Prices): SafeDecimal => {
  if (!dollarCoins.has(currency)) return new SafeDecimal(0);
  const { quote = currency, stop_run_price: closingPrice, current_portfolio_list } = order;
  // Besides `currency`, a product can only hold the other coin of its pair, so that a single closing price is enough.
  const priceOf = (coin: string) =>
    coin === currency ? 1 : closingPrice || priceIn(prices, coin, quote, ['USDT']);
  return SafeDecimal.sum(
    0,
    ...current_portfolio_list.map(({ base, amount }) => valueAtPrice(amount, priceOf(base))),
  );
};

const valueOfOtherBot = (order: SubOrder, groupCoin: string, prices: Prices): SafeDecimal => {
  // Closing such a group sells all coins, so there are none left to value at a closing price.
  const { totalProfit, quote_type_investment } = valueSubOrder(order, groupCoin, prices, {
    useClosingPrices: false,
  });
  return new SafeDecimal(totalProfit).plus(quote_type_investment);
};

/** Adds the profit to the record of a group. `orders`: the bots that count for its value. */
export const valueEarnGroup = (
  group: GroupOrder,
  orders: readonly SubOrder[],
  prices: Prices,
): GroupOrder => {
  const values = orders.map((order) =>
    // Only earn products have a `currency`.
    order.currency === undefined
      ? valueOfOtherBot(order, group.quote_type ?? 'USDT', prices)
      : valueOfEarnProduct(order, order.currency, prices),
  );
  // Without any bot, the value is unknown.
  const value = values.length ? SafeDecimal.sum(0, ...values) : new SafeDecimal(Number.NaN);
  const totalProfit = value.minus(group.quote_type_investment).toNumber();
  return { ...group, totalProfit, totalProfitPercent: percentOf(totalProfit, group.quote_type_investment) };
};
