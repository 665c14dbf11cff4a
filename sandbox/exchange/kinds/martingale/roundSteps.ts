// Reads the orders of a martingale round from a request.

import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { type Money, money, multiply, parseMoney, sumOf } from '../../money';
import { parseRatio } from '../shares';

const one = money(1);

/** An order of a round. */
export interface Step {
  /** Returns the price of the order, which is below that of the previous one. */
  priceAfter: (previousPrice: Money) => Money;
  /** Relative size. */
  shares: Money;
  /** Take-profit ratio once the order is filled. */
  profit: Money;
}

/** The orders of a round: the first purchase, and the "safety orders", which buy more after price drops. */
export const stepsOf = (coin: JsonObject): Step[] => {
  const { price_scale_type: type, price_scale_param: scale, safety_orders, volume_scale } = coin;
  const profit = parseRatio(coin.take_profit_ratio);
  // A table with the values of each order.
  if (isJsonObject(scale))
    return jsonObjectsIn(scale.data).map(({ price_scale, shares, tp }) => ({
      priceAfter: (previousPrice) => multiply(previousPrice, one - parseRatio(price_scale)),
      shares: parseMoney(shares) ?? one,
      profit: parseRatio(tp) || profit,
    }));
  // An amount for "fixed" types, otherwise a ratio.
  const priceStep = parseRatio(scale);
  const priceAfter = (previousPrice: Money) =>
    String(type).startsWith('fixed') ? previousPrice - priceStep : multiply(previousPrice, one - priceStep);
  // The first two orders have the same size, the following ones grow.
  const growth = parseMoney(volume_scale) || money(2);
  let shares = one;
  const safetyOrders = Array.from({ length: Math.min(Number(safety_orders) || 0, 100) }, () => {
    const step = { priceAfter, shares, profit };
    shares = multiply(shares, growth);
    return step;
  });
  return [{ priceAfter, shares: one, profit }, ...safetyOrders];
};
export const sharesIn = (steps: Step[]) => sumOf(steps, ({ shares }) => shares);
