import { cut, type Money, over, times } from '../../exchange/money';
import { decimalsOf } from './dualMarkets';
import { coinsOf, type DualOffer } from './dualProducts';

type Bargain = Pick<DualOffer, 'base' | 'currency' | 'type' | 'strike'>;

/** Coins change hands at the strike price, whatever the market's is. */
export const exchanged = (bargain: Bargain, amount: Money): Money => {
  const { type, strike } = bargain;
  const [, other] = coinsOf(bargain);
  return cut(type === 'DUAL_BASE' ? times(amount, strike) : over(amount, strike), decimalsOf(other));
};

/** What comes back: the coin that is worth less by then, with its interest. */
export const settlementOf = (bargain: Bargain, amount: Money, profit: Money, price: Money) => {
  const { type, strike } = bargain;
  const [coin, other] = coinsOf(bargain);
  const grown = amount + times(amount, profit);
  return (type === 'DUAL_BASE' ? price < strike : price > strike)
    ? { coin, amount: cut(grown, decimalsOf(coin)) }
    : { coin: other, amount: exchanged(bargain, grown) };
};
