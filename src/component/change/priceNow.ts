import { catchError, map, type Observable, throwError, timeout } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Milliseconds that a yes waits for the price of its moment. */
const patience = 5000;

/** Nobody tells a price any more: what was seen can't be held against anything, so nothing is sent. */
export class PricesStopped extends Error {
  constructor(options?: ErrorOptions) {
    super($st('change_prices_stopped'), options);
  }
}

/**
 * The price of this moment, for a check of what was seen at an earlier one. No price, a failure and an answer that doesn't come
 * all end alike, with `PricesStopped`: an unknown price is no unchanged one.
 */
export const priceNow = <Price extends Numeric>(price$: Observable<Price | undefined>): Observable<Price> =>
  price$.pipe(
    timeout({ first: patience }),
    map((price) => {
      if (price === undefined || !new SafeDecimal(price).greaterThan(0)) throw new PricesStopped();
      return price;
    }),
    catchError((cause: unknown) =>
      throwError(() => (cause instanceof PricesStopped ? cause : new PricesStopped({ cause }))),
    ),
  );
