import dayjs from 'dayjs';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { rebateKinds } from './products';
import type { RebateDay } from './rebates';

/** How days are named, in UTC. */
const dayOf = (time: number) => new Date(time).toISOString().slice(0, 10);
const startOf = (date: string) => dayjs(`${date}T00:00Z`).valueOf();

/** From when on rebates are charted: there were none before. */
const REBATE_START_TIME = '2023-01-01';

/** What the chart asks for, up to the day of the given time. */
export const chartedDays = (time: number): [start: string, end: string] => [REBATE_START_TIME, dayOf(time)];

export interface Grown {
  date: string;
  /** All that had come in by the end of the day, in USDT. */
  total: number;
  /** The same in the order of `rebateKinds`. */
  kinds: number[];
}

/**
 * How rebates have grown, day by day: from the one before the first rebate to the last one asked for. The service leaves out
 * the days on which nothing came in.
 */
export const growthOf = (history: readonly RebateDay[], lastDay: string): Grown[] => {
  const [first] = history.map(({ date }) => date).toSorted();
  // A line through what nobody knows would be a wrong one.
  if (!first || history.some(({ total }) => Number.isNaN(Number(total)))) return [];
  const days = new Map(history.map((told) => [told.date, told]));
  let total = new SafeDecimal(0);
  const kinds = rebateKinds.map(() => new SafeDecimal(0));
  const grown: Grown[] = [];
  for (let time = startOf(first) - day; time <= startOf(lastDay); time += day) {
    const date = dayOf(time);
    const rebates = days.get(date);
    total = total.plus(rebates?.total ?? 0);
    for (const { rebate_type, value } of rebates?.kinds ?? []) {
      const index = rebateKinds.findIndex(({ types }) => types.includes(rebate_type));
      if (kinds[index]) kinds[index] = kinds[index].plus(value);
    }
    grown.push({ date, total: total.toNumber(), kinds: kinds.map(Number) });
  }
  return grown;
};
