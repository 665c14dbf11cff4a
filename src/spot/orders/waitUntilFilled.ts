import { catchError, EMPTY, exhaustMap, filter, firstValueFrom, of, timeout, timer } from 'rxjs';
import { getSpotOrder } from './orderRequests';
import type { SpotOrder } from './SpotOrder';

const pollInterval = 1000;
/** Market orders fill at once, so a longer wait means that something is wrong. */
const maxWait = 30_000;

/**
 * Waits for the end of a market order, and returns it. It can be filled, partially filled or cancelled. `undefined` if it can't
 * be loaded, or doesn't end in time.
 */
export const waitUntilFilled = (symbol: string, orderId: string): Promise<SpotOrder | undefined> =>
  firstValueFrom(
    timer(0, pollInterval).pipe(
      // After a failed request, the next one follows a second later.
      exhaustMap(() => getSpotOrder(symbol, orderId).pipe(catchError(() => EMPTY))),
      filter((order): order is SpotOrder => order !== undefined && !order.isRunning),
      timeout(maxWait),
      catchError(() => of(undefined)),
    ),
  );
