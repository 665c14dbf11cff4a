import type { SubOrder } from '@/bot/read/groupRecord';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { sumOf, valueAtPrice } from '@/network/number/sums';
import { type Prices, rateOf } from './prices';

// Users can combine bots in a group, which shows their total value and profit in a single coin. This is the group's coin, which the
// server calls `quote_type`. These functions calculate the value of one bot in the group.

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

interface QuoteRates {
  start: number;
  current: number;
}

/**
 * Value and unrealized profit of a bot's positions in the group's coin. The server has converted `avg_price` into that coin, at the
 * start rate.
 */
const valueOfPositions = ({ position_list, quote }: SubOrder, rates: QuoteRates, prices: Prices) => {
  let [value, unrealizedProfit] = [zero, zero];
  for (const { base, qty, avg_price } of position_list) {
    // Both prices are in the bot's quote coin.
    const latestPrice = new SafeDecimal(prices.get(`${base}/${quote}`)?.latest || Number.NaN);
    const entryPrice = new SafeDecimal(avg_price).div(rates.start);
    // Quantity × rate × price. An empty position is worth 0, even if the rate or price is unknown.
    const valueInGroupCoin = (price: SafeDecimal) => valueAtPrice(valueAtPrice(qty, rates.current), price);
    value = value.plus(valueInGroupCoin(latestPrice).abs());
    unrealizedProfit = unrealizedProfit.plus(valueInGroupCoin(latestPrice.minus(entryPrice)));
  }
  return { value, unrealizedProfit };
};

/** Value of all coins that a bot holds, including the group's coin, in the group's coin. */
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

/** Adds the value and profit of one bot to its record, in the group's coin. `isClosed`: the whole group has closed. */
export const valueSubOrder = (
  order: SubOrder,
  groupCoin: string,
  prices: Prices,
  { isClosed }: { isClosed: boolean },
): SubOrder => {
  const { quote = groupCoin, open_quote_price, dynamic_margin, quote_type_investment } = order;
  // Price of the bot's quote coin in the group's coin, when the bot started and now.
  const rates = { start: open_quote_price || 1, current: rateOf(prices, quote, groupCoin) ?? Number.NaN };
  const positions = valueOfPositions(order, rates, prices);
  const valueOfAllCoins = valueOfCoins(order, groupCoin, prices, isClosed);
  const amountsOfGroupCoin = order.current_portfolio_list
    .filter(({ base }) => base === groupCoin)
    .map(({ amount }) => amount);
  // The server has converted added margin at the start rate, too. This corrects it to the current one.
  const margin = valueAtPrice(dynamic_margin, quote === groupCoin ? 1 : rates.current / rates.start);
  return {
    ...order,
    positionValue: positions.value.toNumber(),
    // Without the group's coin, which needs no sale when the group closes.
    coinsValue: valueOfAllCoins.minus(sumOf(amountsOfGroupCoin)).toNumber(),
    totalProfit: positions.unrealizedProfit
      .plus(valueOfAllCoins)
      .minus(quote_type_investment)
      .minus(margin)
      .toNumber(),
  };
};

const stableCoins: ReadonlySet<string | undefined> = new Set(dollarCoinsFor('earn'));

/** Value of an earn product, whose `currency` is the coin of the investment. */
export const valueOfEarnProduct = (order: SubOrder, currency: string, prices: Prices): SafeDecimal => {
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
