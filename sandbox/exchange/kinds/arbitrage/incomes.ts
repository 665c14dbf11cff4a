// Simulates the income list of arbitrage bots.

import type { TradingDesk } from '../../bots/tradingDesk';
import { formatMoney, type Money } from '../../money';
import { pageOf } from '../../pages';

interface Income {
  income_id: string;
  income_type: string;
  coin: string;
  amount: string;
  /** In seconds. */
  timestamp: number;
  /** The same for all entries of one change. Empty for funding payments. */
  external_id: string;
}
/** Returns a page of the bot's funding payments: `incomes` of `positionLists`. */
type Payments = (query: Record<string, string>) => {
  results: Pick<Income, 'coin' | 'amount' | 'timestamp'>[];
};

/** Income list of an arbitrage bot: funding payments, transfers and changes of its position. */
export const createIncomes = (desk: TradingDesk, payments: Payments) => {
  const entries: Income[] = [];
  const secondsNow = () => Math.floor(desk.now() / 1000);
  return {
    /** Adds entries for a change. `transFSAIncomeDesc` in the app lists the types. Amounts are negative if they left the bot. */
    note: (lines: readonly [type: string, coin: string, amount: Money][]) => {
      const external_id = `${desk.id}-${entries.length}`;
      for (const [income_type, coin, amount] of lines)
        if (amount)
          entries.push({
            income_id: `${desk.id}-${entries.length}`,
            income_type,
            coin,
            amount: formatMoney(amount),
            timestamp: secondsNow(),
            external_id,
          });
    },
    list: (query: Record<string, string>) => {
      const fundingPayments = payments({ limit: 'Infinity' }).results.map((payment): Income => ({
        ...payment,
        income_id: `${desk.id}-funding-${payment.timestamp}`,
        income_type: 'funding_fee',
        external_id: '',
      }));
      const selectedTypes = query.income_type__in?.split(',');
      // The sorting below is stable, so `toReversed` puts the latest entry first within the same second.
      const matching = [...entries.toReversed(), ...fundingPayments].filter(
        ({ income_type }) => !selectedTypes || selectedTypes.includes(income_type),
      );
      return pageOf(
        matching.toSorted((a, b) => b.timestamp - a.timestamp),
        query,
      );
    },
  };
};
