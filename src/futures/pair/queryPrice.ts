import { catchError, map, type Observable, of, timeout } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import type { TriggerPriceType } from '@/order/triggerTerms';
import { queryFuturesIndexOnce } from './futuresIndexOnce';

export type Pair = Pick<ExchangeSymbol, 'symbol' | 'base' | 'quote'>;

/** Milliseconds that a price is waited for by what can do without it. */
const waitLimit = 5000;

/** A pair's price as it is now, once; nothing where nobody tells it in time. `priceNow` is for what can't do without it. */
export const queryPrice = (
  { symbol, base, quote }: Pair,
  type: TriggerPriceType = 'LASTPRICE',
): Observable<number | undefined> => {
  const told =
    type === 'MARKPRICE'
      ? queryFuturesIndexOnce(symbol).pipe(map(({ markPrice }) => Number(markPrice)))
      : queryCurrentPrice(base, quote);
  return told.pipe(
    timeout({ first: waitLimit }),
    map((price) => (Number(price) > 0 ? price : undefined)),
    catchError(() => of(undefined)),
  );
};
