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

/** The price `distance` percent below the market price, or `highestPrice` if the user has set one that is lower. */
const purchasePriceAt = (distance: string, marketPrice: string, highestPrice?: string): string => {
  const price = priceAtPercent(DualCoinType.currency, distance, marketPrice);
  const isTooHigh = isPositive(highestPrice) && Number(highestPrice) < Number(price);
  return isTooHigh ? highestPrice : price;
};

/** Price for an input of the form. Undefined if the input is no target, or if a distance has no price to start from. */
const targetPriceOf = (
  name: keyof Inputs,
  side: DualCoinType,
  { inputs, price: marketPrice }: Strategy,
): string | undefined => {
  const { [name]: value, buyDistance, highestPrice } = inputs;
  if (!value) return undefined;
  if (name === 'price' || name === 'buyPrice' || name === 'sellPrice') return value;
  if (marketPrice === undefined) return undefined;
  if (name === 'distance' || name === 'buyDistance')
    return side === DualCoinType.currency
      ? purchasePriceAt(value, marketPrice, highestPrice)
      : priceAtPercent(side, value, marketPrice);
  // Bots with a `sellDistance` buy first, and then sell above their purchase price: with distances of 10% and 20%, and a market
  // price of 100, they buy at 90 and sell at 108.
  if (name === 'sellDistance' && buyDistance)
    return priceAtPercent(side, value, purchasePriceAt(buyDistance, marketPrice, highestPrice));
  return undefined;
};

/** Target prices at which the bot would buy or sell, as far as the user has entered them. */
const targetPricesOf = (strategy: Strategy): TargetPrice[] =>
  fieldsOf(strategy.kind, strategy.side).flatMap(({ name, side = strategy.side }) => {
    const price = targetPriceOf(name, side, strategy);
    return price === undefined ? [] : [{ price, side }];
  });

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
