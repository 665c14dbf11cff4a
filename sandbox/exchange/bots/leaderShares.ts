import { heldByBot } from '../balances/held';
import { type Core, worthIn } from '../core';
import type { Positions } from '../futures/positions';
import { earnsBase } from '../kinds/spotGrid/gridFunds';
import { house } from '../ledger';
import { least, type Money, money, over, positive, sumOf, times } from '../money';
import type { Holding, Moved, Whole } from './bot';

/** Of the profit of a locked grid, charity and the exchange get a half between them. */
const othersPartOf = ({ request }: Whole, profit: Money): Money =>
  request.locked_order === true && profit > 0n ? profit / 2n : 0n;

/** Whoever has gained in one coin can have lost in the other. */
const countedIn = ({ kind, request, pair }: Whole): string =>
  earnsBase(kind.type, request, pair) ? pair.base : pair.quote;

/** What copies owe to their leaders: a part of what they have gained on the whole, and each gain only once. */
export const createLeaderShares = (core: Core, positions: Positions) => {
  const { events, ledger } = core;
  const worthOf = (copy: Whole, coin: string, amount: Money): Money =>
    worthIn(core, countedIn(copy), coin, amount);

  const pay = (copy: Whole, coin: string, amount: Money): Money => {
    const { following, ledgerAccount } = copy;
    if (!following || amount <= 0n) return 0n;
    const { leader } = following;
    ledger.move(ledgerAccount, `${leader.userId}/spot`, coin, amount, 'profit_share', leader.id);
    const value = worthOf(copy, coin, amount);
    following.given += value;
    leader.received += worthIn(core, leader.pair.quote, coin, amount);
    return value;
  };

  const gainOf = (copy: Whole, put: Money): Money => {
    const held = heldByBot({ ...core, positions }, copy);
    return sumOf(held, ({ coin, amount, gain }) => worthOf(copy, coin, amount + gain)) - put;
  };
  /** What the leader has not got yet of all that a copy has gained up to now. */
  const dueOf = (copy: Whole, gained?: Money): Money => {
    if (!copy.following) return 0n;
    const { share, given, put } = copy.following;
    return positive(times(gained ?? gainOf(copy, put), share) - given);
  };

  /** What the leader gets of a profit that is paid out now: nothing as long as the copy has lost more elsewhere. */
  const partOf = (copy: Whole, profit: Money): Money =>
    copy.following && profit > 0n ? least(times(profit, copy.following.share), dueOf(copy)) : 0n;

  return {
    /** What its user puts into a copy is no gain. */
    noteFunds: (copy: Whole, coin: string, amount: Money) => {
      if (copy.following) copy.following.put += worthOf(copy, coin, amount);
    },
    /** What of a profit does not reach the user. */
    partOf: (copy: Whole, profit: Money): Money => othersPartOf(copy, profit) || partOf(copy, profit),
    /** Pays the leader's part of money that is about to leave a copy, and tells how much that is. */
    takeFrom: (copy: Whole, type: Moved, leaving: Money, coin: string): Money => {
      const { following, history, ledgerAccount, id } = copy;
      const others = type === 'profit' ? othersPartOf(copy, leaving) : 0n;
      if (others) {
        ledger.move(ledgerAccount, house, coin, others, 'locked_share', id);
        // What others get of the profit is no gain of the bot's user.
        history.paidOut.push({ time: events.now(), amount: -others });
        return others;
      }
      if (!following) return 0n;
      const value = worthOf(copy, coin, leaving);
      // Whoever takes back more than was put in takes a profit, too.
      const part = partOf(copy, type === 'profit' ? value : value - positive(following.put));
      following.put -= value;
      const amount = over(part, worthOf(copy, coin, money(1)));
      pay(copy, coin, amount);
      return amount;
    },
    /** At the end the leader gets the rest: in money first, and then in the coins that the copy has kept. */
    settle: (copy: Holding) => {
      const { following, history, pair } = copy;
      if (!following) return;
      const gained = copy.bot.gained?.();
      let due = dueOf(copy, gained && worthOf(copy, gained.coin, gained.amount));
      // From now on, only what is left for its user counts as gained.
      const given = worthIn(core, pair.quote, countedIn(copy), following.given);
      history.paidOut.push({ time: events.now(), amount: -given });
      const coins = ledger.coinsOf(copy.ledgerAccount);
      const isMoney = (coin: string) => Number(coin === copy.pair.quote);
      for (const [coin, held] of coins.toSorted(([a], [b]) => isMoney(b) - isMoney(a))) {
        if (due <= 0n) return;
        due -= pay(copy, coin, least(held, over(due, worthOf(copy, coin, money(1)))));
      }
    },
  };
};
