import type { EarnRecord } from '@/earn/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** A time at which a product pays. */
export interface ProfitPoint {
  time: number;
  /** Still to come: what it will be if the rate stays. */
  isNext: boolean;
  amount: SafeDecimal;
  /** One of each part, where the product has parts. */
  records: readonly EarnRecord[];
}

/** The payments among records, the latest first. */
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
