import type { Pair } from '../../../market/pairs';
import type { Item } from '../../../market/wire';
import { futuresFee } from '../../futures/position';
import { lastPriceOf } from '../../futures/tiers';
import { cut, type Money, money, over, readMoney, sumOf, textOf, times } from '../../money';
import { shareOf } from '../shares';

const one = money(1);

/** Sizes of a round's orders, relative to the first one. */
export const partsOf = ({ safety_orders, volume_scale }: Item): Money[] => {
  const growth = readMoney(volume_scale) || one;
  const parts = [one];
  const count = Math.min(Number(safety_orders) || 0, 30);
  while (parts.length <= count) parts.push(times(parts.at(-1) ?? one, parts.length > 1 ? growth : one));
  return parts;
};
export const allOf = (parts: Money[]) => sumOf(parts, (part) => part);

/** 1 for long bots, -1 for short ones. */
export const signOf = ({ trend }: Item) => (trend === 'short' ? -1n : 1n);

/** Price of the next order that adds to the position. */
export const nextPrice = (rules: Item, { decimals }: Pair, last: Money): Money => {
  const step = signOf(rules) * shareOf(rules.price_scale_param);
  const isFixed = String(rules.price_scale_type).startsWith('fixed');
  return cut(isFixed ? last - step : times(last, one - step), decimals);
};

interface Plan {
  pair: Pair;
  /** Price of the first order. */
  price: Money;
  investment: Money;
  /** Additional margin that is not used for orders. */
  margin: Money;
  leverage: number;
}

/** Previews the orders of a round and the liquidation price. */
export const planOf = (rules: Item, { pair, price, investment, margin, leverage }: Plan) => {
  const parts = partsOf(rules);
  const unit = over(investment * BigInt(leverage), allOf(parts));
  let [at, amount, value, liquidationPrice] = [price, 0n, 0n, 0n];
  const orders = parts.flatMap((part, i) => {
    if (i) at = nextPrice(rules, pair, at);
    if (at <= 0n) return [];
    const isLiquidatedBefore = liquidationPrice > 0n && (liquidationPrice - at) * signOf(rules) >= 0n;
    const size = cut(over(times(unit, part), at), pair.amountDecimals);
    const cost = times(size, at);
    amount += size;
    value += cost;
    if (amount && !isLiquidatedBefore) {
      const left = investment + margin - times(value, futuresFee.taker);
      liquidationPrice = lastPriceOf(pair, signOf(rules) * amount, over(value, amount), left);
    }
    return [
      {
        open_price: textOf(at),
        base_amount: textOf(size),
        quote_amount: textOf(cost),
        average_price: textOf(amount ? cut(over(value, amount), pair.decimals) : at),
      },
    ];
  });
  return { preview_orders: orders, estimate_liquidation_price: textOf(cut(liquidationPrice, pair.decimals)) };
};
