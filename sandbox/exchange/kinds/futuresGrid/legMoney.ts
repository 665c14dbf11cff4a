import type { Item } from '../../../market/wire';
import type { Desk } from '../../bots/bot';
import { dollarsOf } from '../../core';
import { least, type Money, positive, textOf, times } from '../../money';
import type { Book } from '../futuresBook';
import { extraMarginOf, investmentOf } from '../futuresTerms';

export interface MoneyChange {
  investment?: Money;
  margin?: Money;
  /** How much profit is taken out. */
  profit?: Money;
  /** All that was gained or lost up to now becomes investment. */
  isReinvesting?: boolean;
}

/** The money of a grid with leverage: what was put in, what it has earned, and where that went. */
export const createLegMoney = (desk: Desk, book: Book, request: Item) => {
  const inDollars = (amount: Money) => times(dollarsOf(desk.core, desk.pair.quote), amount);
  let [investment, extraMargin] = [investmentOf(request), extraMarginOf(request)];
  /** What was paid for the grid in dollars: a locked grid counts its profit against that. */
  let paid = inDollars(investment + extraMargin);
  /** The profit of its trades, and how much of it was taken out or became investment. */
  let [earned, withdrawn, reinvested] = [0n, 0n, 0n];
  /** What reductions have paid beyond the investment that went with them. */
  let paidOut = 0n;

  /** The grid's money, without what its open position would bring. */
  const balance = () => investment + extraMargin + book.settled() - withdrawn;
  const spare = () => book.spareOf(balance());
  const gained = () => book.gainedAt(desk.price()) - withdrawn;
  const profit = () => earned - withdrawn - reinvested;
  /** What investment and margin would be after a change. */
  const after = ({ investment: added = 0n, margin = 0n, isReinvesting }: MoneyChange) => ({
    investment: investment + added + (isReinvesting ? gained() : 0n),
    extraMargin: extraMargin + margin,
  });

  return {
    balance,
    spare,
    gained,
    extractable: () => positive(least(profit(), spare())),
    investment: () => investment,
    after,
    earn: (amount: Money) => {
      earned += amount;
      desk.earn(amount);
    },
    /** Counts a change of the money. The caller moves the money itself. */
    change: (change: MoneyChange) => {
      const next = after(change);
      if (change.isReinvesting) {
        const all = gained();
        desk.recount(all);
        book.carry(all);
        reinvested += profit();
      }
      ({ investment, extraMargin } = next);
      paid += inDollars((change.investment ?? 0n) + (change.margin ?? 0n));
      withdrawn += change.profit ?? 0n;
    },
    /** Notes how much of what a reduction has paid was profit, and no investment. */
    payOut: (amount: Money) => {
      desk.recount(amount);
      desk.payOut(amount);
      book.carry(amount);
      paidOut += amount;
    },
    record: () => ({
      quote_investment: textOf(investment),
      extra_margin: textOf(extraMargin),
      usdt_investment: textOf(paid),
      margin_balance: textOf(balance()),
      grid_profit: textOf(earned),
      profit_withdrawn: textOf(withdrawn),
      profit_reinvest: textOf(reinvested),
      profit_reduce: textOf(paidOut),
    }),
  };
};
