import { type Limits, limitsOf } from './limits';
import type { Pair } from './pairs';
import { firstSecond, greatest } from './search';
import { heightAt, type Step, swingsOf, upsideDown } from './swings';

/** A price that can be followed: the last one, or the mark price of a perpetual. */
export interface Line {
  pair: Pair;
  kind: 'last' | 'mark';
}

export interface Prices {
  priceOn: (line: Line, time: number) => number;
  /** Between two times, both included. */
  lowest: (line: Line, from: number, to: number) => number;
  highest: (line: Line, from: number, to: number) => number;
  extremes: (line: Line, from: number, to: number) => [low: number, high: number];
  /**
   * The first second after one time, and up to another, at which `canBe` holds for the prices of all lines. It is asked
   * about longer spans, too, with prices that hold all others; for a single second the lowest is the highest.
   */
  first: (
    lines: Line[],
    from: number,
    to: number,
    canBe: (low: number[], high: number[]) => boolean,
  ) => number | undefined;
  /** Multiplies the price of a pair's base, wherever it is traded, from the next second on. */
  step: (pair: Pair, factor: number, time: number) => void;
}

const SECOND = 1000;
/** How far a mark price strays from the last one, and how many seconds that takes. */
const premium = { size: 0.0003, duration: 3600 };

const secondOf = (time: number) => Math.floor(time / SECOND);

const priceAt = ({ middle, decimals }: Pair, height: number) => {
  const ticks = 10 ** decimals;
  return Math.round(middle * Math.exp(height) * ticks) / ticks;
};

/** Where a price can be, and the same upside down. */
interface Ways {
  upper: Limits;
  lower: Limits;
}

/** The prices of all pairs at all times, each made from its coins' ways. */
export const createPrices = (
  seedOf: (place: number) => number,
  seedOfPair: (pair: Pair) => number,
): Prices => {
  /** The steps of coins, by their places. */
  const steps = new Map<number, Step[]>();
  const ways = { last: new Map<Pair, Ways>(), mark: new Map<Pair, Ways>() };
  const waysOf = ({ pair, kind }: Line): Ways => {
    const known = ways[kind].get(pair);
    if (known) return known;
    const way = {
      swings: pair.parts.flatMap(({ place, power }) => swingsOf(seedOf(place), power)),
      steps: pair.parts.flatMap(({ place, power }) =>
        (steps.get(place) ?? []).map(({ second, size }) => ({ second, size: size * power })),
      ),
    };
    if (kind === 'mark') way.swings.push({ seed: seedOfPair(pair) + 9, ...premium });
    const both = { upper: limitsOf(way), lower: limitsOf(upsideDown(way)) };
    ways[kind].set(pair, both);
    return both;
  };

  const priceOn: Prices['priceOn'] = (line, time) =>
    priceAt(line.pair, heightAt(waysOf(line).upper.way, secondOf(time)));

  const lowest: Prices['lowest'] = (line, from, to) =>
    priceAt(line.pair, -greatest(waysOf(line).lower, secondOf(from), secondOf(to)));
  const highest: Prices['highest'] = (line, from, to) =>
    priceAt(line.pair, greatest(waysOf(line).upper, secondOf(from), secondOf(to)));

  const first: Prices['first'] = (lines, from, to, canBe) => {
    const all = lines.map((line) => ({ pair: line.pair, ...waysOf(line) }));
    const second = firstSecond(secondOf(from) + 1, secondOf(to), (start, length) => {
      const [low, high]: [number[], number[]] = [[], []];
      for (const { pair, upper, lower } of all) {
        const most = upper.of(start, length);
        high.push(priceAt(pair, most));
        low.push(priceAt(pair, length === 1 ? most : -lower.of(start, length)));
      }
      return canBe(low, high);
    });
    return second === undefined ? undefined : second * SECOND;
  };

  const step: Prices['step'] = ({ parts: [part] }, factor, time) => {
    if (!part) return;
    const news = { second: secondOf(time) + 1, size: Math.log(factor) / part.power };
    steps.set(part.place, [...(steps.get(part.place) ?? []), news]);
    ways.last.clear();
    ways.mark.clear();
  };

  const extremes: Prices['extremes'] = (...span) => [lowest(...span), highest(...span)];

  return { priceOn, lowest, highest, extremes, first, step };
};
