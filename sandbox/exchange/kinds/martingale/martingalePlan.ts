// Calculates the orders of simulated martingale bots.

import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import { futuresFee } from '../../futures/position';
import { positionLiquidationPrice } from '../../futures/tiers';
import { divide, formatMoney, type Money, money, multiply, parseMoney, roundDown, sumOf } from '../../money';
import { parseRatio } from '../shares';

const one = money(1);

/**
 * Values of the orders of a round (the first order and its safety orders), relative to the first one. The second order has the
 * same value, the following ones grow.
 */
export const partsOf = ({ safety_orders, volume_scale }: JsonObject): Money[] => {
  const growth = parseMoney(volume_scale) || one;
  const safetyOrderCount = Math.min(Number(safety_orders) || 0, 30);
  if (safetyOrderCount < 1) return [one];
  const parts = [one, one];
  while (parts.length <= safetyOrderCount) parts.push(multiply(parts.at(-1) ?? one, growth));
  return parts;
};
export const sumOfParts = (parts: Money[]) => sumOf(parts, (part) => part);

/** 1 for long bots, -1 for short ones. */
export const signOf = ({ trend }: JsonObject) => (trend === 'short' ? -1n : 1n);

/** Prices between which the bot opens a position and adds to it. The top is 0 without a limit. */
export const tradeRangeOf = ({ stop_scaling_price, stop_scaling_price_bottom }: JsonObject) => ({
  top: parseMoney(stop_scaling_price) ?? 0n,
  bottom: parseMoney(stop_scaling_price_bottom) ?? 0n,
});

const isInTradeRange = (rules: JsonObject, price: Money): boolean => {
  const { top, bottom } = tradeRangeOf(rules);
  return price >= bottom && (!top || price <= top);
};

/** Price of the next order that adds to the position. 0 if it would be outside the range in which the bot trades. */
export const nextPrice = (rules: JsonObject, { decimals }: Pair, lastPrice: Money): Money => {
  // A price difference for "fixed" types, otherwise a ratio of the last price.
  const step = signOf(rules) * parseRatio(rules.price_scale_param);
  const isFixed = String(rules.price_scale_type).startsWith('fixed');
  const price = roundDown(isFixed ? lastPrice - step : multiply(lastPrice, one - step), decimals);
  return isInTradeRange(rules, price) ? price : 0n;
};

interface PlanRequest {
  pair: Pair;
  /** Price of the first order. */
  price: Money;
  investment: Money;
  /** Additional margin that is not used for orders. */
  margin: Money;
  leverage: number;
}

/** Previews the orders of a round and the liquidation price. */
export const planOf = (rules: JsonObject, { pair, price, investment, margin, leverage }: PlanRequest) => {
  const parts = partsOf(rules);
  const firstOrderValue = divide(investment * BigInt(leverage), sumOfParts(parts));
  let [orderPrice, positionSize, positionValue, liquidationPrice] = [price, 0n, 0n, 0n];
  const orders = parts.flatMap((part, i) => {
    const isFirstOrder = i === 0;
    if (!isFirstOrder && orderPrice) orderPrice = nextPrice(rules, pair, orderPrice);
    // Outside the range in which the bot trades, the price is 0 and stays it: this order and all later ones are left out.
    if (orderPrice <= 0n) return [];
    // A long position never fills an order below its liquidation price, a short one none above it. Such an order is listed, but
    // doesn't change that price.
    const isLiquidatedBefore = liquidationPrice > 0n && (liquidationPrice - orderPrice) * signOf(rules) >= 0n;
    const size = roundDown(divide(multiply(firstOrderValue, part), orderPrice), pair.amountDecimals);
    const cost = multiply(size, orderPrice);
    positionSize += size;
    positionValue += cost;
    if (positionSize && !isLiquidatedBefore) {
      const remainingMargin = investment + margin - multiply(positionValue, futuresFee.taker);
      liquidationPrice = positionLiquidationPrice(
        pair,
        signOf(rules) * positionSize,
        divide(positionValue, positionSize),
        remainingMargin,
      );
    }
    return [
      {
        open_price: formatMoney(orderPrice),
        base_amount: formatMoney(size),
        quote_amount: formatMoney(cost),
        average_price: formatMoney(
          positionSize ? roundDown(divide(positionValue, positionSize), pair.decimals) : orderPrice,
        ),
      },
    ];
  });
  return {
    preview_orders: orders,
    estimate_liquidation_price: formatMoney(roundDown(liquidationPrice, pair.decimals)),
  };
};
