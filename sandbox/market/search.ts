import { heightAt, limitOf, type Way } from './swings';

/**
 * The greatest height from one second to another, exact: spans whose limit lies below what has been found are skipped, the
 * others halved.
 */
export const highest = (way: Way, from: number, to: number): number => {
  let found = Math.max(heightAt(way, from), heightAt(way, to));
  const limit = (start: number, end: number) =>
    start === end ? heightAt(way, start) : limitOf(way, start, end);

  const search = (start: number, end: number, most: number) => {
    if (most <= found) return;
    if (start === end) {
      found = most;
      return;
    }
    const middle = Math.floor((start + end) / 2);
    const early = limit(start, middle);
    const late = limit(middle + 1, end);
    // The more promising half first: it may spare the other one.
    if (early > late) search(start, middle, early);
    search(middle + 1, end, late);
    if (early <= late) search(start, middle, early);
  };
  search(from, to, limit(from, to));
  return found;
};

/** The longest span of seconds that begins at one, ends by another, and can be halved again and again. */
const spanFrom = (start: number, to: number): number => {
  let length = 1;
  while (start % (length * 2) === 0 && start + length * 2 - 1 <= to) length *= 2;
  return length;
};

/**
 * The first second from one to another at which something holds. `canBe` is asked about spans, too: it may say yes where
 * the answer is no, but never the other way round.
 */
export const firstSecond = (
  from: number,
  to: number,
  canBe: (start: number, end: number) => boolean,
): number | undefined => {
  for (let start = from; start <= to;) {
    let length = spanFrom(start, to);
    while (canBe(start, start + length - 1)) {
      if (length === 1) return start;
      length /= 2;
    }
    start += length;
  }
  return undefined;
};
