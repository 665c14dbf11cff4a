import { noise, random } from './noise';

const HOUR = 3600;
const DAY = 24 * HOUR;

/** How far a price swings, and how many seconds a swing takes: slow tides carry small ripples. */
const swings: [size: number, duration: number][] = [
  [0.12, 40 * DAY],
  [0.04, 4 * DAY],
  [0.012, 7 * HOUR],
  [0.003, HOUR / 2],
  [0.0006, HOUR / 20],
  [0.0002, 7],
];

/** One of the movements that add up to a price's way: as a logarithm, at most `size` up and down. */
export interface Swing {
  seed: number;
  size: number;
  duration: number;
}

export const swingsOf = (seed: number, power: number): Swing[] =>
  swings.map(([size, duration], i) => ({ seed: seed + i, size: size * power, duration }));

/** A sudden move that stays, from a second on. */
export interface Step {
  second: number;
  size: number;
}

/** What moves a price away from its middle, as a logarithm. */
export interface Way {
  swings: Swing[];
  /** The latest last. */
  steps: Step[];
}

export const heightAt = ({ swings: all, steps }: Way, second: number): number => {
  let height = 0;
  for (const { seed, size, duration } of all) height += size * noise(seed, second / duration);
  for (const step of steps) if (step.second <= second) height += step.size;
  return height;
};

/** Beyond this many turns a swing counts as having reached both its ends. */
const countedTurns = 8;

/** Rounding must never lift a height above its limit. */
const slack = 1e-12;

/** What no height from one second to another exceeds. It can lie above them all. */
export const limitOf = ({ swings: all, steps }: Way, from: number, to: number): number => {
  let limit = slack;
  for (const { seed, size, duration } of all) {
    const start = from / duration;
    const end = to / duration;
    if (end - start > countedTurns) {
      limit += Math.abs(size);
      continue;
    }
    let most = Math.max(size * noise(seed, start), size * noise(seed, end));
    // A swing turns at whole numbers only.
    for (let turn = Math.floor(start) + 1; turn <= end; turn += 1)
      most = Math.max(most, size * (random(seed, turn) * 2 - 1));
    limit += most;
  }
  for (const { second, size } of steps)
    if (second <= from) limit += size;
    else if (second <= to) limit += Math.max(0, size);
  return limit;
};

/** A price's way mirrored: where it rose, this one falls. */
export const upsideDown = ({ swings: all, steps }: Way): Way => ({
  swings: all.map((swing) => ({ ...swing, size: -swing.size })),
  steps: steps.map((step) => ({ ...step, size: -step.size })),
});
