// Pays the profit of simulated earn products.

import type { ExchangeCore } from '../../exchange/core';
import { houseAccount, type LedgerAccount } from '../../exchange/ledger';
import { divide, minOf, type Money, money, multiply, roundDown } from '../../exchange/money';
import { extraRateAt, interestOf, type Product, rateAt } from './products';
import { investedAccountOf, notEnough, type StakeBook } from './stakeBook';
import type { Boost } from './stakes';

/** Returns the effect of the user's coupon between two times. Undefined if there is none. */
export type BoostOf = (userId: string, product: Product, from: number, to: number) => Boost | undefined;

/** Holds paid profit until the user claims it. The part that a coupon adds is in the bonus account. */
const profitAccountOf = (userId: string, product: Product): LedgerAccount =>
  `${investedAccountOf(userId, product)}/profit`;
const bonusAccountOf = (userId: string, product: Product): LedgerAccount =>
  `${investedAccountOf(userId, product)}/bonus`;

/** Yearly rate of profit and bonus together. The profit alone has the given rate. */
const rateWithBonus = (rate: Money, profit: Money, bonus: Money): Money => {
  if (bonus <= 0n) return rate;
  const exactRate = divide(multiply(rate, profit + bonus), profit);
  // Rounds to the nearest value: rounding down would turn 5.98% into 5.97%.
  return roundDown(exactRate + money('0.000000005'), 8);
};

/** Calculates and pays the profit of all stakes of a user in a product together. */
export const createStakingProfits = (core: ExchangeCore, book: StakeBook, boostOf: BoostOf) => {
  const { events, ledger } = core;
  /** Interest by ledger account that is too small to be paid yet. */
  const remainders = new Map<LedgerAccount, Money>();
  const remainderOf = (ledgerAccount: LedgerAccount) => remainders.get(ledgerAccount) ?? 0n;

  /**
   * Profit since the last payment, at the yearly `rate` of the product, and the `bonus` that a coupon adds. `apr` is the yearly rate
   * of both together. If stakes have different rates, `rate` is that of the latest one.
   */
  const accruedProfitOf = (userId: string, product: Product, time: number) => {
    let [profit, bonus, rate, boostedAmount] = [0n, 0n, 0n, 0n];
    for (const { amount, paidTo } of book.stakesOf(userId, product)) {
      if (time <= paidTo) continue;
      rate = rateAt(product, paidTo) + extraRateAt(product, paidTo);
      profit += interestOf(amount, rate, time - paidTo);
      const boost = boostOf(userId, product, paidTo, time);
      if (boost) {
        // The maximum amount of a coupon applies to all stakes together.
        const couponAmount = minOf(amount, boost.maxAmount - boostedAmount);
        bonus += interestOf(couponAmount, multiply(rate, boost.rate), boost.duration);
        boostedAmount += couponAmount;
      }
    }
    return { profit, bonus, rate, apr: rateWithBonus(rate, profit, bonus) };
  };

  /** What a payment at this time would pay, and the remainders that it would leave. */
  const paymentAt = (userId: string, product: Product, time: number) => {
    const accrued = accruedProfitOf(userId, product, time);
    const exactProfit = accrued.profit + remainderOf(profitAccountOf(userId, product));
    const exactBonus = accrued.bonus + remainderOf(bonusAccountOf(userId, product));
    const [profit, bonus] = [roundDown(exactProfit, 8), roundDown(exactBonus, 8)];
    return {
      earned: { profit, bonus, rate: accrued.rate, apr: accrued.apr },
      profitRemainder: exactProfit - profit,
      bonusRemainder: exactBonus - bonus,
    };
  };

  const payProfit = (userId: string, product: Product) => {
    const now = events.now();
    const [profitAccount, bonusAccount] = [profitAccountOf(userId, product), bonusAccountOf(userId, product)];
    const { earned, profitRemainder, bonusRemainder } = paymentAt(userId, product, now);
    remainders.set(profitAccount, profitRemainder);
    remainders.set(bonusAccount, bonusRemainder);
    for (const stake of book.stakesOf(userId, product)) stake.paidTo = Math.max(stake.paidTo, now);
    const { profit, bonus, rate, apr } = earned;
    if (profit + bonus === 0n) return;
    const { coin, id } = product;
    ledger.move(houseAccount, profitAccount, coin, profit, 'earn_profit', id);
    ledger.move(houseAccount, bonusAccount, coin, bonus, 'earn_bonus', id);
    book.addEvent(userId, { operation: 'issue_profit', product, amount: profit + bonus, rate, apr, bonus });
  };

  const unclaimedOf = (userId: string, product: Product) => {
    const profit = ledger.balance(profitAccountOf(userId, product), product.coin);
    const bonus = ledger.balance(bonusAccountOf(userId, product), product.coin);
    return { profit, bonus, all: profit + bonus };
  };
  /** Claims an amount, first from the profit and then from the bonus. By default, claims all. */
  const claim = (userId: string, product: Product, uniqueId?: string, requestedAmount?: Money) => {
    const { profit, all } = unclaimedOf(userId, product);
    const amount = requestedAmount ?? all;
    if (amount <= 0n || amount > all) throw notEnough();
    const { coin, id } = product;
    const [spot, profitPart] = [`${userId}/spot`, minOf(profit, amount)];
    ledger.move(profitAccountOf(userId, product), spot, coin, profitPart, 'earn_claim', id);
    ledger.move(bonusAccountOf(userId, product), spot, coin, amount - profitPart, 'earn_claim', id);
    book.addEvent(userId, { operation: 'claim_profit', product, amount, uniqueId });
    core.tellBalance(userId);
  };

  return {
    /** Profit since the last payment, as it would be paid at this time. */
    earnedBy: (userId: string, product: Product, time: number) => paymentAt(userId, product, time).earned,
    payProfit,
    unclaimedOf,
    claim,
  };
};
export type StakingProfits = ReturnType<typeof createStakingProfits>;
