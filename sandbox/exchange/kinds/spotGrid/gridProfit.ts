// Tracks the profit of a simulated spot grid's trades.

import { formatMoney, type Money } from '../../money';

export const createGridProfit = () => {
  let [total, withdrawn, reinvested] = [0n, 0n, 0n];
  return {
    earn: (amount: Money) => void (total += amount),
    withdraw: (amount: Money) => void (withdrawn += amount),
    reinvest: (amount: Money) => void (reinvested += amount),
    /** Profit that was neither withdrawn nor reinvested. It is part of the bot's balance, but isn't traded. */
    available: (): Money => total - withdrawn - reinvested,
    withdrawn: (): Money => withdrawn,
    record: () => ({
      grid_profit: formatMoney(total),
      profit_withdrawn: formatMoney(withdrawn),
      profit_reinvest: formatMoney(reinvested),
    }),
  };
};
export type GridProfit = ReturnType<typeof createGridProfit>;
