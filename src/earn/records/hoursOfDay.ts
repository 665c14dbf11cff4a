import type { EarnRecord } from '@/earn/terms';
import { hour } from '@/network/clock/spans';
import { isSameDay, startOfDay } from '@/network/date/days';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Splits a record of unsettled hours into one row for each hour until the next profit. */
const settling = (record: EarnRecord, next: number | undefined): EarnRecord[] => {
  if (next === undefined) return [record];
  const end = Math.min(next, startOfDay(record.time, 1));
  const later = Math.max(Math.ceil((end - record.time) / hour) - 1, 0);
  return Array.from({ length: later + 1 }, (_, i) => ({ ...record, time: record.time + (later - i) * hour }));
};

/** Profit of a day by the hour, including unsettled hours and the next profit. `total` contains paid profit only. */
export const hoursOfDay = (day: number, records: readonly EarnRecord[]) => {
  const next = records.findLast(({ op_type }) => op_type === 'next_profit')?.time;
  const ofDay = records.filter(({ time }) => isSameDay(time, day));
  const paid = ofDay.filter(({ op_type }) => op_type === 'issue_profit');
  const isPaid = (record: EarnRecord) => paid.some(({ time }) => time === record.time);
  const rows = ofDay.flatMap((record) => {
    if (record.op_type === 'promote_recur') return settling(record, next).filter((part) => !isPaid(part));
    return record.op_type === 'next_profit' || record.op_type === 'issue_profit' ? [record] : [];
  });
  const total = SafeDecimal.sum(0, ...paid.map(({ amount }) => amount));
  return { rows, total };
};
