import { $st } from '@/base/texts/translate';

/** Running time in days and return in percent. An end of 0 is no bound. */
export interface RankBounds {
  runtime_start: number;
  runtime_end: number;
  rota_start: number;
  rota_end: number;
}

interface Option {
  start: number;
  end: number;
  /** What stands for it in reports. */
  reported: string;
}

const all: Option = { start: 0, end: 0, reported: 'all' };

/** For how long a bot has run. */
export const runningTimes: readonly Option[] = [
  all,
  { start: 0, end: 1, reported: '≤ 1' },
  { start: 1, end: 2, reported: '1~2' },
  { start: 2, end: 7, reported: '2~7' },
];

const percents = [0, 5, 10, 20, 50, 80, 100];
/** How much it has gained. */
export const returns: readonly Option[] = [
  all,
  ...percents.flatMap((start, i) => {
    const end = percents[i + 1];
    return end === undefined
      ? { start, end: 0, reported: `≥${start}%` }
      : { start, end, reported: `${start}～${end}%` };
  }),
];

/** Positions in the two lists. */
export interface RankFilter {
  time: number;
  ratio: number;
}
export const noFilter: RankFilter = { time: 0, ratio: 0 };

export const timeText = (place: number): string => {
  const { start, end } = runningTimes[place] ?? all;
  if (!end) return $st('trade_bot_grid_all');
  return start
    ? $st('bot_interval_days_between', { from: start, to: end })
    : `≤ ${$st('bot_interval_days', { count: end })}`;
};
export const returnText = (place: number): string =>
  place && returns[place] ? returns[place].reported : $st('trade_bot_grid_all');

export const boundsOf = ({ time, ratio }: RankFilter): RankBounds => {
  const [lasting, gained] = [runningTimes[time] ?? all, returns[ratio] ?? all];
  return {
    runtime_start: lasting.start,
    runtime_end: lasting.end,
    rota_start: gained.start,
    rota_end: gained.end,
  };
};

/** What is told of a choice. */
export const reportOf = ({ time, ratio }: RankFilter) => ({
  value: (runningTimes[time] ?? all).reported,
  value1: (returns[ratio] ?? all).reported,
});
