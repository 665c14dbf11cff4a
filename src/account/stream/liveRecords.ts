import { replaceEqualDeep } from '@tanstack/react-query';
import {
  defer,
  filter,
  finalize,
  first,
  map,
  merge,
  type Observable,
  repeat,
  retry,
  scan,
  startWith,
  Subject,
  switchMap,
  timer,
} from 'rxjs';
import { createUserValue } from '@/base/store/userValue';
import type { Data } from '@/network/answer/fields';
import { isStreamConnected, missedUpdates$ } from './accountStream';

/** All records, or a single new or changed one. */
export type RecordUpdate<Row> = { all: readonly Row[] } | { one: Row };

interface Source<Row, State> {
  requestAll: () => Observable<readonly Row[]>;
  /** Messages of the account stream, each about one record. */
  pushes: Observable<Data>;
  /** Finds the record that a push belongs to. */
  find: (current: State, push: Data) => Row | undefined;
  /** Parses a push, which may contain only the changed fields of `last`. Undefined if a new record is incomplete. */
  read: (push: Data, last?: Row) => Row | undefined;
  /** Applies new data to the current records. */
  apply: (current: State | undefined, update: RecordUpdate<Row>) => State | undefined;
}

/** Milliseconds between requests while the stream is disconnected. */
const pollInterval = 5000;
/** Milliseconds between requests while the stream is connected, and sends most changes. */
const connectedPollInterval = 60_000;

/** Emits once, when records have to be requested again. Checks every 5 seconds whether the stream is connected. */
export const nextPoll = () =>
  timer(pollInterval, pollInterval).pipe(
    first((index) => {
      const elapsedTime = (index + 1) * pollInterval;
      return elapsedTime >= connectedPollInterval || !isStreamConnected();
    }),
  );

/**
 * Records of the user, kept up to date by the account stream. They are reloaded after each gap and once a minute, or every 5
 * seconds while the stream is disconnected.
 *
 * The response to a request can be older than a push that arrives before it. Example: the request starts, a push says that order 1 is
 * filled, and the response still contains it as open. So the push is applied twice: at once, and again after the response.
 */
export const createLiveRecords = <Row, State>({
  requestAll,
  pushes,
  find,
  read,
  apply,
}: Source<Row, State>) => {
  /** Each emission requests all records again. */
  const refreshes = new Subject<void>();
  /** Records from callers of `update`. */
  const updatedRecords = new Subject<Row>();
  const applyPush = (current: State | undefined, push: Data): State | undefined => {
    // The first response will include it.
    if (current === undefined) return undefined;
    const record = read(push, find(current, push));
    if (record !== undefined) return apply(current, { one: record });
    // A new record is incomplete: request all records, once this push has been handled.
    queueMicrotask(() => refreshes.next());
    return current;
  };
  /** Returns the changed records. */
  type Change = (current: State | undefined) => State | undefined;
  /** Requests all records again and again, and emits a change for each response. */
  const responses$ = defer(() => {
    const pushesDuringRequest: Data[] = [];
    const subscription = pushes.subscribe((push) => pushesDuringRequest.push(push));
    return requestAll().pipe(
      map(
        (all): Change =>
          (current) =>
            pushesDuringRequest.reduce(applyPush, apply(current, { all })),
      ),
      finalize(() => subscription.unsubscribe()),
    );
  }).pipe(retry({ delay: 10_000 }), repeat({ delay: nextPoll }));
  const changes: Observable<Change> = merge(
    pushes.pipe(
      map(
        (push): Change =>
          (current) =>
            applyPush(current, push),
      ),
    ),
    updatedRecords.pipe(
      // A single record doesn't complete a list that is still loading.
      map(
        (one): Change =>
          (current) =>
            current === undefined ? undefined : apply(current, { one }),
      ),
    ),
    merge(missedUpdates$, refreshes).pipe(
      startWith(undefined),
      switchMap(() => responses$),
    ),
  );
  // `last`: the records so far, if updates start again after a time without subscribers.
  const records = createUserValue<State>((last) =>
    changes.pipe(
      // Unchanged records keep their identity, so that subscribers can compare them.
      scan((current: State | undefined, change) => replaceEqualDeep(current, change(current)), last),
      filter((current) => current !== undefined),
    ),
  );
  return {
    ...records,
    /** Call this after a change by the user, as the stream may not have been connected yet. */
    refresh: () => refreshes.next(),
    /** Call this with the current state of a record that was loaded separately. */
    update: (record: Row) => updatedRecords.next(record),
  };
};
