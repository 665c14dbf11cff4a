// Simulates investments in earn products.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day, hour } from '../../core/spans';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount, type LedgerAccount } from '../../exchange/ledger';
import {
  formatMoney,
  minOf,
  type Money,
  multiply,
  roundDown,
  sumOf,
  zeroIfNegative,
} from '../../exchange/money';
import { feeRateAfter, investedByOthers, movingPortfolios, type Product, products } from './products';
import { rebalancePortfolio } from './rebalancePortfolio';
import { createStakeBook, investedAccountOf, notEnough } from './stakeBook';
import type { Order, Stake } from './stakes';
import { type BoostOf, createStakingProfits } from './stakingProfits';

/** Holds redeemed amounts until they are paid out. */
const payoutAccountOf = (userId: string, product: Product): LedgerAccount =>
  `${investedAccountOf(userId, product)}/out`;

const soldOut = () => new RejectedRequestError(40020901, 'sold out');

/** Sums the amounts of a request by product. */
const sumByProduct = (orders: readonly Order[]) => {
  if (!orders.length || orders.some(({ amount }) => amount <= 0n)) throw notEnough();
  const totals = new Map<Product, Money>();
  for (const { product, amount } of orders) totals.set(product, (totals.get(product) ?? 0n) + amount);
  return [...totals];
};

