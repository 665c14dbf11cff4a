import { hour } from '@/network/clock/spans';
import { isSameDay, startOfDay } from '@/network/date/days';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { EarnRecord } from './earnRecord';

// Some savings earn interest every hour. Types of their records (`op_type`): "issue_profit" is a payment, "next_profit" the next
// payment, and "promote_recur" the profit since the last one, which is a single record for all hours until the next payment.

/**
 * Splits a "promote_recur" record into one row for each hour until the next payment or midnight, latest first. Each row has the
 * `amount` of the whole record, which pages don't show until it is paid.
 */
const expandUnsettledHours = (record: EarnRecord, nextProfitTime: number | undefined): EarnRecord[] => {
  if (nextProfitTime === undefined) return [record];
  const end = Math.min(nextProfitTime, startOfDay(record.time, 1));
  const laterHours = Math.max(Math.ceil((end - record.time) / hour) - 1, 0);
  return Array.from({ length: laterHours + 1 }, (_, i) => ({
    ...record,
    time: record.time + (laterHours - i) * hour,
  }));
};

/** Profit of a day by the hour, including unsettled hours and the next profit. `total` contains paid profit only. */
export const hoursOfDay = (day: number, records: readonly EarnRecord[]) => {
  const nextProfitTime = records.findLast(({ op_type }) => op_type === 'next_profit')?.time;
  const recordsOfDay = records.filter(({ time }) => isSameDay(time, day));
  const paidProfits = recordsOfDay.filter(({ op_type }) => op_type === 'issue_profit');
  const isPaid = (record: EarnRecord) => paidProfits.some(({ time }) => time === record.time);
  const rows = recordsOfDay.flatMap((record) => {
    if (record.op_type === 'promote_recur')
      return expandUnsettledHours(record, nextProfitTime).filter((part) => !isPaid(part));
    return record.op_type === 'next_profit' || record.op_type === 'issue_profit' ? [record] : [];
  });
  const total = SafeDecimal.sum(0, ...paidProfits.map(({ amount }) => amount));
  return { rows, total };
};
