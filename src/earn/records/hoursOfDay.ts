import { hour } from '@/network/clock/spans';
import { isSameDay, startOfDay } from '@/network/date/days';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { EarnRecord } from './earnRecord';

// Lists the profit of savings that earn interest every hour. Types of their records (`op_type`):
// - "issue_profit": a payment
// - "promote_recur": all profit since the last payment, in a single record. It isn't settled yet
// - "next_profit": the next payment, with the time when it is due
//
// For example, the last payment was at 09:00, and the next one is due at 12:00. The unsettled record then has the time 09:00, too,
// and the rows are 12:00 (next payment), 11:00 and 10:00 (unsettled), and 09:00 (paid).

/**
 * Splits an unsettled record into one row for each hour until the next payment or midnight, latest first. Don't show the `amount`
 * of these rows: it is that of the whole record.
 */
const expandUnsettledHours = (record: EarnRecord, nextPaymentTime: number | undefined): EarnRecord[] => {
  if (nextPaymentTime === undefined) return [record];
  const end = Math.min(nextPaymentTime, startOfDay(record.time, 1));
  const laterHours = Math.max(Math.ceil((end - record.time) / hour) - 1, 0);
  return Array.from({ length: laterHours + 1 }, (_, i) => ({
    ...record,
    time: record.time + (laterHours - i) * hour,
  }));
};

/** Profit of a day by the hour, including unsettled hours and the next payment. `total` contains paid profit only. */
export const hoursOfDay = (day: number, records: readonly EarnRecord[]) => {
  const nextPaymentTime = records.findLast(({ op_type }) => op_type === 'next_profit')?.time;
  const recordsOfDay = records.filter(({ time }) => isSameDay(time, day));
  const payments = recordsOfDay.filter(({ op_type }) => op_type === 'issue_profit');
  const hasPaymentAt = (hourTime: number) => payments.some(({ time }) => time === hourTime);
  const rows = recordsOfDay.flatMap((record) => {
    if (record.op_type === 'promote_recur') {
      // The first hour is that of the last payment, which has its own row.
      return expandUnsettledHours(record, nextPaymentTime).filter(({ time }) => !hasPaymentAt(time));
    }
    return record.op_type === 'next_profit' || record.op_type === 'issue_profit' ? [record] : [];
  });
  const total = SafeDecimal.sum(0, ...payments.map(({ amount }) => amount));
  return { rows, total };
};
