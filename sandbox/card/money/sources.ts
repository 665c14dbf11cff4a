// Simulates the accounts from which users top up their cards.

import { products } from '../../earn/staking/products';
import type { Staking } from '../../earn/staking/staking';
import type { ExchangeCore } from '../../exchange/core';
import type { Money } from '../../exchange/money';
import { cardCoin } from '../cards/cards';

/** Source of transfers to cards: the spot account or an arbitrage product. */
export interface Source {
  id: string;
  name: string;
  free: Money;
}

/** Servers call the spot account "bot_account". */
export const spotSource = { id: '0', name: 'bot_account' };
// Excludes portfolios and their parts.
const arbitrageProducts = products.filter(
  ({ line, coin, parts, group }) => line === 'fsArbitrageV2' && coin === cardCoin && !parts && !group,
);

export const createSources = ({ ledger }: Pick<ExchangeCore, 'ledger'>, staking: Staking) => {
  const spotOf = (userId: string) => ledger.balance(`${userId}/spot`, cardCoin);
  return {
    of: (userId: string): Source[] => [
      { ...spotSource, free: spotOf(userId) },
      ...arbitrageProducts
        .map((product) => ({ id: product.id, name: product.name, free: staking.heldOf(userId, product) }))
        .filter(({ free }) => free > 0n),
    ],
    isKnown: (id: unknown) => id === spotSource.id || arbitrageProducts.some((product) => product.id === id),
    /** Moves money to the spot account. Returns the amount left after an early redemption fee. */
    draw: (userId: string, id: string, amount: Money): Money => {
      const product = arbitrageProducts.find((candidate) => candidate.id === id);
      // The spot account itself is the source.
      if (!product) return amount;
      const balanceBefore = spotOf(userId);
      staking.redeem(userId, [{ product, amount }]);
      return spotOf(userId) - balanceBefore;
    },
  };
};
