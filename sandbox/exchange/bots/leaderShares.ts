import { botBalancesOf } from '../balances/held';
import { convertValue, type ExchangeCore } from '../core';
import type { Positions } from '../futures/positions';
import { earnsBase } from '../kinds/spotGrid/gridFunds';
import { houseAccount } from '../ledger';
import { divide, minOf, type Money, money, multiply, sumOf, zeroIfNegative } from '../money';
import type { Holding, ParentHolding, TransferKind } from './bot';

/** Half of the profit of a locked grid goes to charity and the exchange. */
const lockedSharePartOf = ({ request }: ParentHolding, profit: Money): Money =>
  request.locked_order === true && profit > 0n ? profit / 2n : 0n;

/** Coin in which the profit of a copy is calculated. A profit in one coin can be a loss in the other. */
const profitCoinOf = ({ kind, request, pair }: ParentHolding): string =>
  earnsBase(kind.type, request, pair) ? pair.base : pair.quote;

/** Pays leaders their share of their copies' total profit. The same profit is never shared twice. */
export const createLeaderShares = (core: ExchangeCore, positions: Positions) => {
  const { events, ledger } = core;
  const worthOf = (copy: ParentHolding, coin: string, amount: Money): Money =>
    convertValue(core, profitCoinOf(copy), coin, amount);

  const pay = (copy: ParentHolding, coin: string, amount: Money): Money => {
    const { following, ledgerAccount } = copy;
    if (!following || amount <= 0n) return 0n;
    const { leader } = following;
    ledger.move(ledgerAccount, `${leader.userId}/spot`, coin, amount, 'profit_share', leader.id);
    const value = worthOf(copy, coin, amount);
    following.given += value;
    leader.received += convertValue(core, leader.pair.quote, coin, amount);
    return value;
  };

  const gainOf = (copy: ParentHolding, put: Money): Money => {
    const held = botBalancesOf({ ...core, positions }, copy);
    return sumOf(held, ({ coin, amount, gain }) => worthOf(copy, coin, amount + gain)) - put;
  };
  /** What the leader has not received yet of the copy's profit so far. */
  const dueOf = (copy: ParentHolding, gained?: Money): Money => {
    if (!copy.following) return 0n;
    const { share, given, put } = copy.following;
    return zeroIfNegative(multiply(gained ?? gainOf(copy, put), share) - given);
  };

  /** The leader's share of a withdrawn profit. 0 as long as other losses of the copy exceed it. */
  const partOf = (copy: ParentHolding, profit: Money): Money =>
    copy.following && profit > 0n ? minOf(multiply(profit, copy.following.share), dueOf(copy)) : 0n;

  return {
    /** Counts what the user puts into a copy as investment. */
    noteFunds: (copy: ParentHolding, coin: string, amount: Money) => {
      if (copy.following) copy.following.put += worthOf(copy, coin, amount);
    },
    /** The part of a profit that the user does not receive. */
    partOf: (copy: ParentHolding, profit: Money): Money =>
      lockedSharePartOf(copy, profit) || partOf(copy, profit),
    /** Pays the leader's share of money that is about to leave a copy, and returns it. */
    takeFrom: (copy: ParentHolding, type: TransferKind, leaving: Money, coin: string): Money => {
      const { following, history, ledgerAccount, id } = copy;
      const others = type === 'profit' ? lockedSharePartOf(copy, leaving) : 0n;
      if (others) {
        ledger.move(ledgerAccount, houseAccount, coin, others, 'locked_share', id);
        // The shared part doesn't count as the user's profit.
        history.paidOut.push({ time: events.now(), amount: -others });
        return others;
      }
      if (!following) return 0n;
      const value = worthOf(copy, coin, leaving);
      // A withdrawal that exceeds the investment is profit.
      const part = partOf(copy, type === 'profit' ? value : value - zeroIfNegative(following.put));
      following.put -= value;
      const amount = divide(part, worthOf(copy, coin, money(1)));
      pay(copy, coin, amount);
      return amount;
    },
    /** Pays the rest of the leader's share when the copy ends: first in the quote coin, then in other coins. */
    settle: (copy: Holding) => {
      const { following, history, pair } = copy;
      if (!following) return;
      const gained = copy.bot.gained?.();
      let due = dueOf(copy, gained && worthOf(copy, gained.coin, gained.amount));
      // From now on, only the part that remains for the user counts as profit.
      const given = convertValue(core, pair.quote, profitCoinOf(copy), following.given);
      history.paidOut.push({ time: events.now(), amount: -given });
      const coins = ledger.coinsOf(copy.ledgerAccount);
      const isMoney = (coin: string) => Number(coin === copy.pair.quote);
      for (const [coin, held] of coins.toSorted(([a], [b]) => isMoney(b) - isMoney(a))) {
        if (due <= 0n) return;
        due -= pay(copy, coin, minOf(held, divide(due, worthOf(copy, coin, money(1)))));
      }
    },
  };
};
