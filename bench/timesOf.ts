import { printResult } from './printResult';

const rounds = 15;

export interface Work {
  name: string;
  run: (index: number) => void;
  /** Number of runs per round. */
  runs: number;
}

/** The fastest run is the most accurate: interruptions only slow a run down. */
export const bestOf = (values: readonly number[]): number => Math.min(...values);

/** For differences, where noise goes in both directions. */
export const medianOf = (values: readonly number[]): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/** CPU time of this process in ms, without the time in which it waits for other programs. */
export const workSoFar = () => {
  const { user, system } = process.cpuUsage();
  return (user + system) / 1000;
};

/**
 * Measures the CPU time of one run of each function in ms: the best of several rounds, after some to warm up. The functions
 * take turns, so that a machine that slows down affects all of them.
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

/**
 * Compares a function with a simple reference, which makes results comparable between machines. The function may take at most
 * `atMost` times as long.
 */
export const printCost = (work: Work, reference: Work, atMost: number) => {
  const [workTime = Number.NaN, referenceTime = Number.NaN] = timesOf(work, reference);
  printResult(
    work.name,
    workTime / referenceTime,
    'times as long',
    { atMost },
    `${workTime.toFixed(4)} ms, ${inWords(reference, referenceTime)}`,
  );
};

/** Compares a function with a naive implementation, which must be `atLeast` times as slow. */
export const printSpeedup = (work: Work, reference: Work, atLeast: number) => {
  const [workTime = Number.NaN, referenceTime = Number.NaN] = timesOf(work, reference);
  printResult(
    work.name,
    referenceTime / workTime,
    'times as fast',
    { atLeast },
    `${workTime.toFixed(4)} ms, ${inWords(reference, referenceTime)}`,
  );
};
