import type { EarnRecord } from '@/earn/terms';
import { hour } from '@/network/clock/spans';
import { isSameDay, startOfDay } from '@/network/date/days';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** From the hour that a record names to the last one before the next profit is due: all are settled together. */
const settling = (record: EarnRecord, next: number | undefined): EarnRecord[] => {
  if (next === undefined) return [record];
  const end = Math.min(next, startOfDay(record.time, 1));
  const later = Math.max(Math.ceil((end - record.time) / hour) - 1, 0);
  return Array.from({ length: later + 1 }, (_, i) => ({ ...record, time: record.time + (later - i) * hour }));
};

/** What a day has brought hour by hour, what is still being settled, and what is next; `total` counts what was paid. */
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
