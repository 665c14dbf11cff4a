// Simulates investments in earn products.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day, hour } from '../../core/spans';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount, type LedgerAccount } from '../../exchange/ledger';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  roundDown,
  sumOf,
  zeroIfNegative,
} from '../../exchange/money';
import {
  extraRateAt,
  feeRateAfter,
  interestOf,
  investedByOthers,
  movingPortfolios,
  partsOf,
  type Product,
  products,
  rateAt,
  weightsAt,
} from './products';
import type { Boost, EarnEvent, Order, Stake } from './stakes';

/** Returns the effect of the user's coupon between two times. Undefined if there is none. */
type BoostOf = (userId: string, product: Product, from: number, to: number) => Boost | undefined;

const investedAccountOf = (userId: string, { id }: Product): LedgerAccount => `${userId}/earn/${id}`;
/** Holds paid profit until the user claims it. The part that a coupon adds is in the bonus account. */
const profitAccountOf = (userId: string, product: Product): LedgerAccount =>
  `${investedAccountOf(userId, product)}/profit`;
const bonusAccountOf = (userId: string, product: Product): LedgerAccount =>
  `${investedAccountOf(userId, product)}/bonus`;
/** Holds redeemed amounts until they are paid out. */
const payoutAccountOf = (userId: string, product: Product): LedgerAccount =>
  `${investedAccountOf(userId, product)}/out`;

