// Simulates smart trades and trailing stops.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { Kind, TradingDesk } from '../../bots/bot';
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
  /** Amount of the base coin. Ignored if `spending` is set. */
  amount: Money;
  /** Value to spend, in the quote coin. */
  spending?: Money;
  entry?: Leg;
  exit?: Leg;
  /** Price of the stop-loss, 0 for none. */
  lossStop: Money;
}

/**
 * Reads the purchase (`entry`) and the sale (`exit`) from a request. `type`: "trailingStop", or "smartTrade", whose `smart_type`
 * can limit it to one of them.
 */
const planOf = (type: string, request: JsonObject, pair: Pair): Plan => {
  const { smart_type, buy, trigger, trailing_percentage, loss_stop, profit_stop } = request;
  const trailing = parseRatio(trailing_percentage);
  const amount = quantityOf(request, pair);
  const trailingLeg = { price: amountIn(trigger), trailing };
  const lossStop = amountIn(loss_stop);
  // A single sale or purchase starts at the price `trigger`. With both, the purchase is made at the price `buy`.
  if (smart_type === 'smart_trade_sell_only') return { amount, exit: trailingLeg, lossStop };
  const entry = { price: amountIn(buy), trailing: 0n };
  // If `buy` is 0, the request's `amount` is the value to spend.
  const spending = entry.price ? undefined : amountIn(request.amount);
  if (smart_type === 'smart_trade_buy_only') return { amount, spending, entry: trailingLeg, lossStop };
  // Without a price for buying, a trailing stop sells coins that the user already has.
  if (type === 'trailingStop')
    return { amount, entry: entry.price ? entry : undefined, exit: trailingLeg, lossStop };
  const exit = amountIn(profit_stop) ? { price: amountIn(profit_stop), trailing } : undefined;
  return { amount, spending, entry, exit, lossStop };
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
    const plan = planOf(type, request, pair);
    const { entry, exit, lossStop, amount: plannedAmount, spending } = plan;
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
