// Simulates the profit shares of leaders.

import { botBalancesOf } from '../balances/coinBalances';
import { convertValue, type ExchangeCore } from '../core';
import type { Positions } from '../futures/positions';
import { earnsBase } from '../kinds/spotGrid/gridFunds';
import { houseAccount } from '../ledger';
import { divide, minOf, type Money, money, multiply, sumOf, zeroIfNegative } from '../money';
import type { Holding, ParentHolding } from './bot';
import type { TransferKind } from './history';

/** Half of the profit of a locked grid, which keeps the user's coins until a date, goes to charity and the exchange. */
const lockedGridShareOf = ({ request }: ParentHolding, profit: Money): Money =>
  request.locked_order === true && profit > 0n ? profit / 2n : 0n;

/** Coin in which the profit of a copy is calculated. A profit in one coin can be a loss in the other. */
const profitCoinOf = ({ kind, request, pair }: ParentHolding): string =>
  earnsBase(kind.type, request, pair) ? pair.base : pair.quote;

/**
 * Pays leaders their share of their copies' total profit: when profit is withdrawn or reinvested, and at the end. The same profit
 * is never shared twice.
 *
 * While a copy runs, its displayed profit includes the payments to the leader. Its final profit is the user's part only.
 */
export const createLeaderShares = (core: ExchangeCore, positions: Positions) => {
  const { events, ledger } = core;
  const toProfitCoin = (copy: ParentHolding, coin: string, amount: Money): Money =>
    convertValue(core, profitCoinOf(copy), coin, amount);

  /** Changes the displayed profit, which is a bot's value and all of `paidOut`, minus the investment. */
  const addToDisplayedProfit = ({ history }: ParentHolding, amount: Money) =>
    history.paidOut.push({ time: events.now(), amount });

  /** Counts an amount that enters the copy, or leaves it if negative. The copy's profit is its value above the sum of these. */
  const countDeposit = (copy: ParentHolding, coin: string, amount: Money) => {
    if (copy.following) copy.following.netDeposits += toProfitCoin(copy, coin, amount);
  };

  /** Pays the leader. Returns the value in the coin in which the copy's profit is calculated. */
  const pay = (copy: ParentHolding, coin: string, amount: Money): Money => {
    const { following, ledgerAccount } = copy;
    if (!following || amount <= 0n) return 0n;
    const { leader, userId } = following;
    ledger.move(ledgerAccount, `${userId}/spot`, coin, amount, 'profit_share', leader?.id);
    const value = toProfitCoin(copy, coin, amount);
    following.given += value;
    if (leader) leader.received += convertValue(core, leader.pair.quote, coin, amount);
    return value;
  };

  const profitOf = (copy: ParentHolding, netDeposits: Money): Money => {
    const balances = botBalancesOf({ ...core, positions }, copy);
    return sumOf(balances, ({ coin, amount, gain }) => toProfitCoin(copy, coin, amount + gain)) - netDeposits;
  };
  /** The leader's unpaid share of the copy's profit so far. `knownProfit` is used instead of the copy's increase in value. */
  const dueOf = (copy: ParentHolding, knownProfit?: Money): Money => {
    if (!copy.following) return 0n;
    const { share, given, netDeposits: deposited } = copy.following;
    return zeroIfNegative(multiply(knownProfit ?? profitOf(copy, deposited), share) - given);
  };

  /** The leader's share of a withdrawn or reinvested profit. 0 as long as other losses of the copy exceed it. */
  const leaderPartOf = (copy: ParentHolding, profit: Money): Money =>
    copy.following && profit > 0n ? minOf(multiply(profit, copy.following.share), dueOf(copy)) : 0n;

  /** Pays the part of a locked grid's profit that isn't the user's, and returns it. */
  const payLockedShare = (holding: ParentHolding, withdrawnProfit: Money, coin: string): Money => {
    const lockedShare = lockedGridShareOf(holding, withdrawnProfit);
    if (!lockedShare) return 0n;
    ledger.move(holding.ledgerAccount, houseAccount, coin, lockedShare, 'locked_share', holding.id);
    // The caller adds the whole withdrawal to the displayed profit, but only the rest is the user's.
    addToDisplayedProfit(holding, -lockedShare);
    return lockedShare;
  };

  return {
    /** Counts the funds with which a copy starts as investment. `shareWithdrawal` counts later deposits. */
    addStartFunds: countDeposit,
    /** The part of a profit that the user does not receive: half for locked grids, the leader's share for copies. */
    othersPartOf: (holding: ParentHolding, profit: Money): Money =>
      lockedGridShareOf(holding, profit) || leaderPartOf(holding, profit),
    leaderPartOf,
    /** Pays the leader's share of a profit that stays in the copy as investment. */
    payReinvested: (copy: ParentHolding, amount: Money) => {
      if (!copy.following || amount <= 0n) return;
      const coin = copy.pair.quote;
      countDeposit(copy, coin, -amount);
      pay(copy, coin, amount);
      // The payment has reduced the copy's value, but not its displayed profit.
      addToDisplayedProfit(copy, amount);
    },
    /**
     * Called for each transfer of any bot, also if it isn't a copy. Pays out the part of a withdrawal that isn't the user's, and
     * returns it. Deposits have a negative `withdrawnAmount`, and only count as investment.
     */
    shareWithdrawal: (
      holding: ParentHolding,
      type: TransferKind,
      withdrawnAmount: Money,
      coin: string,
    ): Money => {
      const lockedShare = type === 'profit' ? payLockedShare(holding, withdrawnAmount, coin) : 0n;
      if (lockedShare || !holding.following) return lockedShare;
      const value = toProfitCoin(holding, coin, withdrawnAmount);
      // A withdrawal that exceeds the investment is profit.
      const withdrawnProfit =
        type === 'profit' ? value : value - zeroIfNegative(holding.following.netDeposits);
      const leaderPart = leaderPartOf(holding, withdrawnProfit);
      countDeposit(holding, coin, -withdrawnAmount);
      // Converts the leader's part back to the withdrawn coin.
      const amount = divide(leaderPart, toProfitCoin(holding, coin, money(1)));
      pay(holding, coin, amount);
      return amount;
    },
    /** Pays the rest of the leader's share when the copy ends: first in the quote coin, then in other coins. */
    settle: (copy: Holding) => {
      const { following, pair } = copy;
      if (!following) return;
      const botProfit = copy.bot.gained?.();
      let due = dueOf(copy, botProfit && toProfitCoin(copy, botProfit.coin, botProfit.amount));
      // From now on, the displayed profit excludes the leader's part. Only earlier payments must be deducted: those below reduce
      // the copy's value.
      addToDisplayedProfit(copy, -convertValue(core, pair.quote, profitCoinOf(copy), following.given));
      const coins = ledger.coinsOf(copy.ledgerAccount);
      const quoteCoinRank = (coin: string) => Number(coin === pair.quote);
      for (const [coin, balance] of coins.toSorted(([a], [b]) => quoteCoinRank(b) - quoteCoinRank(a))) {
        if (due <= 0n) return;
        due -= pay(copy, coin, minOf(balance, divide(due, toProfitCoin(copy, coin, money(1)))));
      }
    },
  };
};
