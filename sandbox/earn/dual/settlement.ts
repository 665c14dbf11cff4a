// Calculates the payout of simulated dual investments.

import { divide, type Money, multiply, roundDown } from '../../exchange/money';
import { decimalsOf } from './dualMarkets';
import { coinsOf, type DualOffer } from './dualProducts';

type Terms = Pick<DualOffer, 'base' | 'currency' | 'type' | 'strike'>;

/** Exchanges an amount of the invested coin for the other one, at the strike price. For "DUAL_BASE", the base coin is invested. */
export const exchangeAtStrike = (terms: Terms, amount: Money): Money => {
  const { type, strike } = terms;
  const [, otherCoin] = coinsOf(terms);
  return roundDown(
    type === 'DUAL_BASE' ? multiply(amount, strike) : divide(amount, strike),
    decimalsOf(otherCoin),
  );
};

/**
 * Payout at the end: amount and interest in the coin that is worth less at this price. `profit` is the interest for the whole
 * term, as a fraction.
 */
export const settlementOf = (terms: Terms, amount: Money, profit: Money, price: Money) => {
  const { type, strike } = terms;
  const [coin, otherCoin] = coinsOf(terms);
  const withInterest = amount + multiply(amount, profit);
  return (type === 'DUAL_BASE' ? price < strike : price > strike)
    ? { coin, amount: roundDown(withInterest, decimalsOf(coin)) }
    : { coin: otherCoin, amount: exchangeAtStrike(terms, withInterest) };
};
