import { useState } from 'react';
import { map } from 'rxjs';
import { LineIntervalType } from '@/earn/dual/products/priceLine';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { useTicker } from '@/market/ticker/useTicker';
import { now } from '@/network/clock/now';
import { hour, minute } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/** How far back is looked, and how far around that for a candle. */
const [span, room] = [4 * hour, 2 * minute];
/** As a fraction. */
const steep = '0.05';

interface Candle {
  /** Milliseconds. */
  time: number;
  close: number;
}
/** The candle next to a time; of two that are equally near the first. */
export const nearestTo = (time: number, candles: readonly Candle[]): Candle | undefined =>
  candles.reduce<Candle | undefined>(
    (best, candle) => (best && Math.abs(best.time - time) <= Math.abs(candle.time - time) ? best : candle),
    undefined,
  );

const isSteep = (before: number, price: Numeric) =>
  new SafeDecimal(price).minus(before).div(before).greaterThanOrEqualTo(steep);

const quote = 'USDT';

/** Whether a coin has risen steeply within four hours: a warning that was given stands as long as that can be told. */
export const useHasRisen = (base: string): boolean => {
  const price = useTicker({ base, quote })?.latest;
  const [wasSteep, setSteep] = useState(false);
  const { data: before } = useQuery({
    key: ['fourHoursAgo', base],
    ask: () => {
      const then = now() - span;
      return requestCandles({
        market: getDefaultExchange(),
        base,
        quote,
        interval: LineIntervalType._1m,
        start: then - room,
        end: then + room,
      }).pipe(map((candles) => nearestTo(then, candles)?.close));
    },
    pollEvery: minute,
  });
  const hasRisen = before !== undefined && (wasSteep || (price !== undefined && isSteep(before, price)));
  if (hasRisen !== wasSteep) setSteep(hasRisen);
  return hasRisen;
};
