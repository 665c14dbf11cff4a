// Calculates the prices of simulated pairs.

import { type Limits, limitsOf } from './limits';
import type { Pair } from './pairs';
import { firstSecond, highestValue } from './search';
import { heightAt, invertCurve, type Step, swingsOf } from './swings';

/** A price series: last prices, or mark prices of a futures pair. */
export interface PriceSeries {
  pair: Pair;
  kind: 'last' | 'mark';
}

export interface Prices {
  priceOn: (series: PriceSeries, time: number) => number;
  /** Between two times, including both. */
  lowest: (series: PriceSeries, from: number, to: number) => number;
  highest: (series: PriceSeries, from: number, to: number) => number;
  extremes: (series: PriceSeries, from: number, to: number) => [low: number, high: number];
  /**
   * Finds the first second after `from` and up to `to` at which `canBeTrue` holds for the prices of all series. `canBeTrue` is also
   * called for longer spans with their lowest and highest prices, to exclude them. For a single second, both are equal.
   */
  first: (
    allSeries: PriceSeries[],
    from: number,
    to: number,
    canBeTrue: (low: number[], high: number[]) => boolean,
  ) => number | undefined;
  /** Multiplies the price of a pair from the next second on. This changes its first coin, and so all other pairs of that coin. */
  step: (pair: Pair, factor: number, time: number) => void;
}

const SECOND = 1000;
/** Maximum relative difference between mark price and last price, and the duration of its changes in seconds. */
const markDeviation = { size: 0.0003, duration: 3600 };

const secondOf = (time: number) => Math.floor(time / SECOND);

/** `height` is the logarithm of the deviation from the pair's average price. */
const priceAt = ({ middle, decimals }: Pair, height: number) => {
  const ticks = 10 ** decimals;
  return Math.round(middle * Math.exp(height) * ticks) / ticks;
};

/**
 * `Limits` only searches the highest value of a curve. To find the lowest one, the same curve is also stored with the opposite
 * sign (`inverted`): its highest value, negated, is the lowest value of the original.
 */
interface CurveLimits {
  original: Limits;
  inverted: Limits;
}

/**
 * Calculates the prices of all pairs from the price curves of their coins. `place` is the index of a coin, and `power` its
 * exponent in the pair's price, such as -1 for the quote coin.
 */
export const createPrices = (
  seedOf: (place: number) => number,
  seedOfPair: (pair: Pair) => number,
): Prices => {
  /** Manual price changes by index of the coin. */
  const steps = new Map<number, Step[]>();
  const limitsByKind = { last: new Map<Pair, CurveLimits>(), mark: new Map<Pair, CurveLimits>() };
  const curveLimitsOf = ({ pair, kind }: PriceSeries): CurveLimits => {
    const cachedLimits = limitsByKind[kind].get(pair);
    if (cachedLimits) return cachedLimits;
    const priceCurve = {
      swings: pair.parts.flatMap(({ place, power }) => swingsOf(seedOf(place), power)),
      steps: pair.parts.flatMap(({ place, power }) =>
        (steps.get(place) ?? []).map(({ second, size }) => ({ second, size: size * power })),
      ),
    };
    // Any number that `market.ts` doesn't add to this seed, so that mark prices move independently of funding rates and trades.
    if (kind === 'mark') priceCurve.swings.push({ seed: seedOfPair(pair) + 9, ...markDeviation });
    const curveLimits = { original: limitsOf(priceCurve), inverted: limitsOf(invertCurve(priceCurve)) };
    limitsByKind[kind].set(pair, curveLimits);
    return curveLimits;
  };

  const priceOn: Prices['priceOn'] = (series, time) =>
    priceAt(series.pair, heightAt(curveLimitsOf(series).original.curve, secondOf(time)));

  const lowest: Prices['lowest'] = (series, from, to) =>
    priceAt(series.pair, -highestValue(curveLimitsOf(series).inverted, secondOf(from), secondOf(to)));
  const highest: Prices['highest'] = (series, from, to) =>
    priceAt(series.pair, highestValue(curveLimitsOf(series).original, secondOf(from), secondOf(to)));

  const first: Prices['first'] = (allSeries, from, to, canBeTrue) => {
    const seriesLimits = allSeries.map((series) => ({ pair: series.pair, ...curveLimitsOf(series) }));
    const second = firstSecond(secondOf(from) + 1, secondOf(to), (start, length) => {
      const [low, high]: [number[], number[]] = [[], []];
      for (const { pair, original, inverted } of seriesLimits) {
        const maxHeight = original.of(start, length);
        // A single second has only one price.
        const minHeight = length === 1 ? maxHeight : -inverted.of(start, length);
        high.push(priceAt(pair, maxHeight));
        low.push(priceAt(pair, minHeight));
      }
      return canBeTrue(low, high);
    });
    return second === undefined ? undefined : second * SECOND;
  };

  const step: Prices['step'] = ({ parts: [part] }, factor, time) => {
    if (!part) return;
    const priceStep = { second: secondOf(time) + 1, size: Math.log(factor) / part.power };
    steps.set(part.place, [...(steps.get(part.place) ?? []), priceStep]);
    limitsByKind.last.clear();
    limitsByKind.mark.clear();
  };

  const extremes: Prices['extremes'] = (...span) => [lowest(...span), highest(...span)];

  return { priceOn, lowest, highest, extremes, first, step };
};
