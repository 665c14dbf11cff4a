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

/** The response of a request was lost, and its result could not be found. */
export class UnknownOutcomeError extends Error {}

/** Whether the server may have processed the request despite this error: the response was lost or incomplete. */
export const isUnknown = (error: unknown): boolean =>
  error instanceof TypeError || (isRecord(error) && error.isUnknown === true);

/** A result that was cancelled since. If the user repeats the choice, that is a new request. */
export class CancelledSince<Reply> {
  constructor(readonly reply: Reply) {}
}

export type SearchResult<Reply> = Reply | CancelledSince<Reply> | undefined;
/** Searches for the result of a request whose response was lost. */
export type ResultSearch<Reply> = (sent: SentRequest) => Observable<SearchResult<Reply>>;

/** When to search after a lost response, in milliseconds. */
const searchTimes = [500, 2500, 8500];
/** Time limit for all searches, in milliseconds. */
const waitLimit = 20_000;
/** Latest start of a search in milliseconds, even if the server asks for a longer pause: the user is waiting. */
const latestSearch = 15_000;

/**
 * Search functions by request id. A search can compare with the state before its request, so a retry uses that of the first
 * attempt, which may have changed the state already.
 */
const firstLooks = new Map<string, ResultSearch<unknown>>();
userChange$.subscribe(() => firstLooks.clear());

export const saveResultSearch = (id: string, look: ResultSearch<unknown>): void => {
  if (!firstLooks.has(id)) firstLooks.set(id, look);
};
/** The search function of the first attempt; undefined after a restart of the app. */
export const savedResultSearch = (id: string): ResultSearch<unknown> | undefined => firstLooks.get(id);
/** Returns `look` itself after a restart of the app. Both search for the same request, so their results have the same type. */
export const firstSearchOf = <Reply>(id: string, look: ResultSearch<Reply>): ResultSearch<Reply> =>
  (firstLooks.get(id) as ResultSearch<Reply> | undefined) ?? look;

/** For changes that records can't prove: a result may belong to another change, so only its absence counts. */
export const failIfFound =
  <Reply>(look: ResultSearch<Reply>): ResultSearch<Reply> =>
  (sent) =>
    look(sent).pipe(
      map((found) => {
        if (found !== undefined) throw new Error('Others can have done that, too');
        return undefined;
      }),
    );

/** Searches once. Throws `UnknownOutcomeError` if that fails. */
export const searchOnce = async <Reply>(
  look: () => Observable<SearchResult<Reply>>,
): Promise<SearchResult<Reply>> => {
  try {
    return await firstValueFrom(defer(look).pipe(defaultIfEmpty(undefined), timeout(waitLimit)));
  } catch {
    throw new UnknownOutcomeError();
  }
};

/** The pause that a server asks for, in milliseconds. */
const pauseOf = (error: unknown): number =>
  isRecord(error) && typeof error.retryAfter === 'number' ? error.retryAfter : 0;

/**
 * Repeats the search until it finds a result. A slow search delays no other. Returns undefined after the time limit.
 * `lost`: error of the request, which can ask for a pause.
 */
export const searchUntilFound = <Reply>(
  look: () => Observable<SearchResult<Reply>>,
  lost: unknown,
): Promise<SearchResult<Reply>> => {
  const start = Date.now();
  const pauseAfter = (error: unknown) => Math.min(Date.now() + pauseOf(error), start + latestSearch);
  let pausedUntil = pauseAfter(lost);
  const nextSearch = defer(() => timer(Math.max(0, pausedUntil - Date.now()))).pipe(
    switchMap(look),
    catchError((error: unknown) => {
      pausedUntil = pauseAfter(error);
      return EMPTY;
    }),
  );
  return firstValueFrom(
    merge(...searchTimes.map((time) => timer(time).pipe(switchMap(() => nextSearch)))).pipe(
      first((found) => found !== undefined, undefined),
      takeUntil(merge(timer(waitLimit), userChange$)),
      defaultIfEmpty(undefined),
    ),
  );
};
