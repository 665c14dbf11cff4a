import { catchError, map, type Observable, throwError, throwIfEmpty, timeout } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { NothingSentError } from './NothingSentError';

/** Milliseconds to wait for a price. */
const waitLimit = 5000;

/** There is no current price to compare with the one that the user saw, so nothing is sent. */
export class PricesUnavailableError extends NothingSentError {
  constructor(options?: ErrorOptions) {
    super($st('change_prices_stopped'), options);
  }
}

/**
 * Fails with `PricesUnavailableError` if a source fails, ends without a value, or takes too long for its first one. Also for
 * balances and fees that a change is checked against. For a single price, use `requireLivePrice`, which also rejects 0.
 */
export const withPriceTimeout = <Priced>(priced$: Observable<Priced>): Observable<Priced> =>
  priced$.pipe(
    timeout({ first: waitLimit }),
    throwIfEmpty(),
    catchError((cause: unknown) => throwError(() => new PricesUnavailableError({ cause }))),
  );

/** The current price, for a check against the one that the user saw. Fails if it is unknown. */
export const requireLivePrice = <Price extends Numeric>(
  price$: Observable<Price | undefined>,
): Observable<Price> =>
  withPriceTimeout(price$).pipe(
    map((price) => {
      if (price === undefined || !new SafeDecimal(price).greaterThan(0)) throw new PricesUnavailableError();
      return price;
    }),
  );
