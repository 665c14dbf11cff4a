import { useState } from 'react';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { useDualPolyline } from '@/earn/dual/products/priceLine';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { priceAway } from '@/earn/dual/strategies/rules';
import { fieldsOf } from '@/earn/dual/strategies/strategies';
import { DualCoinType } from '@/earn/dual/terms';
import { DualPolyline } from '@/earn/screens/dual/products/about/DualPolyline';
import { useDualWords } from '@/earn/screens/dual/useDualWords';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Pair } from './PairChoice';

interface Wish {
  kind: DCAutoSubOrderType;
  side: DualCoinType;
  inputs: Inputs;
  /** The market's. */
  price?: string;
}

interface Aim {
  price: string;
  side: DualCoinType;
}

/** Where the bot would buy or sell, as far as its user has said so. */
const aimsOf = ({ kind, side, inputs, price }: Wish): Aim[] =>
  fieldsOf(kind, side).flatMap(({ name, side: own = side }) => {
    const value = inputs[name];
    if (!value) return [];
    if (name === 'price' || name === 'buyPrice' || name === 'sellPrice') return [{ price: value, side: own }];
    const isDistance = name === 'distance' || name === 'buyDistance' || name === 'sellDistance';
    return isDistance && price !== undefined ? [{ price: priceAway(own, value, price), side: own }] : [];
  });

/** A price that is still being typed is far off: nothing is drawn for it until it comes near. */
const isNear = (aim: Aim, price: string) =>
  Number(aim.price) > Number(price) / 2 && Number(aim.price) < Number(price) * 2;

interface Props extends Wish {
  pair: Pair;
  /** The price of the product that comes first, for bots that go by something else than prices. */
  strike?: string;
}

/** How the price went in the last month, and where it would have to go for the bot to buy or sell. */
export const StrategyAims = ({ pair: { base, quote }, strike, price, ...wish }: Props) => {
  const { st } = useDualWords();
  const [today] = useState(now);
  const { points, start, end } = useDualPolyline({
    base,
    quote,
    start_time: today - 30 * day,
    end_time: today + 7 * day,
  });
  const told = aimsOf({ ...wish, price });
  const aims = told.length || strike === undefined ? told : [{ price: strike, side: wish.side }];
  const near = price === undefined ? [] : aims.filter((aim) => isNear(aim, price));
  return (
    <DualPolyline
      points={points}
      start={start}
      end={end}
      aims={near.map((aim) => ({
        // Percent of a price have more digits than anybody reads.
        price: new SafeDecimal(aim.price).toSignificantDigits(6).toFixed(),
        label: st(aim.side === DualCoinType.base ? 'dual_field_sell_price' : 'dual_field_buy_price'),
      }))}
      price={price}
    />
  );
};
