// Simulates the money of one-click positions.

import type { JsonObject } from '../../../market/wire';
import type { Money } from '../../money';
import type { PositionBook } from '../positionBook';
import { extraMarginOf, investmentOf } from './positionTerms';

/** Counts the money of a position. The caller moves it. */
export const createPositionMoney = (book: PositionBook, request: JsonObject) => {
  let investment = investmentOf(request);
  // Margin that was added besides the investment, and withdrawn margin and profit.
  let [deposited, withdrawn] = [extraMarginOf(request), 0n];
  /** Deposits minus withdrawals, without any profit. */
  const netDeposits = () => investment + deposited - withdrawn;
  const balance = () => netDeposits() + book.realizedProfit();
  return {
    investment: () => investment,
    deposited: () => deposited,
    withdrawn: () => withdrawn,
    netDeposits,
    balance,
    /** The part of the balance that is not needed as margin, and can be withdrawn. */
    spare: () => book.spareOf(balance()),
    /** The amount is negative if money is paid back. */
    changeInvestment: (amount: Money) => {
      investment += amount;
    },
    /** The amount is negative for withdrawals. */
    transfer: (amount: Money) => {
      if (amount > 0n) deposited += amount;
      else withdrawn -= amount;
    },
  };
};
export type PositionMoney = ReturnType<typeof createPositionMoney>;
