import type { Desk } from '../../bots/bot';
import { type Money, textOf } from '../../money';
import { pageOf } from '../../pages';

interface Income {
  income_id: string;
  income_type: string;
  coin: string;
  amount: string;
  /** Seconds. */
  timestamp: number;
  /** What happened in one go has the same. */
  external_id: string;
}
type Payments = (query: Record<string, string>) => {
  results: Pick<Income, 'coin' | 'amount' | 'timestamp'>[];
};

/** What an arbitrage tells of its money: the funding that it was paid, and whatever else came in or left. */
export const createIncomes = (desk: Desk, payments: Payments) => {
  const noted: Income[] = [];
  const secondsNow = () => Math.floor(desk.now() / 1000);
  return {
    /** Notes what has happened at once; below 0 it has left. */
    note: (lines: readonly [type: string, coin: string, amount: Money][]) => {
      const external_id = `${desk.id}-${noted.length}`;
      for (const [income_type, coin, amount] of lines)
        if (amount)
          noted.push({
            income_id: `${desk.id}-${noted.length}`,
            income_type,
            coin,
            amount: textOf(amount),
            timestamp: secondsNow(),
            external_id,
          });
    },
    list: (query: Record<string, string>) => {
      const paid = payments({ limit: 'Infinity' }).results.map((payment): Income => ({
        ...payment,
        income_id: `${desk.id}-funding-${payment.timestamp}`,
        income_type: 'funding_fee',
        external_id: '',
      }));
      const wanted = query.income_type__in?.split(',');
      const told = [...noted.toReversed(), ...paid].filter(
        ({ income_type }) => !wanted || wanted.includes(income_type),
      );
      return pageOf(
        told.toSorted((a, b) => b.timestamp - a.timestamp),
        query,
      );
    },
  };
};
