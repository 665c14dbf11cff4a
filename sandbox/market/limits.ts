// Calculates upper limits of simulated prices.

import { heightAt, type PriceCurve, upperLimitOf } from './swings';

/** Limits of shorter spans are not cached, as calculating them is faster than a lookup. */
const minCachedLength = 64;
/** The cache is cleared at this size. */
const maxStored = 100_000;
/** Keeps keys unique: clz32 returns at most 32. */
const keyFactor = 64;

/**
 * Cached upper limits of a price curve within time spans. They are logarithms, like the values of the curve. The cache is shared,
 * as price watches search the same spans.
 */
export interface Limits {
  curve: PriceCurve;
  /**
   * Upper limit during `length` seconds from `start`. The actual maximum can be lower, except for a single second. Longer spans
   * start at a multiple of their length, which is a power of two.
   */
  of: (start: number, length: number) => number;
  /** Replaces an upper limit by a lower one that a search has found. */
  lower: (start: number, length: number, limit: number) => void;
}

const keyOf = (start: number, length: number) => start * keyFactor + Math.clz32(length);

const createLimits = (priceCurve: PriceCurve): Limits => {
  const cache = new Map<number, number>();
  const store = (key: number, limit: number) => {
    if (cache.size >= maxStored) cache.clear();
    cache.set(key, limit);
    return limit;
  };
  return {
    curve: priceCurve,
    of: (start, length) => {
      if (length === 1) return heightAt(priceCurve, start);
      if (length < minCachedLength) return upperLimitOf(priceCurve, start, start + length - 1);
      const key = keyOf(start, length);
      return cache.get(key) ?? store(key, upperLimitOf(priceCurve, start, start + length - 1));
    },
    lower: (start, length, limit) => {
      if (length >= minCachedLength) store(keyOf(start, length), limit);
    },
  };
};

const sharedLimits = new Map<string, Limits>();

/**
 * Markets with the same seed share their caches, unless a price was changed manually (`steps`). This speeds up tests, which open
 * many markets.
 */
export const limitsOf = (priceCurve: PriceCurve): Limits => {
  if (priceCurve.steps.length) return createLimits(priceCurve);
  const key = JSON.stringify(priceCurve.swings);
  const limits = sharedLimits.get(key) ?? createLimits(priceCurve);
  sharedLimits.set(key, limits);
  return limits;
};
