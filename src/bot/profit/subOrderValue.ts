import type { SubOrder } from '@/bot/read/groupRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { sumOf, valueAtPrice } from '@/network/number/sums';
import { priceIn, type Prices, rateOf } from './prices';

// Users can combine bots in a group, which shows their total value and profit in a single coin. This is the group's coin, which the
// server calls `quote_type`. These functions calculate the value of one bot in the group. The bot can trade in another coin, its
// quote coin.
//
// The server has converted some values of a bot's record to the group's coin at the rate when the bot started:
//
// - Entry prices and added margin are converted again, at the current rate, to compare them with the current prices and coins.
// - The investment stays as it is, so that its gain or loss from a changed rate counts as profit.

const zero = new SafeDecimal(0);

/** Price of the bot's quote coin in the group's coin, when the bot started and now. */
interface QuoteRates {
  start: number;
  current: number;
}

/**
 * Value and unrealized profit of a bot's positions in the group's coin. For example, a bot of a USDT group has sold 2 ETH for BTC:
 *
 * - At the start, one BTC was worth 80 USDT. `avg_price` is 12 USDT, so the entry price was 12 / 80 = 0.15 BTC.
 * - Now, one BTC is worth 100 USDT, and one ETH costs 0.1 BTC. The value is 2 × 0.1 × 100 = 20 USDT.
 * - The profit is 2 × (0.15 − 0.1) × 100 = 10 USDT.
 */
const valueOfPositions = ({ position_list, quote }: SubOrder, rates: QuoteRates, prices: Prices) => {
  let [value, unrealizedProfit] = [zero, zero];
  // An empty position is worth 0, even if its price is unknown.
  const openPositions = position_list.filter(({ qty }) => qty !== 0);
  for (const { base, qty, avg_price } of openPositions) {
    const latestPriceInQuote = new SafeDecimal(prices.get(`${base}/${quote}`)?.latest || Number.NaN);
    const entryPriceInQuote = new SafeDecimal(avg_price).div(rates.start);
    const priceChangeInQuote = latestPriceInQuote.minus(entryPriceInQuote);
    const quantityAtRate = new SafeDecimal(qty).times(rates.current);
    // The quantity of short positions is negative.
    value = value.plus(quantityAtRate.times(latestPriceInQuote).abs());
    unrealizedProfit = unrealizedProfit.plus(quantityAtRate.times(priceChangeInQuote));
  }
  return { value, unrealizedProfit };
};

interface ValuationOptions {
  /** Values the coins at their closing prices, because the whole group has closed and paid them out. */
  useClosingPrices: boolean;
}

/** Value of all coins that a bot holds, including the group's coin, in the group's coin. */
const valueOfCoins = (order: SubOrder, groupCoin: string, prices: Prices, options: ValuationOptions) => {
  const { quote = groupCoin, current_portfolio_list, stop_run_price: closingPrice } = order;
  const hasSingleCoin = current_portfolio_list.filter(({ base }) => base !== groupCoin).length === 1;
  // The record only has the closing price of one coin, in the bot's quote coin.
  const closingPriceInGroupCoin = hasSingleCoin && quote === groupCoin ? closingPrice : undefined;
  const priceOf = (coin: string) => {
    if (coin === groupCoin) return 1;
    if (options.useClosingPrices) return closingPriceInGroupCoin || Number.NaN;
    return priceIn(prices, coin, groupCoin, ['USDT', quote]);
  };
  return SafeDecimal.sum(
    0,
    ...current_portfolio_list.map(({ base, amount }) => valueAtPrice(amount, priceOf(base))),
  );
};

/** Adds the value and profit of one bot to its record, in the group's coin. */
export const valueSubOrder = (
  order: SubOrder,
  groupCoin: string,
  prices: Prices,
  options: ValuationOptions,
): SubOrder => {
  const { quote = groupCoin, open_quote_price, dynamic_margin: marginAtStartRate } = order;
  const rates = { start: open_quote_price || 1, current: rateOf(prices, quote, groupCoin) ?? Number.NaN };
  const positions = valueOfPositions(order, rates, prices);
  const valueOfAllCoins = valueOfCoins(order, groupCoin, prices, options);
  const amountsOfGroupCoin = order.current_portfolio_list
    .filter(({ base }) => base === groupCoin)
    .map(({ amount }) => amount);
  const rateChange = quote === groupCoin ? 1 : rates.current / rates.start;
  const addedMargin = valueAtPrice(marginAtStartRate, rateChange);
  return {
    ...order,
    positionValue: positions.value.toNumber(),
    // Without the group's coin, which needs no sale when the group closes.
    coinsValue: valueOfAllCoins.minus(sumOf(amountsOfGroupCoin)).toNumber(),
    totalProfit: positions.unrealizedProfit
      .plus(valueOfAllCoins)
      .minus(order.quote_type_investment)
      .minus(addedMargin)
      .toNumber(),
  };
};
