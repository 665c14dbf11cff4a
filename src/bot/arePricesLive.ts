import { defaultIfEmpty, forkJoin, map, type Observable } from 'rxjs';
import { isNearPrice } from '@/change/priceMoves';
import { PricesUnavailableError, requireLivePrice } from '@/change/requireLivePrice';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { latestPrice } from './latestPrice';

/**
 * For a check of what was judged at the latest prices: a stream that has stopped looks like prices that stand still. It throws
 * where nobody tells a price any more, or another one than the stream did. Nothing was judged at a price that isn't known.
 */
export const arePricesLive = (pairs: readonly { base: string; quote: string }[]): Observable<true> =>
  forkJoin(
    pairs.filter(latestPrice).map((pair) =>
      requireLivePrice(queryCurrentPrice(pair.base, pair.quote)).pipe(
        map((now) => {
          if (!isNearPrice(now, latestPrice(pair))) throw new PricesUnavailableError();
        }),
      ),
    ),
  ).pipe(
    map(() => true as const),
    defaultIfEmpty(true as const),
  );
