import { $st } from '@/base/texts/translate';

/** Running time in days, and return in percent. An end of 0 means no limit. */
export interface RankBounds {
  runtime_start: number;
  runtime_end: number;
  rota_start: number;
  rota_end: number;
}

interface Option {
  start: number;
  end: number;
  /** Value for analytics, and the displayed text of a return. */
  reported: string;
}

const noLimit: Option = { start: 0, end: 0, reported: 'all' };

/** Options for the running time. */
export const runningTimes: readonly Option[] = [
  noLimit,
  { start: 0, end: 1, reported: '≤ 1' },
  { start: 1, end: 2, reported: '1~2' },
  { start: 2, end: 7, reported: '2~7' },
];

const percents = [0, 5, 10, 20, 50, 80, 100];
/** Options for the return. */
export const returns: readonly Option[] = [
  noLimit,
  ...percents.flatMap((start, i) => {
    const end = percents[i + 1];
    return end === undefined
      ? { start, end: 0, reported: `≥${start}%` }
      : { start, end, reported: `${start}～${end}%` };
  }),
];

/** Indexes in `runningTimes` and `returns`. */
export interface RankFilter {
  time: number;
  ratio: number;
}
export const noFilter: RankFilter = { time: 0, ratio: 0 };

export const timeText = (index: number): string => {
  const { start, end } = runningTimes[index] ?? noLimit;
  if (!end) return $st('trade_bot_grid_all');
  return start
    ? $st('bot_interval_days_between', { from: start, to: end })
    : `≤ ${$st('bot_interval_days', { count: end })}`;
};
export const returnText = (index: number): string =>
  index && returns[index] ? returns[index].reported : $st('trade_bot_grid_all');

export const boundsOf = ({ time, ratio }: RankFilter): RankBounds => {
  const [timeOption, returnOption] = [runningTimes[time] ?? noLimit, returns[ratio] ?? noLimit];
  return {
    runtime_start: timeOption.start,
    runtime_end: timeOption.end,
    rota_start: returnOption.start,
    rota_end: returnOption.end,
  };
};

/** Values for analytics. */
export const filterReportOf = ({ time, ratio }: RankFilter) => ({
  value: (runningTimes[time] ?? noLimit).reported,
  value1: (returns[ratio] ?? noLimit).reported,
});
