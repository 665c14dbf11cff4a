import { heightAt, limitOf, type Way } from './swings';

/** Shorter spans are worked out faster than they are looked up. */
const shortestKept = 64;
/** A sandbox that runs for days forgets now and then. */
const maxStored = 100_000;
/** More than there are lengths. */
const lengths = 64;

/** What no height of a way exceeds within a span: kept, since all who wait for a price ask about the same spans. */
export interface Limits {
  way: Way;
  /** A span begins at a whole number of its lengths, which are powers of two; that of a single second is its height. */
  of: (start: number, length: number) => number;
  /** A search has shown that no height of the span exceeds something. */
  lower: (start: number, length: number, limit: number) => void;
}

const keyOf = (start: number, length: number) => start * lengths + Math.clz32(length);

const createLimits = (way: Way): Limits => {
  const kept = new Map<number, number>();
  const keep = (key: number, limit: number) => {
    if (kept.size >= maxStored) kept.clear();
    kept.set(key, limit);
    return limit;
  };
  return {
    way,
    of: (start, length) => {
      if (length === 1) return heightAt(way, start);
      if (length < shortestKept) return limitOf(way, start, start + length - 1);
      const key = keyOf(start, length);
      return kept.get(key) ?? keep(key, limitOf(way, start, start + length - 1));
    },
    lower: (start, length, limit) => {
      if (length >= shortestKept) keep(keyOf(start, length), limit);
    },
  };
};

const shared = new Map<string, Limits>();

/** Markets of the same seed share their limits, until somebody lets a price jump: tests open one after the other. */
export const limitsOf = (way: Way): Limits => {
  if (way.steps.length) return createLimits(way);
  const key = JSON.stringify(way.swings);
  const known = shared.get(key) ?? createLimits(way);
  shared.set(key, known);
  return known;
};
