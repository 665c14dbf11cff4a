import { useState } from 'react';
import { map } from 'rxjs';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { Interval } from '@/market/chart/Interval';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { useTicker } from '@/market/ticker/useTicker';
import { nearestTo } from '@/network/clock/nearestTo';
import { now } from '@/network/clock/now';
import { hour, minute } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/** How far back is looked, and how far around that for a candle. */
const [span, room] = [4 * hour, 2 * minute];
/** As a fraction. */
const steep = '0.05';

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
        interval: Interval.minute,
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
