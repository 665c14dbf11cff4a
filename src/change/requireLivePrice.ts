import { catchError, map, type Observable, throwError, throwIfEmpty, timeout } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Milliseconds that a yes waits for the price of its moment. */
const waitLimit = 5000;

/** Nobody tells a price any more: what was seen can't be held against anything, so nothing is sent. */
export class PricesUnavailableError extends Error {
  constructor(options?: ErrorOptions) {
    super($st('change_prices_stopped'), options);
  }
}

/** What prices are read from, as it is at this moment. A failure and an answer that doesn't come end alike, with `PricesUnavailableError`. */
export const pricedNow = <Priced>(priced$: Observable<Priced>): Observable<Priced> =>
  priced$.pipe(
    timeout({ first: waitLimit }),
    throwIfEmpty(),
    catchError((cause: unknown) => throwError(() => new PricesUnavailableError({ cause }))),
  );

/** The price of this moment, for a check of what was seen at an earlier one. It fails where the price isn't known. */
export const requireLivePrice = <Price extends Numeric>(
  price$: Observable<Price | undefined>,
): Observable<Price> =>
  pricedNow(price$).pipe(
    map((price) => {
      if (price === undefined || !new SafeDecimal(price).greaterThan(0)) throw new PricesUnavailableError();
      return price;
    }),
  );
