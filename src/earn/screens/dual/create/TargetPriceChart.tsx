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

/** Price at a distance from `start`. `limit`: the highest purchase price, if the user has set one. */
const priceAtDistance = (side: DualCoinType, distance: string, start: string, limit?: string): string => {
  const price = priceAtPercent(side, distance, start);
  const isAboveLimit = side === DualCoinType.currency && isPositive(limit) && Number(limit) < Number(price);
  return isAboveLimit ? limit : price;
};

/**
 * Highest price at which a cycle bot buys: it buys after a fall of the price, and sells after a rise, in turns. So its selling
 * distance counts from this purchase, not from the market price.
 */
const purchasePrice = ({ buyDistance }: Inputs, price: string | undefined, limit?: string) =>
  buyDistance && price !== undefined
    ? priceAtDistance(DualCoinType.currency, buyDistance, price, limit)
    : undefined;

/** Target prices at which the bot would buy or sell, as far as they are entered. */
const targetPricesOf = ({ kind, side, inputs, price }: Strategy): TargetPrice[] => {
  const fields = fieldsOf(kind, side);
  // Only some kinds of bots have a highest purchase price.
  const limit = fields.some(({ name }) => name === 'highestPrice') ? inputs.highestPrice : undefined;
  return fields.flatMap(({ name, side: fieldSide = side }) => {
    const value = inputs[name];
    if (!value) return [];
    if (name === 'price' || name === 'buyPrice' || name === 'sellPrice')
      return [{ price: value, side: fieldSide }];
    const isDistance = name === 'distance' || name === 'buyDistance' || name === 'sellDistance';
    const start = name === 'sellDistance' ? purchasePrice(inputs, price, limit) : price;
    if (!isDistance || start === undefined) return [];
    return [{ price: priceAtDistance(fieldSide, value, start, limit), side: fieldSide }];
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
