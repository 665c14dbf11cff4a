// Searches simulated price curves.

import type { Limits } from './limits';
import { heightAt } from './swings';

/**
 * Length of the longest span that starts at `start` and ends at `to` or earlier. `Limits` requires a power of two, and a start at
 * a multiple of it.
 */
const spanFrom = (start: number, to: number): number => {
  let length = 1;
  while (start % (length * 2) === 0 && start + length * 2 - 1 <= to) length *= 2;
  return length;
};

/**
 * Highest value of a curve between two seconds, both included. `limits` returns an upper limit for each span. Exact: spans are
 * halved unless their limit is below the highest value found so far.
 */
export const highestValue = (limits: Limits, from: number, to: number): number => {
  let highest = Math.max(heightAt(limits.curve, from), heightAt(limits.curve, to));

  const search = (start: number, length: number, limit: number) => {
    if (limit <= highest) return;
    // The limit of a single second is its exact value.
    if (length === 1) {
      highest = limit;
      return;
    }
    const half = length / 2;
    const middle = start + half;
    const firstHalfLimit = limits.of(start, half);
    const secondHalfLimit = limits.of(middle, half);
    // Starts with the half that has the higher limit, as its result can exclude the other one.
    if (firstHalfLimit > secondHalfLimit) search(start, half, firstHalfLimit);
    search(middle, half, secondHalfLimit);
    if (firstHalfLimit <= secondHalfLimit) search(start, half, firstHalfLimit);
    // No value of this span is above `highest` now. This limit speeds up later searches.
    limits.lower(start, length, highest);
  };

  const spans: { start: number; length: number; limit: number }[] = [];
  for (let start = from; start <= to;) {
    const length = spanFrom(start, to);
    spans.push({ start, length, limit: limits.of(start, length) });
    start += length;
  }
  for (const { start, length, limit } of spans.toSorted((a, b) => b.limit - a.limit))
    search(start, length, limit);
  return highest;
};

/**
 * The first second at which a condition holds. For a single second (`length` 1), `canBeTrue` returns whether it holds. For longer
 * spans, it returns false only if the condition holds in none of their seconds.
 */
export const firstSecond = (
  from: number,
  to: number,
  canBeTrue: (start: number, length: number) => boolean,
): number | undefined => {
  for (let start = from; start <= to;) {
    let length = spanFrom(start, to);
    while (canBeTrue(start, length)) {
      if (length === 1) return start;
      length /= 2;
    }
    start += length;
  }
  return undefined;
};
