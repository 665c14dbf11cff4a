import { useState } from 'react';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { isPositive } from '@/earn/dual/figures';
import { useDualPolyline } from '@/earn/dual/products/priceLine';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { priceAtPercent } from '@/earn/dual/strategies/rules';
import { fieldsOf } from '@/earn/dual/strategies/strategies';
import { DualCoinType } from '@/earn/dual/terms';
import { DualPolyline } from '@/earn/screens/dual/products/about/DualPolyline';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Pair } from './PairChoice';

// Dual investments buy or sell a coin at a fixed price if the market has reached it at the end. A bot makes one after another.
// While the user enters its settings, this chart shows the prices at which it would buy or sell.

interface Strategy {
  kind: DCAutoSubOrderType;
  side: DualCoinType;
  inputs: Inputs;
  /** Current market price. */
  price?: string;
}

/** `side` is the invested coin: the base coin is sold at this price, and the quote coin buys it. */
interface TargetPrice {
  price: string;
  side: DualCoinType;
}

/**
 * Price that is `distance` percent away from `start`: above it for selling, below it for buying. Purchases are never above
 * `highestPrice`, if the user has set it.
 */
const priceAtDistance = (
  side: DualCoinType,
  distance: string,
  start: string,
  highestPrice?: string,
): string => {
  const price = priceAtPercent(side, distance, start);
  const isPurchase = side === DualCoinType.currency;
  const isTooHigh = isPurchase && isPositive(highestPrice) && Number(highestPrice) < Number(price);
  return isTooHigh ? highestPrice : price;
};

/** Price at which a bot buys that has a distance for purchases. Undefined if the distance or the market price is missing. */
const purchasePrice = ({ buyDistance }: Inputs, marketPrice: string | undefined, highestPrice?: string) =>
  buyDistance && marketPrice !== undefined
    ? priceAtDistance(DualCoinType.currency, buyDistance, marketPrice, highestPrice)
    : undefined;

/** Target prices at which the bot would buy or sell, as far as they are entered: as prices, or as distances in percent. */
const targetPricesOf = ({ kind, side, inputs, price: marketPrice }: Strategy): TargetPrice[] => {
  const fields = fieldsOf(kind, side);
  // Only some kinds of bots have a highest purchase price.
  const highestPrice = fields.some(({ name }) => name === 'highestPrice') ? inputs.highestPrice : undefined;
  return fields.flatMap(({ name, side: fieldSide = side }) => {
    const value = inputs[name];
    if (!value) return [];
    if (name === 'price' || name === 'buyPrice' || name === 'sellPrice')
      return [{ price: value, side: fieldSide }];
    const isDistance = name === 'distance' || name === 'buyDistance' || name === 'sellDistance';
    if (!isDistance) return [];
    // Bots with a `sellDistance` buy and sell in turns, so they sell above their purchase price: with distances of 10% and 20%, and
    // a market price of 100, they buy at 90 and sell at 108.
    const start = name === 'sellDistance' ? purchasePrice(inputs, marketPrice, highestPrice) : marketPrice;
    if (start === undefined) return [];
    return [{ price: priceAtDistance(fieldSide, value, start, highestPrice), side: fieldSide }];
  });
};

/** Hides incomplete inputs: a price is drawn only between half and double the market price. */
const isNear = (target: TargetPrice, price: string) =>
  Number(target.price) > Number(price) / 2 && Number(target.price) < Number(price) * 2;

interface Props extends Strategy {
  pair: Pair;
  /** Strike price of the selected product, for bots without a target price. */
  strike?: string;
}

/** Price chart from a month ago until a week ahead, with the target prices of the bot. */
export const TargetPriceChart = ({ pair: { base, quote }, strike, price, ...strategy }: Props) => {
  const { st } = useDualTexts();
  const [openingTime] = useState(now);
  const { points, start, end } = useDualPolyline({
    base,
    quote,
    start_time: openingTime - 30 * day,
    end_time: openingTime + 7 * day,
  });
  const enteredTargets = targetPricesOf({ ...strategy, price });
  const targets =
    enteredTargets.length || strike === undefined ? enteredTargets : [{ price: strike, side: strategy.side }];
  const visibleTargets = price === undefined ? [] : targets.filter((target) => isNear(target, price));
  return (
    <DualPolyline
      points={points}
      start={start}
      end={end}
      targets={visibleTargets.map((target) => ({
        // Prices calculated from percentages have too many digits.
        price: new SafeDecimal(target.price).toSignificantDigits(6).toFixed(),
        label: st(target.side === DualCoinType.base ? 'dual_field_sell_price' : 'dual_field_buy_price'),
      }))}
      price={price}
    />
  );
};
