import { defaultIfEmpty, forkJoin, map, type Observable } from 'rxjs';
import { isNearPrice } from '@/change/priceMoves';
import { PricesUnavailableError, requireLivePrice } from '@/change/requireLivePrice';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { latestPrice } from '@/market/ticker/latestPrice';

/**
 * Call this before acting on streamed prices: a disconnected stream looks like constant prices. Fails if the server returns no
 * price, or one that differs from the stream. Pairs without a streamed price are skipped.
 */
export const verifyLivePrices = (pairs: readonly { base: string; quote: string }[]): Observable<true> =>
  forkJoin(
    pairs.filter(latestPrice).map((pair) =>
      requireLivePrice(queryCurrentPrice(pair.base, pair.quote)).pipe(
        map((currentPrice) => {
          if (!isNearPrice(currentPrice, latestPrice(pair))) throw new PricesUnavailableError();
        }),
      ),
    ),
  ).pipe(
    map(() => true as const),
    // Without any pair to verify, `forkJoin` emits nothing.
    defaultIfEmpty(true as const),
  );
