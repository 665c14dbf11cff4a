import { tell } from './tell';

const rounds = 15;

export interface Work {
  name: string;
  run: (index: number) => void;
  /** In each round. */
  runs: number;
}

/** Other programs and the machine's own moods only make work longer: its quickest round tells most of it. */
export const bestOf = (values: readonly number[]): number => Math.min(...values);

/** Of differences, where noise goes both ways. */
export const medianOf = (values: readonly number[]): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/** What this process has worked so far in ms: other programs take none of it. */
export const workSoFar = () => {
  const { user, system } = process.cpuUsage();
  return (user + system) / 1000;
};

/**
 * How long one run of each takes in ms: the best of rounds, after a few that only warm up. They take turns, so that a
 * machine that slows down does so for all.
 */
export const timesOf = (...works: Work[]): number[] => {
  const times = works.map((): number[] => []);
  for (let round = -5; round < rounds; round += 1)
    for (const [place, { run, runs }] of works.entries()) {
      const start = workSoFar();
      for (let i = 0; i < runs; i += 1) run(i);
      if (round >= 0) times[place]?.push((workSoFar() - start) / runs);
    }
  return times.map(bestOf);
};

const inWords = (work: Work, time = Number.NaN) => `${work.name} ${time.toFixed(4)} ms`;

/** Measures work beside a plain piece of it, which makes machines comparable: it may take so many times as long. */
export const tellCost = (work: Work, plain: Work, atMost: number) => {
  const [ours = Number.NaN, theirs = Number.NaN] = timesOf(work, plain);
  tell(
    work.name,
    ours / theirs,
    'times as long',
    { atMost },
    `${ours.toFixed(4)} ms, ${inWords(plain, theirs)}`,
  );
};

/** Measures work beside a plain way to do the same: it must be so many times as fast. */
export const tellGain = (work: Work, plain: Work, atLeast: number) => {
  const [ours = Number.NaN, theirs = Number.NaN] = timesOf(work, plain);
  tell(
    work.name,
    theirs / ours,
    'times as fast',
    { atLeast },
    `${ours.toFixed(4)} ms, ${inWords(plain, theirs)}`,
  );
};
