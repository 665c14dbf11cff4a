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

/** A request had no answer, and looking for what it has made didn't help either. */
export class Unknown extends Error {}

/** Whether the server may have acted in spite of this error: no answer came, or one that lacks what is read of it. */
export const isUnknown = (error: unknown): boolean =>
  error instanceof TypeError || (isRecord(error) && error.isUnknown === true);

/** What a request has made, where that has been called off since. Whoever chooses the same again wants a new one. */
export class CancelledSince<Reply> {
  constructor(readonly reply: Reply) {}
}

export type Found<Reply> = Reply | CancelledSince<Reply> | undefined;
/** Finds out what came of a request when no answer arrives. */
export type Look<Reply> = (sent: SentRequest) => Observable<Found<Reply>>;

/** Milliseconds after which a request without an answer is looked for. */
const looks = [500, 2500, 8500];
/** Milliseconds for which all looks together may keep their user waiting. */
const waitLimit = 20_000;
/** Milliseconds until the last look begins at the latest, however long the server wants to be left alone: its user waits for it. */
const latestLook = 15_000;

/**
 * How requests without an answer are looked for, by their ids. A look may compare with how things stood before its request, so a
 * second try of the same uses the look of the first one: its own would compare with a time at which the first may have gone through.
 */
const firstLooks = new Map<string, Look<unknown>>();
userChange$.subscribe(() => firstLooks.clear());

export const keepFirstLook = (id: string, look: Look<unknown>): void => {
  if (!firstLooks.has(id)) firstLooks.set(id, look);
};
/** Nothing where the app was started again since. */
export const knownLookOf = (id: string): Look<unknown> | undefined => firstLooks.get(id);
/** Gives `look` itself where the app was started again since. Both are for the same request, so their replies are of one kind. */
export const firstLookOf = <Reply>(id: string, look: Look<Reply>): Look<Reply> =>
  (firstLooks.get(id) as Look<Reply> | undefined) ?? look;

/** For what nothing but its answer proves: that it seems to be done may be the work of others. That it is not can still be seen. */
export const onlyAbsence =
  <Reply>(look: Look<Reply>): Look<Reply> =>
  (sent) =>
    look(sent).pipe(
      map((found) => {
        if (found !== undefined) throw new Error('Others can have done that, too');
        return undefined;
      }),
    );

/** What came of a request. Where a look fails, or can't even begin, nobody can tell. */
export const lookOnce = async <Reply>(look: () => Observable<Found<Reply>>): Promise<Found<Reply>> => {
  try {
    return await firstValueFrom(defer(look).pipe(defaultIfEmpty(undefined), timeout(waitLimit)));
  } catch {
    throw new Unknown();
  }
};

/** How long a server wants to be left alone. */
const pauseOf = (error: unknown): number =>
  isRecord(error) && typeof error.retryAfter === 'number' ? error.retryAfter : 0;

/** Looks for what a request has made whose answer was lost. A slow look holds up no other; nothing where none finds it in time. */
export const lookUntilFound = <Reply>(
  look: () => Observable<Found<Reply>>,
  lost: unknown,
): Promise<Found<Reply>> => {
  const start = Date.now();
  const quietAfter = (error: unknown) => Math.min(Date.now() + pauseOf(error), start + latestLook);
  let quietUntil = quietAfter(lost);
  const nextLook = defer(() => timer(Math.max(0, quietUntil - Date.now()))).pipe(
    switchMap(look),
    catchError((error: unknown) => {
      quietUntil = quietAfter(error);
      return EMPTY;
    }),
  );
  return firstValueFrom(
    merge(...looks.map((time) => timer(time).pipe(switchMap(() => nextLook)))).pipe(
      first((found) => found !== undefined, undefined),
      takeUntil(merge(timer(waitLimit), userChange$)),
      defaultIfEmpty(undefined),
    ),
  );
};
