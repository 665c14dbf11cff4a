// Simulates the money of a futures grid.

import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/bot';
import { usdPriceOf } from '../../core';
import { formatMoney, minOf, type Money, multiply, zeroIfNegative } from '../../money';
import { extraMarginOf, investmentOf } from '../futuresTerms';
import type { PositionBook } from '../positionBook';

export interface MoneyChange {
  /** Amount to add to the investment. */
  investment?: Money;
  /** Amount to add to the extra margin; negative for a withdrawal. */
  margin?: Money;
  /** Profit to withdraw. */
  profit?: Money;
  /** Adds the total profit or loss so far to the investment. */
  isReinvesting?: boolean;
}

/**
 * Tracks the money of a leg: a futures grid, alone or as one direction of a hedge. `book` is the grid's position. It sums all profit
 * since the start, except for amounts passed to `book.carry`: profit that was reinvested, or paid out with a closed part.
 */
export const createLegMoney = (desk: TradingDesk, book: PositionBook, request: JsonObject) => {
  const inDollars = (amount: Money) => multiply(usdPriceOf(desk.core, desk.pair.quote), amount);
  let [investment, extraMargin] = [investmentOf(request), extraMarginOf(request)];
  /** What was paid for the grid, in dollars at that time. The profit of grids that lock coins until a date is based on it. */
  let paidInDollars = inDollars(investment + extraMargin);
  /** Profit of closed grid trades, and how much of it was withdrawn or reinvested. */
  let [gridProfit, withdrawn, reinvestedGridProfit] = [0n, 0n, 0n];
  /** Total profit that was reinvested, before the leader's share. Negative for losses that reduced the investment. */
  let reinvested = 0n;
  /** Withdrawals since the last reinvestment, which are still part of the book's profit. */
  let withdrawnSince = 0n;
  /** Profit that was paid out when parts of the grid were closed. */
  let paidOut = 0n;

  /** Balance of the grid without unrealized profit. */
  const balance = () => investment + extraMargin + book.settled() - withdrawnSince;
  /** The part of the balance that the position doesn't need as margin. */
  const spare = () => book.spareOf(balance());
  /** Total profit including unrealized profit, without what was withdrawn or reinvested. */
  const gained = () => book.gainedAt(desk.price()) - withdrawnSince;
  const availableProfit = () => gridProfit - withdrawn - reinvestedGridProfit;
  /** Investment and margin after a change. Doesn't apply it. */
  const after = ({ investment: addedInvestment = 0n, margin = 0n, isReinvesting }: MoneyChange) => ({
    // The leader of a copy receives a share of the reinvested profit.
    investment: investment + addedInvestment + (isReinvesting ? gained() - desk.leaderPart(gained()) : 0n),
    extraMargin: extraMargin + margin,
  });

  return {
    balance,
    spare,
    gained,
    /** Profit of closed grid trades that the user can withdraw. */
    extractable: () => zeroIfNegative(minOf(availableProfit(), spare())),
    investment: () => investment,
    after,
    earn: (amount: Money) => {
      gridProfit += amount;
      desk.recordProfit(amount);
    },
    /** Updates the amounts after a change. The caller moves the money. */
    change: (change: MoneyChange) => {
      // Calculated first, as reinvesting resets `gained` below.
      const newAmounts = after(change);
      if (change.isReinvesting) {
        // From now on, the reinvested profit counts as investment, so `carry` deducts it from the profit of the book.
        const totalProfit = gained();
        desk.payLeader(desk.leaderPart(totalProfit));
        book.carry(totalProfit + withdrawnSince);
        withdrawnSince = 0n;
        reinvested += totalProfit;
        reinvestedGridProfit += availableProfit();
      }
      ({ investment, extraMargin } = newAmounts);
      paidInDollars += inDollars((change.investment ?? 0n) + (change.margin ?? 0n));
      withdrawn += change.profit ?? 0n;
      withdrawnSince += change.profit ?? 0n;
    },
    /** Counts the profit of a closed part, which was paid out with its investment. Negative for a loss. */
    payOut: (amount: Money) => {
      // Example: a part with an investment of 100 is closed with a profit of 10. The caller's transfer of 110 has reduced the
      // invested amount by 110 instead of 100, so this adds 10 again.
      desk.adjustInvested(amount);
      desk.payOut(amount);
      // `true`: paid out, not reinvested.
      book.carry(amount, true);
      paidOut += amount;
    },
    record: () => ({
      quote_investment: formatMoney(investment),
      extra_margin: formatMoney(extraMargin),
      usdt_investment: formatMoney(paidInDollars),
      margin_balance: formatMoney(balance()),
      grid_profit: formatMoney(gridProfit),
      profit_withdrawn: formatMoney(withdrawn),
      profit_reinvest: formatMoney(reinvested),
      profit_reduce: formatMoney(paidOut),
    }),
  };
};
