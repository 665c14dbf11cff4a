import { useState } from 'react';
import { map } from 'rxjs';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { Interval } from '@/market/chart/Interval';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { useTicker } from '@/market/ticker/useTicker';
import { closestTo } from '@/network/clock/closestTo';
import { now } from '@/network/clock/now';
import { hour, minute } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/** Milliseconds: the compared period, and the tolerance for finding a candle at its start. */
const [comparedPeriod, tolerance] = [4 * hour, 2 * minute];
/** Minimum rise, as a fraction. */
const minRise = '0.05';

const isSteep = (earlierPrice: number, price: Numeric) =>
  new SafeDecimal(price).minus(earlierPrice).div(earlierPrice).greaterThanOrEqualTo(minRise);

const quote = 'USDT';

/** Whether a coin has risen steeply within four hours. Once true, it stays so until the view closes or shows another coin. */
export const useHasPriceRisen = (base: string): boolean => {
  const price = useTicker({ base, quote })?.latest;
  const [wasSteep, setSteep] = useState(false);
  const { data: earlierPrice } = useQuery({
    key: ['fourHoursAgo', base],
    queryFn: () => {
      const startTime = now() - comparedPeriod;
      return requestCandles({
        market: getDefaultExchange(),
        base,
        quote,
        interval: Interval.minute,
        start: startTime - tolerance,
        end: startTime + tolerance,
      }).pipe(map((candles) => closestTo(startTime, candles)?.close));
    },
    refetchInterval: minute,
  });
  // After a change of `base`, `earlierPrice` is undefined until it has loaded. This resets `wasSteep`.
  const hasRisen =
    earlierPrice !== undefined && (wasSteep || (price !== undefined && isSteep(earlierPrice, price)));
  if (hasRisen !== wasSteep) setSteep(hasRisen);
  return hasRisen;
};
