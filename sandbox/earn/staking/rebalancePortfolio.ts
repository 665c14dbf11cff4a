// Rebalances the simulated portfolios of earn products.

import type { ExchangeCore } from '../../exchange/core';
import { multiply, roundDown, sumOf } from '../../exchange/money';
import { partsOf, type Product, weightsAt } from './products';
import { investedAccountOf, type StakeBook } from './stakeBook';
import type { StakingProfits } from './stakingProfits';

/** Distributes a user's investment over the parts of a portfolio by their current weights, without fees. */
export const rebalancePortfolio = (
  { events, ledger }: ExchangeCore,
  book: StakeBook,
  { payProfit }: StakingProfits,
  userId: string,
  portfolio: Product,
) => {
  const parts = partsOf(portfolio);
  const oldStakes = parts.flatMap((part) => book.stakesOf(userId, part));
  const now = events.now();
  const weights = weightsAt(portfolio, now);
  // All weights are 0 if no part has a positive yield. The investment then stays as it is.
  if (!oldStakes.length || weights.every((weight) => weight === 0n)) return;
  // The new stakes only earn from now on.
  for (const part of parts) payProfit(userId, part);

  const { coin, id } = portfolio;
  const portfolioAccount = investedAccountOf(userId, portfolio);
  for (const { product, amount } of oldStakes)
    ledger.move(investedAccountOf(userId, product), portfolioAccount, coin, amount, 'earn_rebalance', id);
  book.remove(oldStakes);

  const total = sumOf(oldStakes, ({ amount }) => amount);
  // The latest investment determines the holding period.
  const since = Math.max(...oldStakes.map((stake) => stake.since));
  for (const [i, product] of parts.entries()) {
    // The last part also gets the rounding difference.
    const isLast = i === parts.length - 1;
    const amount = isLast
      ? ledger.balance(portfolioAccount, coin)
      : roundDown(multiply(total, weights[i] ?? 0n), 2);
    if (amount === 0n) continue;
    ledger.move(portfolioAccount, investedAccountOf(userId, product), coin, amount, 'earn_rebalance', id);
    book.add({ userId, product, amount, since, isRepeated: false, paidTo: now });
  }
};
