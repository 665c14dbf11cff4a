import dayjs from 'dayjs';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { rebateKinds } from './products';
import type { RebateDay } from './rebateRecords';

/** Date in UTC, such as "2026-01-31". */
const dayOf = (time: number) => new Date(time).toISOString().slice(0, 10);
const startOf = (date: string) => dayjs(`${date}T00:00Z`).valueOf();

/** Rebates were introduced on this day. */
const REBATE_START_TIME = '2023-01-01';

/** Range of the chart, up to the day of the given time. */
export const chartRange = (time: number): [start: string, end: string] => [REBATE_START_TIME, dayOf(time)];

export interface RebateTotals {
  date: string;
  /** Total at the end of the day, in USDT. */
  total: number;
  /** Totals by kind, in the order of `rebateKinds`. */
  kinds: number[];
}

/**
 * Cumulative rebates by day. Starts one day before the first rebate, so that the chart rises from 0. Fills in the days without
 * rebates, which the server omits.
 */
export const accumulateRebates = (history: readonly RebateDay[], lastDay: string): RebateTotals[] => {
  const [firstDay] = history.map(({ date }) => date).toSorted();
  // With an unknown amount, the whole chart would be wrong.
  if (!firstDay || history.some(({ total }) => Number.isNaN(Number(total)))) return [];
  const days = new Map(history.map((entry) => [entry.date, entry]));
  let total = new SafeDecimal(0);
  const kinds = rebateKinds.map(() => new SafeDecimal(0));
  const result: RebateTotals[] = [];
  for (let time = startOf(firstDay) - day; time <= startOf(lastDay); time += day) {
    const date = dayOf(time);
    const rebates = days.get(date);
    total = total.plus(rebates?.total ?? 0);
    for (const { rebate_type, value } of rebates?.kinds ?? []) {
      const index = rebateKinds.findIndex(({ types }) => types.includes(rebate_type));
      // Unknown kinds are only part of the total.
      if (kinds[index]) kinds[index] = kinds[index].plus(value);
    }
    result.push({ date, total: total.toNumber(), kinds: kinds.map(Number) });
  }
  return result;
};
