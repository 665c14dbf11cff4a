import { catchError, map, type Observable, of, timeout } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import type { TriggerPriceType } from '@/order/triggerTerms';
import { queryFuturesIndexOnce } from './futuresIndexOnce';

export type Pair = Pick<ExchangeSymbol, 'symbol' | 'base' | 'quote'>;

/** Milliseconds before a request for a price times out. */
const waitLimit = 5000;

/** Fetches the current price once. Undefined after a timeout or an error. If the price is required, use `requireLivePrice`. */
export const queryPrice = (
  { symbol, base, quote }: Pair,
  type: TriggerPriceType = 'LASTPRICE',
): Observable<number | undefined> => {
  const price$ =
    type === 'MARKPRICE'
      ? queryFuturesIndexOnce(symbol).pipe(map(({ markPrice }) => Number(markPrice)))
      : queryCurrentPrice(base, quote);
  return price$.pipe(
    timeout({ first: waitLimit }),
    map((price) => (Number(price) > 0 ? price : undefined)),
    catchError(() => of(undefined)),
  );
};
