// Simulates smart trades and trailing stops.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import type { TradingDesk } from '../../bots/tradingDesk';
import { divide, formatMoney, type Money, money, multiply } from '../../money';
import { affordableAmount, withFee } from '../../spot/trade';
import { parseRatio } from '../shares';
import { amountIn, checkValue, minValue, quantityOf } from './amounts';

/** Executed at `price`, or at once if it is 0. With `trailing`, only after the price has then moved back by this fraction. */
interface Leg {
  price: Money;
  trailing: Money;
}
interface Plan {
  /** The purchase, and the sale that follows it. Without a purchase, the user's own coins are sold. */
  entry?: Leg;
  exit?: Leg;
  /** Amount of the base coin. Ignored if `spending` is set. */
  amount: Money;
  /** Value to spend, in the quote coin. */
  spending?: Money;
  /** Price of the stop-loss, 0 for none. */
  lossStop: Money;
}

// The meaning of the fields depends on the kind of trade:
// - `trigger` is the price of a single purchase or sale, and of the sale of a trailing stop.
// - `buy` is the price of the purchase if a sale can follow.
// - `amount` is the value to spend if `buy` is 0 or missing, otherwise the quantity. Sales always have a quantity.

const trailingLegOf = ({ trigger, trailing_percentage }: JsonObject): Leg => ({
  price: amountIn(trigger),
  trailing: parseRatio(trailing_percentage),
});
const entryOf = ({ buy }: JsonObject): Leg => ({ price: amountIn(buy), trailing: 0n });
const spendingOf = ({ buy, amount }: JsonObject) => (amountIn(buy) ? undefined : amountIn(amount));

/** Sells at the price `trigger`. With a price `buy`, buys the coins first. */
const trailingStopOf = (request: JsonObject) => ({
  entry: amountIn(request.buy) ? entryOf(request) : undefined,
  exit: trailingLegOf(request),
});
/** Buys, and sells with a profit if `profit_stop` is set. */
const smartTradeOf = (request: JsonObject) => {
  const exitPrice = amountIn(request.profit_stop);
  const exit = exitPrice
    ? { price: exitPrice, trailing: parseRatio(request.trailing_percentage) }
    : undefined;
  return { entry: entryOf(request), exit, spending: spendingOf(request) };
};

/** `type`: "trailingStop", or "smartTrade", whose `smart_type` can limit it to a sale or a purchase. */
const planOf = (type: string, request: JsonObject, pair: Pair): Plan => {
  const terms = { amount: quantityOf(request, pair), lossStop: amountIn(request.loss_stop) };
  if (request.smart_type === 'smart_trade_sell_only') return { ...terms, exit: trailingLegOf(request) };
  if (request.smart_type === 'smart_trade_buy_only')
    return { ...terms, entry: trailingLegOf(request), spending: spendingOf(request) };
  if (type === 'trailingStop') return { ...terms, ...trailingStopOf(request) };
  return { ...terms, ...smartTradeOf(request) };
};

const waitForLeg = (
  desk: TradingDesk,
  side: 'buy' | 'sell',
  { price, trailing }: Leg,
  act: (tradePrice: Money) => void,
  onTrailingStart = () => {},
) => {
  const onPriceReached = () => {
    const latestPrice = desk.price();
    // Trades at the latest price if it is better than the requested one.
    const isBetter = side === 'buy' ? latestPrice < price : latestPrice > price;
    if (!trailing) return act(price && !isBetter ? price : latestPrice);
    onTrailingStart();
    desk.trail(side === 'buy' ? 'down' : 'up', trailing, () => act(desk.price()));
  };
  if (price) desk.atPrice(side === 'buy' ? 'below' : 'above', price, onPriceReached);
  else desk.at(desk.now(), onPriceReached);
};

/** A purchase, a sale or both in sequence, each at a price or with a trailing ratio. */
export const plannedTrade = (type: string): Kind => ({
  type,
  terms: (request, pair, core) => {
    const { amount, spending, entry, exit } = planOf(type, request, pair);
    const price = entry?.price || exit?.price || core.priceOf(pair);
    // Without a purchase, only a sale that trails the price is accepted.
    if (!entry && !exit?.trailing) throw new RejectedRequestError(-3001, 'invalid trailing percentage');
    // A purchase that trails the price can cost up to its ratio more.
    const value = spending ?? multiply(amount, multiply(price, money(1) + (entry?.trailing ?? 0n)));
    checkValue(value);
    if (!entry) return { funds: [[pair.base, amount]], minInvestment: minValue };
    const requestedFunds = spending ?? withFee(value);
    // The last value is the minimum: if the balance covers the value, but not the fee, the order buys less.
    return { funds: [[pair.quote, requestedFunds, value]], minInvestment: minValue };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const { entry, exit, lossStop, amount: plannedAmount, spending } = planOf(type, request, pair);
    let [purchaseCost, boughtAmount, profit] = [0n, 0n, 0n];
    let isTrailing = false;

    const sell = (price: Money, reason?: string) => {
      const sale = desk.trade('sell', desk.botBalance(pair.base), price);
      // Without a purchase, the profit is relative to the requested selling price.
      profit = sale.value - sale.fee - (entry ? purchaseCost : multiply(exit?.price ?? 0n, plannedAmount));
      desk.recordProfit(profit);
      desk.end(reason);
    };
    const startExit = () => {
      if (!exit && !lossStop) return desk.end();
      if (lossStop) desk.atPrice('below', lossStop, () => sell(desk.price(), 'loss_stop'));
      if (exit)
        waitForLeg(
          desk,
          'sell',
          exit,
          (price) => sell(price),
          () => {
            isTrailing = true;
            desk.changed();
          },
        );
    };
    const buy = (price: Money) => {
      const amount = affordableAmount(
        pair,
        desk.botBalance(pair.quote),
        price,
        spending ? undefined : plannedAmount,
      );
      const purchase = desk.trade('buy', amount, price);
      [purchaseCost, boughtAmount] = [purchase.value + purchase.fee, purchase.amount];
      // The purchase can cost less than the reserved amount, which was calculated for its highest possible price.
      const unspent = desk.botBalance(pair.quote);
      if (unspent) desk.transfer('investment', 'out', unspent);
      startExit();
      desk.changed();
    };
    if (entry) waitForLeg(desk, 'buy', entry, buy);
    else startExit();

    return {
      record: () => ({
        // The first status means that the sale trails the price.
        status: isTrailing ? 'state_stop_price_test' : 'running',
        buy_amount: formatMoney(boughtAmount),
        average_buy_price: formatMoney(boughtAmount ? divide(purchaseCost, boughtAmount) : 0n),
        latest_price: formatMoney(desk.price()),
        trailing_stop_profit: formatMoney(profit),
        profit_percent: formatMoney(purchaseCost ? divide(profit, purchaseCost) : 0n),
      }),
      close: () => {
        const unsoldAmount = desk.botBalance(pair.base);
        // Unsold coins return to the user, and count as profit or loss at the latest price.
        if (boughtAmount && unsoldAmount) profit = multiply(desk.price(), unsoldAmount) - purchaseCost;
      },
      actions: {
        take_profit: () => {
          if (!desk.botBalance(pair.base))
            throw new RejectedRequestError(-3004, 'there is nothing to sell yet');
          sell(desk.price());
        },
      },
    };
  },
});
