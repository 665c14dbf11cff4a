import {
  catchError,
  defaultIfEmpty,
  defer,
  EMPTY,
  first,
  firstValueFrom,
  merge,
  type Observable,
  switchMap,
  takeUntil,
  timeout,
  timer,
} from 'rxjs';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

/** Nobody knows whether the server has acted. */
export class Unknown extends Error {}

/** Milliseconds after which a request without an answer is looked for. */
const looks = [500, 2500, 8500];
/** Milliseconds for which all looks together may keep their user waiting. */
const patience = 20_000;

/** What came of a request. Where a look fails, nobody can tell. */
export const lookOnce = async <Found>(look: Observable<Found>): Promise<Found | undefined> => {
  try {
    return await firstValueFrom(look.pipe(defaultIfEmpty(undefined), timeout(patience)));
  } catch {
    throw new Unknown();
  }
};

/** How long a server wants to be left alone. */
const pauseOf = (error: unknown): number =>
  isRecord(error) && typeof error.retryAfter === 'number' ? error.retryAfter : 0;

/** Looks for what a request has made whose answer was lost. A slow look holds up no other; nothing where none finds it in time. */
export const lookUntilFound = <Found>(
  look: () => Observable<Found>,
  lost: unknown,
): Promise<Found | undefined> => {
  let quietUntil = Date.now() + pauseOf(lost);
  const nextLook = defer(() => timer(Math.max(0, quietUntil - Date.now()))).pipe(
    switchMap(look),
    catchError((error: unknown) => {
      quietUntil = Date.now() + pauseOf(error);
      return EMPTY;
    }),
  );
  return firstValueFrom(
    merge(...looks.map((time) => timer(time).pipe(switchMap(() => nextLook)))).pipe(
      first((found) => found !== undefined, undefined),
      takeUntil(merge(timer(patience), userChange$)),
      defaultIfEmpty(undefined),
    ),
  );
};