/** Investments in earn products. Their state only depends on time and user actions, so advancing the time in jumps is exact. */
export const createStaking = (core: ExchangeCore, boostOf: BoostOf) => {
  const { events, ledger } = core;
  const book = createStakeBook(core);
  const { stakesOf, heldOf, addEvent } = book;
  const profits = createStakingProfits(core, book, boostOf);
  const { payProfit, unclaimedOf, claim } = profits;

  /** Redeems an amount from the stakes of `pool`, in their order, minus fees for early redemption. */
  const redeemStakes = (
    userId: string,
    pool: readonly Stake[],
    { product, amount, uniqueId, txid }: Order,
  ) => {
    payProfit(userId, product);
    const now = events.now();
    let [unredeemed, fee] = [amount, 0n];
    for (const stake of pool) {
      const redeemedPart = minOf(unredeemed, stake.amount);
      fee += roundDown(multiply(redeemedPart, feeRateAfter(product, now - stake.since)), 8);
      stake.amount -= redeemedPart;
      unredeemed -= redeemedPart;
    }
    book.remove(pool.filter((stake) => stake.amount === 0n));
    const { coin, id, payoutDelay } = product;
    const [investedAccount, spot] = [investedAccountOf(userId, product), `${userId}/spot`];
    ledger.move(investedAccount, houseAccount, coin, fee, 'earn_fee', id);
    // Only money that is redeemed before the end of its term is paid out later.
    // Without a term, `end` is missing, and nothing is early.
    const isTermOver = pool.every(({ end = 0 }) => end <= now);
    const stake = pool.find((candidate) => candidate.txid === txid);
    const eventDetails = { product, amount, uniqueId, stake, fee };
    if (!payoutDelay || isTermOver) {
      ledger.move(investedAccount, spot, coin, amount - fee, 'earn_redeem', id);
      addEvent(userId, { operation: 'un-stake', ...eventDetails });
    } else {
      const payoutAccount = payoutAccountOf(userId, product);
      ledger.move(investedAccount, payoutAccount, coin, amount - fee, 'earn_redeem', id);
      const event = addEvent(userId, { operation: 'under-redeem', ...eventDetails });
      events.at(now + payoutDelay, () => {
        ledger.move(payoutAccount, spot, coin, amount - fee, 'earn_redeem', id);
        event.operation = 'un-stake';
        core.tellBalance(userId);
      });
    }
    core.tellBalance(userId);
  };

  /** Renews or redeems a stake at the end of its term. */
  const waitForEnd = (stake: Stake) => {
    const { userId, product, end } = stake;
    if (!end) return;
    events.at(end, () => {
      // It can have been redeemed completely before.
      if (!book.all().includes(stake)) return;
      if (stake.isRepeated) {
        Object.assign(stake, { since: end, end: end + product.lockDays * day });
        addEvent(userId, { operation: 'recur-stake', product, amount: stake.amount, stake });
        return waitForEnd(stake);
      }
      // Other products stay invested until the user redeems them.
      if (!product.isReturned) return;
      redeemStakes(userId, [stake], { product, amount: stake.amount, txid: stake.txid });
      // The interest is paid out with the last deposit in the product.
      if (heldOf(userId, product) === 0n && unclaimedOf(userId, product).all > 0n) claim(userId, product);
    });
  };

  const quotaOf = (userId: string | undefined, product: Product) => {
    const investedTotal = sumOf(
      book.all().filter((stake) => stake.product === product),
      ({ amount }) => amount,
    );
    return {
      user: zeroIfNegative(product.maxAmount - (userId ? heldOf(userId, product) : 0n)),
      product: zeroIfNegative(product.quota - investedByOthers(product, events.now()) - investedTotal),
    };
  };

  /** Invests in all products, or rejects all. */
  const invest = (userId: string, orders: readonly Order[]): Stake[] => {
    const totalByCoin = new Map<string, Money>();
    for (const { product, amount } of orders) {
      if (product.parts)
        throw new RejectedRequestError(40020300, 'money goes into the parts of this product');
      if (amount < product.minAmount)
        throw new RejectedRequestError(40021103, `at least ${formatMoney(product.minAmount)}`);
      totalByCoin.set(product.coin, (totalByCoin.get(product.coin) ?? 0n) + amount);
    }
    for (const [product, amount] of sumByProduct(orders)) {
      const quota = quotaOf(userId, product);
      if (amount > minOf(quota.user, quota.product)) throw soldOut();
    }
    for (const [coin, amount] of totalByCoin)
      if (amount > ledger.balance(`${userId}/spot`, coin)) throw notEnough();

    const now = events.now();
    const newStakes = orders.map(({ product, amount, uniqueId, isRepeated = false }) => {
      const { coin, id, lockDays } = product;
      ledger.move(`${userId}/spot`, investedAccountOf(userId, product), coin, amount, 'earn_invest', id);
      const stake = book.add({
        userId,
        product,
        amount,
        since: now,
        end: lockDays ? now + lockDays * day : undefined,
        isRepeated,
        // Investments earn from the next full hour.
        paidTo: Math.ceil(now / hour) * hour,
      });
      addEvent(userId, { operation: 'stake', product, amount, uniqueId, stake });
      waitForEnd(stake);
      return stake;
    });
    core.tellBalance(userId);
    return newStakes;
  };

  /** Redeems all amounts, or rejects all. What remains invested in a product must be 0 or reach its minimum. */
  const redeem = (userId: string, orders: readonly Order[]) => {
    const poolOf = ({ product, txid }: Pick<Order, 'product' | 'txid'>) =>
      stakesOf(userId, product).filter((stake) => !txid || stake.txid === txid);
    // A request for a single stake doesn't contain others.
    const txid = orders[0]?.txid;
    for (const [product, amount] of sumByProduct(orders)) {
      const remaining = sumOf(poolOf({ product, txid }), (stake) => stake.amount) - amount;
      if (remaining < 0n) throw notEnough();
      if (remaining > 0n && remaining < product.minAmount)
        throw new RejectedRequestError(
          677,
          `at least ${formatMoney(product.minAmount)} must stay, or nothing`,
        );
    }
    for (const line of orders) redeemStakes(userId, poolOf(line), line);
  };

  const schedulePayments = (period: number) => {
    const nextPayment = (Math.floor(events.now() / period) + 1) * period;
    events.at(nextPayment, () => {
      // `payProfit` pays for all stakes of a user in a product, so one of them is enough.
      const stakesByProduct = new Map(
        book.all().map((stake) => [`${stake.userId} ${stake.product.id}`, stake]),
      );
      for (const { userId, product } of stakesByProduct.values())
        if (product.period === period) payProfit(userId, product);
      const users = new Set(book.all().map(({ userId }) => userId));
      for (const portfolio of movingPortfolios.filter((candidate) => candidate.period === period))
        for (const userId of users) rebalancePortfolio(core, book, profits, userId, portfolio);
      schedulePayments(period);
    });
  };
  for (const period of new Set(products.map((product) => product.period))) schedulePayments(period);

  return {
    invest,
    redeem,
    claim,
    heldOf,
    stakesOf,
    earnedBy: profits.earnedBy,
    unclaimedOf,
    quotaOf,
    eventsOf: book.eventsOf,
    /** Changes whether a stake is renewed at the end of its term. */
    repeat: (userId: string, txid: unknown, isRepeated: boolean) => {
      const stake = stakesOf(userId).find((candidate) => candidate.txid === txid);
      if (!stake?.end || stake.end <= events.now())
        throw new RejectedRequestError(40020300, 'no term is running');
      stake.isRepeated = isRepeated;
    },
  };
};
export type Staking = ReturnType<typeof createStaking>;
