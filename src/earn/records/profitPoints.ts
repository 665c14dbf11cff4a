import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { EarnRecord } from './earnRecord';

/** A profit payment. */
export interface ProfitPoint {
  time: number;
  /** A future payment, estimated with the current rate. */
  isNext: boolean;
  amount: SafeDecimal;
  /** One record, or one for each part of a portfolio. */
  records: readonly EarnRecord[];
}

/** Groups records of profits into payments, newest first. */
export const profitPoints = (records: readonly EarnRecord[]): ProfitPoint[] => {
  const byTime = new Map<number, EarnRecord[]>();
  for (const record of records)
    if (record.op_type === 'issue_profit' || record.op_type === 'next_profit') {
      const parts = byTime.get(record.time);
      if (parts) parts.push(record);
      else byTime.set(record.time, [record]);
    }
  return [...byTime]
    .map(([time, parts]) => ({
      time,
      isNext: parts.some(({ op_type }) => op_type === 'next_profit'),
      amount: SafeDecimal.sum(...parts.map(({ amount }) => amount)),
      records: parts,
    }))
    .toSorted((a, b) => b.time - a.time);
};
