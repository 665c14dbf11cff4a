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
import { type BotFeedEntry, toBotFeedEntry } from '@/bot/published/actions';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { hosts, queryWithOptionalAuth } from '@/network/request/requests';
import { type Counts, toCounts } from './listedBot';

// Updates of the published bots on screen. `useLiveFigures` registers each visible bot, and all of them are requested together
// every ten seconds. The values are stored by bot and not in cards, as lists reuse cards for other bots.

export interface LiveFigures extends Partial<Counts> {
  /** The latest post or action below the bot. */
  latest?: BotFeedEntry;
}

const noFigures: LiveFigures = {};
const figures = new Map<string, LiveFigures>();
const listeners = new Map<string, Set<() => void>>();
/** Comma-separated ids of the visible bots. */
const subscribedIds = new Subject<string>();
const emitSubscribedIds = () => subscribedIds.next([...listeners.keys()].toSorted().join());

/** Merges an update. Notifies only the views of this bot, and only if something changed. */
const mergeUpdate = (id: string, update: LiveFigures) => {
  const previous = figures.get(id) ?? noFigures;
  const next = { ...previous, ...update };
  const hasChanged =
    next.copies !== previous.copies ||
    next.copiedAmount !== previous.copiedAmount ||
    next.latest?.id !== previous.latest?.id;
  if (!hasChanged) return;
  figures.set(id, next);
  for (const notify of listeners.get(id) ?? []) notify();
};

/** Requests data of several bots by their comma-separated ids. The response has a record or a list for each id. */
const queryBots = (
  name: string,
  hm_order_ids: string,
  extraParams: Data = {},
): Observable<[id: string, data: unknown][]> =>
  queryWithOptionalAuth(`${hosts().kolFApi}/${name}`, { hm_order_ids, ...extraParams }).pipe(
    map((response) => Object.entries(toRecordOrEmpty(toRecordOrEmpty(response).list))),
    // After errors, the known values stay.
    catchError(() => EMPTY),
  );

const readCounts = (ids: string) =>
  queryBots('discover_bot_detail', ids).pipe(
    map((bots) => {
      for (const [id, record] of bots) {
        const { copies, copiedAmount } = toCounts(toRecordOrEmpty(record));
        // A bot hardly loses all its copies at once: 0 means that the response lacks the value.
        mergeUpdate(id, { ...(copies > 0 && { copies }), ...(Number(copiedAmount) > 0 && { copiedAmount }) });
      }
    }),
  );

const readLatest = (ids: string) =>
  queryBots('discover_feed_list', ids, { limit: 5 }).pipe(
    map((feeds) => {
      for (const [id, entries] of feeds) {
        // The newest entry is first. Cards only show that one.
        const [latest] = toRecordList(entries).map(toBotFeedEntry);
        if (latest) mergeUpdate(id, { latest });
      }
    }),
  );

const updateInterval = 10_000;

/** Sends the first request after one interval, so that bots passed while scrolling are not requested. */
const poll = (read: () => Observable<unknown>) => interval(updateInterval).pipe(exhaustMap(read));

subscribedIds
  .pipe(
    distinctUntilChanged(),
    switchMap((ids) =>
      ids
        ? merge(
            poll(() => readCounts(ids)),
            poll(() => readLatest(ids)),
          )
        : EMPTY,
    ),
  )
  .subscribe();

const addListener = (id: string, listener: () => void) => {
  const botListeners = listeners.get(id) ?? new Set();
  listeners.set(id, botListeners.add(listener));
  emitSubscribedIds();
  return () => {
    botListeners.delete(listener);
    if (!botListeners.size) listeners.delete(id);
    emitSubscribedIds();
  };
};

const subscribeToNothing = () => () => {};

/** Latest values of a published bot. They are updated while the bot is visible. */
export const useLiveFigures = (id: string, isVisible: boolean): LiveFigures =>
  useSyncExternalStore(
    useCallback(
      (listener) => (isVisible ? addListener(id, listener) : subscribeToNothing()),
      [id, isVisible],
    ),
    () => figures.get(id) ?? noFigures,
    () => noFigures,
  );

/** Clears all live values, after the bots themselves have been reloaded. */
export const clearLiveFigures = () => {
  figures.clear();
  for (const botListeners of listeners.values()) for (const notify of botListeners) notify();
};
