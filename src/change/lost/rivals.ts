import {
  catchError,
  defaultIfEmpty,
  EMPTY,
  exhaustMap,
  first,
  firstValueFrom,
  takeUntil,
  takeWhile,
  timer,
} from 'rxjs';
import { $st } from '@/base/texts/translate';
import { tellChange } from '@/change/busy';
import { tellUntilRead } from '@/component/alert/tellUntilRead';
import { now } from '@/network/clock/now';
import { userChange$ } from '@/network/user/userChange';
import { CalledOff, knownLookOf } from './search';
import type { Try, Wish } from './storedTries';
import { findRivals, isUnsettled, longestWay, settleTry } from './tries';

/** How often, in milliseconds, a change that is still on its way is looked for. */
const pace = 5000;

const watched = new Set<string>();

/** Looks until a change has arrived, or can't any more. */
const watch = async (thing: string, { id, since, time }: Try): Promise<void> => {
  const look = knownLookOf(id);
  if (!look || watched.has(id)) return;
  watched.add(id);
  const landed = await firstValueFrom(
    timer(pace, pace).pipe(
      takeWhile(() => isUnsettled(id) && now() - time < longestWay),
      exhaustMap(() => look({ id, since, isFollowed: true }).pipe(catchError(() => EMPTY))),
      first((found) => found !== undefined && !(found instanceof CalledOff)),
      // While the same thing is being changed once more, that may replace it in its turn.
      exhaustMap(() => settleTry(id)),
      takeUntil(userChange$),
      defaultIfEmpty(undefined),
      catchError(() => [undefined]),
    ),
  );
  watched.delete(id);
  if (!landed) return;
  tellChange(thing);
  tellUntilRead($st('change_overtaken'), thing);
};

/**
 * A setting has just been accepted, or was found to stand, while another one of the same kind is still without an answer: leverage
 * 10, after 20 was lost on its way. If that arrives late, it replaces the one that was wanted last. Its user learns of it now, and
 * once more if it does.
 */
export const warnOfRivals = async (thing: string, key: string, wish: Wish): Promise<void> => {
  const rivals = await findRivals(key, wish);
  if (!rivals.length) return;
  tellUntilRead($st('change_rival'), thing);
  for (const rival of rivals) void watch(thing, rival);
};
