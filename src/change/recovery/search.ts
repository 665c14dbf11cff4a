import {
  catchError,
  defaultIfEmpty,
  defer,
  EMPTY,
  first,
  firstValueFrom,
  map,
  merge,
  type Observable,
  switchMap,
  takeUntil,
  timeout,
  timer,
} from 'rxjs';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import type { SentRequest } from './findCreatedRecord';

// If the response of a request is lost, such as that of a new order, the server may have processed it or not. Sending it again
// could buy twice. So the app searches the server's records for the result: several times after the lost response
// (`searchUntilFound`), and once more when the user repeats the change (`searchOnce`).

/** The response of a request was lost, and its result could not be found. */
export class UnknownOutcomeError extends Error {
  /** The request is stored with a follow-up, so `trackRequests` goes on searching, and reports its result. */
  readonly isReportedLater: boolean;
  constructor({ isReportedLater = false } = {}) {
    super();
    this.isReportedLater = isReportedLater;
  }
}

/** Errors that JavaScript throws while a response is read. `fetch` also throws a `TypeError` if the connection fails. */
const readingErrors = [TypeError, SyntaxError, RangeError, URIError];

/** Whether the server may have processed the request despite this error: the response was lost, or can't be read. */
export const isUnknown = (error: unknown): boolean =>
  readingErrors.some((type) => error instanceof type) || (isRecord(error) && error.isUnknown === true);

/**
 * A result that was found, but has failed, or was cancelled since, such as an order that the user has closed. Repeating the change
 * is then a new request. Don't use it for results that have ended by themselves, such as filled orders: their money has moved.
 */
export class CancelledSince<Reply> {
  constructor(readonly reply: Reply) {}
}

/**
 * A result that matches the request, but contains no request id. Right after a lost response it counts as the result. When the
 * user repeats the change later, another device may have done the same since, so the user is asked.
 */
export class PossibleResult<Reply> {
  constructor(readonly possibleReply: Reply) {}
}

/** Undefined if the server's records show no result. */
export type SearchResult<Reply> = Reply | CancelledSince<Reply> | undefined;
/** Also includes results that may be those of another request. */
type UncertainResult<Reply> = SearchResult<Reply> | PossibleResult<Reply>;
/** Reads the server's records once, and emits the result of a request whose response was lost. */
export type ResultSearch<Reply> = (sent: SentRequest) => Observable<UncertainResult<Reply>>;

/** When to search after a lost response, in milliseconds. */
const searchTimes = [500, 2500, 8500];
/** Time limit for all searches, in milliseconds. */
const waitLimit = 20_000;
/** Latest start of a search in milliseconds, even if the server asks for a longer pause: the user is waiting. */
const latestStart = 15_000;

/**
 * For changes whose result in the server's records could also come from another change. A match then proves nothing, so the
 * search fails, and the outcome stays unknown.
 */
export const failIfFound =
  <Reply>(search: ResultSearch<Reply>): ResultSearch<Reply> =>
  (sent) =>
    search(sent).pipe(
      map((found) => {
        if (found !== undefined) throw new Error('Another change may have had this result');
        return undefined;
      }),
    );

export interface SuccessFinding<Reply> {
  status: 'succeeded';
  reply: Reply;
}
/** What the server's records show about an earlier request when the user repeats it. */
export type Finding<Reply> =
  | SuccessFinding<Reply>
  /** The result was cancelled since, so repeating the change is a new request: see `CancelledSince`. */
  | { status: 'cancelled' }
  /** Another device may have done the same: see `PossibleResult`. */
  | { status: 'possible' }
  /** The request has had no effect yet, or its value was replaced. */
  | { status: 'missing' }
  /** The records can't be read right now, or don't show whose result it is. */
  | { status: 'unreadable' };

/** Searches once, when the user repeats a change. */
export const searchOnce = async <Reply>(
  search: () => Observable<UncertainResult<Reply>>,
): Promise<Finding<Reply>> => {
  try {
    const found = await firstValueFrom(defer(search).pipe(defaultIfEmpty(undefined), timeout(waitLimit)));
    if (found === undefined) return { status: 'missing' };
    if (found instanceof CancelledSince) return { status: 'cancelled' };
    if (found instanceof PossibleResult) return { status: 'possible' };
    return { status: 'succeeded', reply: found };
  } catch {
    return { status: 'unreadable' };
  }
};

/** The pause that a server asks for, in milliseconds. */
const pauseOf = (error: unknown): number =>
  isRecord(error) && typeof error.retryAfter === 'number' ? error.retryAfter : 0;

/**
 * Searches several times after a lost response, until there is a result. A slow search doesn't delay the next one. Returns
 * undefined if none was found in time, even if the records couldn't be read, or if the user signs out. `lost`: error of the
 * request, which can ask for a pause.
 */
export const searchUntilFound = <Reply>(
  search: () => Observable<UncertainResult<Reply>>,
  lost?: unknown,
): Promise<SearchResult<Reply>> => {
  const start = Date.now();
  const endOfPause = (error: unknown) => Math.min(Date.now() + pauseOf(error), start + latestStart);
  // If the server asks one search to pause, all later ones wait, too.
  let pausedUntil = endOfPause(lost);
  const searchAfterPause = defer(() => timer(Math.max(0, pausedUntil - Date.now()))).pipe(
    switchMap(search),
    catchError((error: unknown) => {
      pausedUntil = endOfPause(error);
      return EMPTY;
    }),
  );
  const searches = searchTimes.map((time) => timer(time).pipe(switchMap(() => searchAfterPause)));
  return firstValueFrom(
    merge(...searches).pipe(
      first((found) => found !== undefined, undefined),
      map((found) => (found instanceof PossibleResult ? found.possibleReply : found)),
      takeUntil(merge(timer(waitLimit), userChange$)),
      defaultIfEmpty(undefined),
    ),
  );
};
