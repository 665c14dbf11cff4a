// Simulates the money of a futures grid.

import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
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
 * Tracks the money of a leg: a futures grid, alone or as one direction of a hedge.
 *
 * - The total profit is that of the position, `book`. Profit that is withdrawn or reinvested is deducted there.
 * - The grid profit is the part of it that closed grid trades have earned. Only this can be withdrawn.
 */
export const createLegMoney = (desk: TradingDesk, book: PositionBook, request: JsonObject) => {
  const inDollars = (amount: Money) => multiply(usdPriceOf(desk.core, desk.pair.quote), amount);
  let [investment, extraMargin] = [investmentOf(request), extraMarginOf(request)];
  /** What was paid for the grid, in dollars at that time. The profit of grids that lock coins until a date is based on it. */
  let paidInDollars = inDollars(investment + extraMargin);
  const gridProfit = { earned: 0n, withdrawn: 0n, reinvested: 0n };
  /** Total profit that was reinvested, before the leader's share. Negative for losses that reduced the investment. */
  let reinvestedProfit = 0n;
  /** Profit that was paid out when parts of the grid were closed. Negative for losses. */
  let profitOfClosedParts = 0n;

  /** Balance of the grid without unrealized profit. */
  const balance = () => investment + extraMargin + book.realizedProfit();
  /** The part of the balance that the position doesn't need as margin. */
  const spare = () => book.spareOf(balance());
  /** Total profit including unrealized profit, without what was withdrawn or reinvested. */
  const totalProfit = () => book.totalProfitAt(desk.price());
  const remainingGridProfit = () => gridProfit.earned - gridProfit.withdrawn - gridProfit.reinvested;

  /** Investment and margin after a change. Doesn't apply it. */
  const after = ({ investment: addedInvestment = 0n, margin = 0n, isReinvesting }: MoneyChange) => {
    // The leader of a copy receives a share of the reinvested profit.
    const addedProfit = isReinvesting ? totalProfit() - desk.leaderShareOf(totalProfit()) : 0n;
    return { investment: investment + addedInvestment + addedProfit, extraMargin: extraMargin + margin };
  };
  const reinvest = () => {
    const profit = totalProfit();
    desk.payLeader(desk.leaderShareOf(profit));
    book.reinvestProfit(profit);
    reinvestedProfit += profit;
    gridProfit.reinvested += remainingGridProfit();
  };

  return {
    balance,
    spare,
    totalProfit,
    /** Profit of closed grid trades that the user can withdraw. */
    extractable: () => zeroIfNegative(minOf(remainingGridProfit(), spare())),
    investment: () => investment,
    after,
    earn: (amount: Money) => {
      gridProfit.earned += amount;
      desk.recordProfit(amount);
    },
    /** Updates the amounts after a change. The caller moves the money. */
    change: (change: MoneyChange) => {
      // Calculated first, as reinvesting resets the total profit.
      const newAmounts = after(change);
      if (change.isReinvesting) reinvest();
      ({ investment, extraMargin } = newAmounts);
      paidInDollars += inDollars((change.investment ?? 0n) + (change.margin ?? 0n));
      const withdrawnProfit = change.profit ?? 0n;
      gridProfit.withdrawn += withdrawnProfit;
      book.payOutProfit(withdrawnProfit);
    },
    /** Counts the profit of a closed part, which was paid out with its investment. Negative for a loss. */
    payOut: (amount: Money) => {
      // Example: a part with an investment of 100 is closed with a profit of 10. The caller's transfer of 110 has reduced the
      // invested amount by 110 instead of 100, so this adds 10 again.
      desk.recordInvestment(amount);
      desk.recordPaidOutProfit(amount);
      book.payOutProfit(amount);
      profitOfClosedParts += amount;
    },
    record: () => ({
      quote_investment: formatMoney(investment),
      extra_margin: formatMoney(extraMargin),
      usdt_investment: formatMoney(paidInDollars),
      margin_balance: formatMoney(balance()),
      grid_profit: formatMoney(gridProfit.earned),
      profit_withdrawn: formatMoney(gridProfit.withdrawn),
      profit_reinvest: formatMoney(reinvestedProfit),
      profit_reduce: formatMoney(profitOfClosedParts),
    }),
  };
};
export type LegMoney = ReturnType<typeof createLegMoney>;
