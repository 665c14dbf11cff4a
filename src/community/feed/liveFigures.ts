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
import { type FeedEntry, toFeedEntry } from '@/bot/published/actions';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { hosts, queryWithOptionalAuth } from '@/network/request/requests';
import { type Counts, toCounts } from './feedItem';

// Updates of the published bots on screen. They are stored by bot and not in cards, as lists reuse cards for other bots.

export interface LiveFigures extends Partial<Counts> {
  /** The latest post or action below the bot. */
  latest?: FeedEntry;
}

const none: LiveFigures = {};
const figures = new Map<string, LiveFigures>();
const listeners = new Map<string, Set<() => void>>();
const subscribedIds = new Subject<string>();
const emitSubscribedIds = () => subscribedIds.next([...listeners.keys()].toSorted().join());

/** Merges an update. Notifies only the views of this bot, and only if something changed. */
const mergeUpdate = (id: string, update: LiveFigures) => {
  const last = figures.get(id) ?? none;
  const next = { ...last, ...update };
  if (next.copies === last.copies && next.copied === last.copied && next.latest?.id === last.latest?.id)
    return;
  figures.set(id, next);
  for (const tell of listeners.get(id) ?? []) tell();
};

/** Requests data of several bots. The response has a record or a list for each id. */
const ask = (
  name: string,
  hm_order_ids: string,
  more: Data = {},
): Observable<[id: string, data: unknown][]> =>
  queryWithOptionalAuth(`${hosts().kolFApi}/${name}`, { hm_order_ids, ...more }).pipe(
    map((response) => Object.entries(toRecordOrEmpty(toRecordOrEmpty(response).list))),
    // After errors, the known values stay.
    catchError(() => EMPTY),
  );

const readCounts = (ids: string) =>
  ask('discover_bot_detail', ids).pipe(
    map((bots) => {
      for (const [id, record] of bots) {
        const { copies, copied } = toCounts(toRecordOrEmpty(record));
        // A bot hardly loses all its copies at once: 0 means that the response lacks the value.
        mergeUpdate(id, { ...(copies > 0 && { copies }), ...(Number(copied) > 0 && { copied }) });
      }
    }),
  );

const readLatest = (ids: string) =>
  ask('discover_feed_list', ids, { limit: 5 }).pipe(
    map((feeds) => {
      for (const [id, entries] of feeds) {
        const [latest] = toRecordList(entries).map(toFeedEntry);
        if (latest) mergeUpdate(id, { latest });
      }
    }),
  );

const updateInterval = 10_000;

subscribedIds
  .pipe(
    distinctUntilChanged(),
    // The first request is sent after one interval, so that bots passed while scrolling are not requested.
    switchMap((ids) =>
      ids
        ? merge(
            ...[readCounts, readLatest].map((read) =>
              interval(updateInterval).pipe(exhaustMap(() => read(ids))),
            ),
          )
        : EMPTY,
    ),
  )
  .subscribe();

const addListener = (id: string, tell: () => void) => {
  const all = listeners.get(id) ?? new Set();
  listeners.set(id, all.add(tell));
  emitSubscribedIds();
  return () => {
    all.delete(tell);
    if (!all.size) listeners.delete(id);
    emitSubscribedIds();
  };
};

const subscribeToNothing = () => () => {};

/** Latest values of a published bot. They are updated while the bot is visible. */
export const useLiveFigures = (id: string, isSeen: boolean): LiveFigures =>
  useSyncExternalStore(
    useCallback((tell) => (isSeen ? addListener(id, tell) : subscribeToNothing()), [id, isSeen]),
    () => figures.get(id) ?? none,
    () => none,
  );

/** Clears all live values, after the bots themselves have been reloaded. */
export const clearLiveFigures = () => {
  figures.clear();
  for (const all of listeners.values()) for (const tell of all) tell();
};