const notEnough = () => new RejectedRequestError(40021102, 'not enough');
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
  let stakes: Stake[] = [];
  /** Interest by ledger account that is too small to be paid yet. */
  const remainders = new Map<LedgerAccount, Money>();
  const eventsByUser = new Map<string, EarnEvent[]>();
  let lastId = 7000;
  const createId = () => String((lastId += 1));

  const addEvent = (userId: string, event: Omit<EarnEvent, 'id' | 'time'>): EarnEvent => {
    const entry = { id: createId(), time: events.now(), ...event };
    const userEvents = eventsByUser.get(userId);
    if (userEvents) userEvents.push(entry);
    else eventsByUser.set(userId, [entry]);
    return entry;
  };
  /** Stakes of a user, the oldest first, as these have the lowest redemption fees. */
  const stakesOf = (userId: string, product?: Product) =>
    stakes
      .filter((stake) => stake.userId === userId && (!product || stake.product === product))
      .toSorted((a, b) => a.since - b.since);
  const heldOf = (userId: string, product: Product) =>
    ledger.balance(investedAccountOf(userId, product), product.coin);

  /**
   * Unpaid profit up to a time, before rounding: `profit` at the yearly `rate` of the product, and the `bonus` that a coupon adds.
   * `apr` is the yearly rate of both together. If stakes have different rates, `rate` is that of the latest one.
   */
  const exactProfitOf = (userId: string, product: Product, time: number) => {
    let [profit, bonus, rate, boostedAmount] = [0n, 0n, 0n, 0n];
    for (const { amount, paidTo: from } of stakesOf(userId, product)) {
      if (time <= from) continue;
      rate = rateAt(product, from) + extraRateAt(product, from);
      profit += interestOf(amount, rate, time - from);
      const boost = boostOf(userId, product, from, time);
      if (boost) {
        // The maximum amount of a coupon applies to all stakes together.
        const couponAmount = minOf(amount, boost.maxAmount - boostedAmount);
        bonus += interestOf(couponAmount, multiply(rate, boost.rate), boost.duration);
        boostedAmount += couponAmount;
      }
    }
    return {
      profit: profit + (remainders.get(profitAccountOf(userId, product)) ?? 0n),
      bonus: bonus + (remainders.get(bonusAccountOf(userId, product)) ?? 0n),
      rate,
      // Rounded to the nearest value: the division rounds down, which would turn 5.98% into 5.97%.
      apr:
        bonus > 0n
          ? roundDown(divide(multiply(rate, profit + bonus), profit) + money('0.000000005'), 8)
          : rate,
    };
  };

  /** Like `exactProfitOf`, but rounded down. */
  const earnedBy = (userId: string, product: Product, time: number) => {
    const { profit, bonus, ...rates } = exactProfitOf(userId, product, time);
    return { profit: roundDown(profit, 8), bonus: roundDown(bonus, 8), ...rates };
  };

  /** Pays the profit up to now. The remainder is kept for the next payment. */
  const payProfit = (userId: string, product: Product) => {
    const now = events.now();
    const exactProfit = exactProfitOf(userId, product, now);
    const { profit, bonus, rate, apr } = earnedBy(userId, product, now);
    remainders.set(profitAccountOf(userId, product), exactProfit.profit - profit);
    remainders.set(bonusAccountOf(userId, product), exactProfit.bonus - bonus);
    for (const stake of stakesOf(userId, product)) stake.paidTo = Math.max(stake.paidTo, now);
    if (profit + bonus === 0n) return;
    const { coin, id } = product;
    ledger.move(houseAccount, profitAccountOf(userId, product), coin, profit, 'earn_profit', id);
    ledger.move(houseAccount, bonusAccountOf(userId, product), coin, bonus, 'earn_bonus', id);
    addEvent(userId, { operation: 'issue_profit', product, amount: profit + bonus, rate, apr, bonus });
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
    const [spot, profitPart] = [`${userId}/spot`, minOf(profit, amount)];
    ledger.move(profitAccountOf(userId, product), spot, product.coin, profitPart, 'earn_claim', product.id);
    ledger.move(
      bonusAccountOf(userId, product),
      spot,
      product.coin,
      amount - profitPart,
      'earn_claim',
      product.id,
    );
    addEvent(userId, { operation: 'claim_profit', product, amount, uniqueId });
    core.tellBalance(userId);
  };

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
    stakes = stakes.filter((stake) => stake.amount > 0n);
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
      if (!stakes.includes(stake)) return;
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
      stakes.filter((stake) => stake.product === product),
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
      const stake: Stake = {
        txid: createId(),
        userId,
        product,
        amount,
        since: now,
        end: lockDays ? now + lockDays * day : undefined,
        isRepeated,
        // Investments earn from the next full hour.
        paidTo: Math.ceil(now / hour) * hour,
      };
      stakes.push(stake);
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

  /**
   * Moves a user's investment within a portfolio to its current weights, without fees. The latest investment determines the
   * holding period. Call this right after `payProfit` for the parts: the new stakes only earn from now on, so unpaid profit would be
   * lost.
   */
  const rebalance = (userId: string, portfolio: Product) => {
    const portfolioStakes = partsOf(portfolio).flatMap((part) => stakesOf(userId, part));
    const weights = weightsAt(portfolio, events.now());
    // All weights are 0 if no part has a positive yield. The investment then stays as it is.
    if (!portfolioStakes.length || weights.every((weight) => weight === 0n)) return;
    const { coin, id } = portfolio;
    const portfolioAccount = investedAccountOf(userId, portfolio);
    const total = sumOf(portfolioStakes, ({ amount }) => amount);
    const since = Math.max(...portfolioStakes.map((stake) => stake.since));
    for (const { product, amount } of portfolioStakes)
      ledger.move(investedAccountOf(userId, product), portfolioAccount, coin, amount, 'earn_rebalance', id);
    stakes = stakes.filter((stake) => !portfolioStakes.includes(stake));
    const parts = partsOf(portfolio);
    for (const [i, product] of parts.entries()) {
      const left = ledger.balance(portfolioAccount, coin);
      const amount = i === parts.length - 1 ? left : roundDown(multiply(total, weights[i] ?? 0n), 2);
      if (amount === 0n) continue;
      ledger.move(portfolioAccount, investedAccountOf(userId, product), coin, amount, 'earn_rebalance', id);
      const now = events.now();
      stakes.push({ txid: createId(), userId, product, amount, since, isRepeated: false, paidTo: now });
    }
  };

  const schedulePayments = (period: number) => {
    const nextPayment = (Math.floor(events.now() / period) + 1) * period;
    events.at(nextPayment, () => {
      // `payProfit` pays for all stakes of a user in a product, so one of them is enough.
      const stakesByProduct = new Map(stakes.map((stake) => [`${stake.userId} ${stake.product.id}`, stake]));
      for (const { userId, product } of stakesByProduct.values())
        if (product.period === period) payProfit(userId, product);
      const users = new Set(stakes.map(({ userId }) => userId));
      for (const portfolio of movingPortfolios)
        if (portfolio.period === period) for (const userId of users) rebalance(userId, portfolio);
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
    earnedBy,
    unclaimedOf,
    quotaOf,
    /** The oldest first. */
    eventsOf: (userId: string): readonly EarnEvent[] => eventsByUser.get(userId) ?? [],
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
