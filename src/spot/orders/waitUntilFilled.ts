import { catchError, EMPTY, exhaustMap, filter, firstValueFrom, of, timeout, timer } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getSpotOrder } from './orderRequests';

const betweenLooks = 1000;
/** An order at the market fills at once, or something is wrong with it. */
const mostWaiting = 30_000;

/** An order that has ended, with what it has traded; nothing where it can't be read, or does not end. */
export const waitUntilFilled = (symbol: string, orderId: string): Promise<ExchangeOrder | undefined> =>
  firstValueFrom(
    timer(0, betweenLooks).pipe(
      // A failure only costs its turn.
      exhaustMap(() => getSpotOrder(symbol, orderId).pipe(catchError(() => EMPTY))),
      filter((order): order is ExchangeOrder => order !== undefined && !order.isRunning),
      timeout(mostWaiting),
      catchError(() => of(undefined)),
    ),
  );
