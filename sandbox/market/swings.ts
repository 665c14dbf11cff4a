import { noise } from './noise';

const SECOND = 1000;
const HOUR = 3_600 * SECOND;
const DAY = 24 * HOUR;

/** How far a price swings, and how long a swing takes: slow tides carry small ripples. */
const swings: [size: number, duration: number][] = [
  [0.12, 40 * DAY],
  [0.04, 4 * DAY],
  [0.012, 7 * HOUR],
  [0.003, HOUR / 2],
  [0.0006, HOUR / 20],
  [0.0002, 7 * SECOND],
];

/** Beyond this many turns a swing counts as having reached both its ends. */
const countedTurns = 8;

/** How far a price has moved from its middle, as a logarithm. */
export const swingAt = (seed: number, time: number): number => {
  let sum = 0;
  for (const [i, [size, duration]] of swings.entries()) sum += size * noise(seed + i, time / duration);
  return sum;
};

/** Two ends that hold every movement between two times. They only widen when the time between them grows. */
export const swingRange = (seed: number, from: number, to: number): [low: number, high: number] => {
  let [low, high] = [0, 0];
  for (const [i, [size, duration]] of swings.entries()) {
    const [start, end] = [from / duration, to / duration];
    let [least, most] = [-1, 1];
    if (end - start <= countedTurns) {
      const ends = [noise(seed + i, start), noise(seed + i, end)];
      // A swing turns at whole numbers only.
      for (let turn = Math.ceil(start); turn <= end; turn += 1) ends.push(noise(seed + i, turn));
      [least, most] = [Math.min(...ends), Math.max(...ends)];
    }
    low += size * least;
    high += size * most;
  }
  return [low, high];
};
