// Simulates the profit shares of leaders.

import { botBalancesOf } from '../balances/coinBalances';
import { convertValue, type ExchangeCore } from '../core';
import type { Positions } from '../futures/positions';
import { earnsBase } from '../kinds/spotGrid/gridFunds';
import { houseAccount } from '../ledger';
import { divide, minOf, type Money, money, multiply, sumOf, zeroIfNegative } from '../money';
import type { Holding, ParentHolding, TransferKind } from './bot';

/** Half of the profit of a locked grid, which keeps the user's coins until a date, goes to charity and the exchange. */
const lockedGridShareOf = ({ request }: ParentHolding, profit: Money): Money =>
  request.locked_order === true && profit > 0n ? profit / 2n : 0n;

/** Coin in which the profit of a copy is calculated. A profit in one coin can be a loss in the other. */
const profitCoinOf = ({ kind, request, pair }: ParentHolding): string =>
  earnsBase(kind.type, request, pair) ? pair.base : pair.quote;

/**
 * Pays leaders their share of their copies' total profit: when profit is withdrawn or reinvested, and at the end. The same profit
 * is never shared twice.
 */
export const createLeaderShares = (core: ExchangeCore, positions: Positions) => {
  const { events, ledger } = core;
  const toProfitCoin = (copy: ParentHolding, coin: string, amount: Money): Money =>
    convertValue(core, profitCoinOf(copy), coin, amount);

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

  return {
    /** Counts the funds with which a copy starts as investment. `shareWithdrawal` counts later deposits. */
    addStartFunds: (copy: ParentHolding, coin: string, amount: Money) => {
      if (copy.following) copy.following.netDeposits += toProfitCoin(copy, coin, amount);
    },
    /** The part of a profit that the user does not receive: half for locked grids, the leader's share for copies. */
    othersPartOf: (holding: ParentHolding, profit: Money): Money =>
      lockedGridShareOf(holding, profit) || leaderPartOf(holding, profit),
    leaderPartOf,
    /** Pays the leader's share of a profit that stays in the copy as investment. */
    payReinvested: (copy: ParentHolding, amount: Money) => {
      if (!copy.following || amount <= 0n) return;
      copy.following.netDeposits -= toProfitCoin(copy, copy.pair.quote, amount);
      pay(copy, copy.pair.quote, amount);
      // Still counts as profit of the copy, like the leader's part of a withdrawal.
      copy.history.paidOut.push({ time: events.now(), amount });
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
      const { following, history, ledgerAccount, id } = holding;
      const sharedAmount = type === 'profit' ? lockedGridShareOf(holding, withdrawnAmount) : 0n;
      if (sharedAmount) {
        ledger.move(ledgerAccount, houseAccount, coin, sharedAmount, 'locked_share', id);
        // The caller adds the whole amount to `paidOut`, but only the rest is the user's profit.
        history.paidOut.push({ time: events.now(), amount: -sharedAmount });
        return sharedAmount;
      }
      if (!following) return 0n;
      const value = toProfitCoin(holding, coin, withdrawnAmount);
      // A withdrawal that exceeds the investment is profit.
      const leaderPart = leaderPartOf(
        holding,
        type === 'profit' ? value : value - zeroIfNegative(following.netDeposits),
      );
      following.netDeposits -= value;
      // Converts the leader's part back to the withdrawn coin.
      const amount = divide(leaderPart, toProfitCoin(holding, coin, money(1)));
      pay(holding, coin, amount);
      return amount;
    },
    /** Pays the rest of the leader's share when the copy ends: first in the quote coin, then in other coins. */
    settle: (copy: Holding) => {
      const { following, history, pair } = copy;
      if (!following) return;
      const botProfit = copy.bot.gained?.();
      let due = dueOf(copy, botProfit && toProfitCoin(copy, botProfit.coin, botProfit.amount));
      // The final profit of the copy is the user's part only. Until now, the history has counted earlier payments to the leader as
      // profit, so they are deducted. The payments below reduce the copy's balance instead.
      const paidInQuote = convertValue(core, pair.quote, profitCoinOf(copy), following.given);
      history.paidOut.push({ time: events.now(), amount: -paidInQuote });
      const coins = ledger.coinsOf(copy.ledgerAccount);
      const quoteCoinRank = (coin: string) => Number(coin === copy.pair.quote);
      for (const [coin, balance] of coins.toSorted(([a], [b]) => quoteCoinRank(b) - quoteCoinRank(a))) {
        if (due <= 0n) return;
        due -= pay(copy, coin, minOf(balance, divide(due, toProfitCoin(copy, coin, money(1)))));
      }
    },
  };
};
