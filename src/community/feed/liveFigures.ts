import { useCallback, useSyncExternalStore } from 'react';
import {
  catchError,
  distinctUntilChanged,
  EMPTY,
  exhaustMap,
  interval,
  map,
  merge,
  type Observable,
  Subject,
  switchMap,
} from 'rxjs';
import { type FeedEntry, toEntry } from '@/bot/published/actions';
import { type Data, dataOf, recordsOf } from '@/network/answer/fields';
import { askWithOptionalAuth, hosts } from '@/network/request/ask';
import { type Counts, toCounts } from './feedItem';

// What changes of published bots while they are seen. It belongs to a bot, not to its card: cards are used again for others.

export interface LiveFigures extends Partial<Counts> {
  /** The last thing that somebody has done with it. */
  latest?: FeedEntry;
}

const none: LiveFigures = {};
const figures = new Map<string, LiveFigures>();
const followers = new Map<string, Set<() => void>>();
const followed = new Subject<string>();
const tellFollowed = () => followed.next([...followers.keys()].toSorted().join());

/** Takes what is new of a bot. Only the views of this bot are drawn again, and only when something has changed. */
const merged = (id: string, news: LiveFigures) => {
  const last = figures.get(id) ?? none;
  const next = { ...last, ...news };
  if (next.copies === last.copies && next.copied === last.copied && next.latest?.id === last.latest?.id)
    return;
  figures.set(id, next);
  for (const tell of followers.get(id) ?? []) tell();
};

/** The answer holds a record, or a list, for each bot. */
const ask = (
  name: string,
  hm_order_ids: string,
  more: Data = {},
): Observable<[id: string, held: unknown][]> =>
  askWithOptionalAuth(`${hosts().kolFApi}/${name}`, { hm_order_ids, ...more }).pipe(
    map((answer) => Object.entries(dataOf(dataOf(answer).list))),
    // What is known stays.
    catchError(() => EMPTY),
  );

const readCounts = (ids: string) =>
  ask('discover_bot_detail', ids).pipe(
    map((bots) => {
      for (const [id, record] of bots) {
        const { copies, copied } = toCounts(dataOf(record));
        // A bot that had copies hardly loses all of them: 0 means that the answer lacks the figure.
        merged(id, { ...(copies > 0 && { copies }), ...(Number(copied) > 0 && { copied }) });
      }
    }),
  );

const readLatest = (ids: string) =>
  ask('discover_feed_list', ids, { limit: 5 }).pipe(
    map((feeds) => {
      for (const [id, entries] of feeds) {
        const [latest] = recordsOf(entries).map(toEntry);
        if (latest) merged(id, { latest });
      }
    }),
  );

const pace = 10_000;

followed
  .pipe(
    distinctUntilChanged(),
    // Asked only for bots that stay in sight: who scrolls on has changed the list before the first turn.
    switchMap((ids) =>
      ids
        ? merge(...[readCounts, readLatest].map((read) => interval(pace).pipe(exhaustMap(() => read(ids)))))
        : EMPTY,
    ),
  )
  .subscribe();

const follow = (id: string, tell: () => void) => {
  const all = followers.get(id) ?? new Set();
  followers.set(id, all.add(tell));
  tellFollowed();
  return () => {
    all.delete(tell);
    if (!all.size) followers.delete(id);
    tellFollowed();
  };
};

const followNothing = () => () => {};

/** The latest of a published bot, as far as that is known. It is asked for while the bot is seen. */
export const useLiveFigures = (id: string, isSeen: boolean): LiveFigures =>
  useSyncExternalStore(
    useCallback((tell) => (isSeen ? follow(id, tell) : followNothing()), [id, isSeen]),
    () => figures.get(id) ?? none,
    () => none,
  );

/** Forgets all live figures, once the bots themselves have come with newer ones. */
export const forgetLiveFigures = () => {
  figures.clear();
  for (const all of followers.values()) for (const tell of all) tell();
};
