import type { Limits } from './limits';
import { heightAt } from './swings';

/** The longest span of seconds that begins at one, ends by another, and can be halved again and again. */
const spanFrom = (start: number, to: number): number => {
  let length = 1;
  while (start % (length * 2) === 0 && start + length * 2 - 1 <= to) length *= 2;
  return length;
};

/**
 * The greatest height from one second to another, exact: spans whose limit lies below what has been found are skipped, the
 * others halved.
 */
export const greatest = (limits: Limits, from: number, to: number): number => {
  let found = Math.max(heightAt(limits.way, from), heightAt(limits.way, to));

  const search = (start: number, length: number, most: number) => {
    if (most <= found) return;
    if (length === 1) {
      found = most;
      return;
    }
    const half = length / 2;
    const middle = start + half;
    const early = limits.of(start, half);
    const late = limits.of(middle, half);
    // The more promising half first: it may spare the other one.
    if (early > late) search(start, half, early);
    search(middle, half, late);
    if (early <= late) search(start, half, early);
    limits.lower(start, length, found);
  };

  const spans: { start: number; length: number; most: number }[] = [];
  for (let start = from; start <= to;) {
    const length = spanFrom(start, to);
    spans.push({ start, length, most: limits.of(start, length) });
    start += length;
  }
  for (const { start, length, most } of spans.toSorted((a, b) => b.most - a.most))
    search(start, length, most);
  return found;
};

/**
 * The first second from one to another at which something holds. `canBe` is asked about spans, too: it may say yes where
 * the answer is no, but never the other way round.
 */
export const firstSecond = (
  from: number,
  to: number,
  canBe: (start: number, length: number) => boolean,
): number | undefined => {
  for (let start = from; start <= to;) {
    let length = spanFrom(start, to);
    while (canBe(start, length)) {
      if (length === 1) return start;
      length /= 2;
    }
    start += length;
  }
  return undefined;
};
