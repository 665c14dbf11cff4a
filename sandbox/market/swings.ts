// Creates simulated price curves.

import { noise, random } from './noise';

const HOUR = 3600;
const DAY = 24 * HOUR;

/** Maximum amplitude and duration in seconds of the movements that a price consists of. */
const amplitudes: [size: number, duration: number][] = [
  [0.12, 40 * DAY],
  [0.04, 4 * DAY],
  [0.012, 7 * HOUR],
  [0.003, HOUR / 2],
  [0.0006, HOUR / 20],
  [0.0002, 7],
];

/** One of the movements that are added up to a price curve. Logarithmic: at most `size` up and down. */
export interface Swing {
  seed: number;
  size: number;
  /** Seconds between two turning points. */
  duration: number;
}

/** Movements of a coin. `power` multiplies their amplitudes. */
export const swingsOf = (seed: number, power: number): Swing[] =>
  amplitudes.map(([size, duration], i) => ({ seed: seed + i, size: size * power, duration }));

/** A sudden permanent price change. */
export interface Step {
  /** Seconds since 1970. */
  second: number;
  /** Logarithmic, like the size of a swing. */
  size: number;
}

/** Deviation of a price from its average over time, as a logarithm. */
export interface PriceCurve {
  swings: Swing[];
  /** In chronological order. */
  steps: Step[];
}

/** Value of a curve at a time in seconds since 1970. */
export const heightAt = ({ swings: allSwings, steps }: PriceCurve, second: number): number => {
  let height = 0;
  for (const { seed, size, duration } of allSwings) height += size * noise(seed, second / duration);
  for (const step of steps) if (step.second <= second) height += step.size;
  return height;
};

/** For spans with more turning points, the full amplitude is used as limit. */
const maxCheckedTurns = 8;

/** Tolerance for rounding, so that a value never exceeds its limit. */
const tolerance = 1e-12;

/**
 * Upper limit of a curve between two seconds. It can be higher than the actual maximum. Price watches use it to skip spans in
 * which a price is never reached.
 */
export const upperLimitOf = ({ swings: allSwings, steps }: PriceCurve, from: number, to: number): number => {
  let limit = tolerance;
  for (const { seed, size, duration } of allSwings) {
    const start = from / duration;
    const end = to / duration;
    if (end - start > maxCheckedTurns) {
      limit += Math.abs(size);
      continue;
    }
    let highest = Math.max(size * noise(seed, start), size * noise(seed, end));
    // `noise` has its turning points at integers only, where it equals `random * 2 - 1`.
    for (let turn = Math.floor(start) + 1; turn <= end; turn += 1)
      highest = Math.max(highest, size * (random(seed, turn) * 2 - 1));
    limit += highest;
  }
  for (const { second, size } of steps)
    if (second <= from) limit += size;
    else if (second <= to) limit += Math.max(0, size);
  return limit;
};

/** Inverts a price curve. The upper limit of the result is the negated lower limit of the original. */
export const invertCurve = ({ swings: allSwings, steps }: PriceCurve): PriceCurve => ({
  swings: allSwings.map((swing) => ({ ...swing, size: -swing.size })),
  steps: steps.map((step) => ({ ...step, size: -step.size })),
});
