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
  ask: () => Observable<readonly Row[]>;
  pushes: Observable<Data>;
  /** Finds the record that an update belongs to. */
  find: (known: State, push: Data) => Row | undefined;
  /** Parses an update, which may contain only the changed fields of `last`. Undefined if a new record is incomplete. */
  read: (push: Data, last?: Row) => Row | undefined;
  /** Applies new data to the current records. */
  take: (known: State | undefined, news: RecordUpdate<Row>) => State | undefined;
}

const pollInterval = 5000;
/** Poll only after this many periods while the stream is connected. */
const periodsWhileConnected = 12;

const nextPoll = () =>
  timer(pollInterval, pollInterval).pipe(
    first((turn) => turn + 1 === periodsWhileConnected || !isStreamConnected()),
  );

/**
 * Records of the user, kept up to date by the account stream. They are reloaded after each gap and once a minute, or every
 * period while the stream is disconnected. Updates that arrive during a request are applied after its response.
 */
export const createLiveRecords = <Row, State>({ ask, pushes, find, read, take }: Source<Row, State>) => {
  const refreshes = new Subject<void>();
  const answer = defer(() => {
    const updates: Data[] = [];
    const subscription = pushes.subscribe((push) => updates.push(push));
    return ask().pipe(
      map((all) => ({ all, heard: updates })),
      finalize(() => subscription.unsubscribe()),
    );
  }).pipe(retry({ delay: 10_000 }), repeat({ delay: nextPoll }));
  const withPush = (known: State | undefined, push: Data): State | undefined => {
    // The first response will include it.
    if (known === undefined) return undefined;
    const record = read(push, find(known, push));
    if (record !== undefined) return take(known, { one: record });
    queueMicrotask(() => refreshes.next());
    return known;
  };
  const news = merge(
    pushes.pipe(map((push) => ({ all: undefined, heard: [push] }))),
    merge(missedUpdates$, refreshes).pipe(
      startWith(undefined),
      switchMap(() => answer),
    ),
  );
  const records = createUserValue<State>((last) =>
    news.pipe(
      // Unchanged records keep their identity, so that subscribers can compare them.
      scan((known: State | undefined, { all, heard: updates }) => {
        const merged = all ? take(known, { all }) : known;
        return replaceEqualDeep(known, updates.reduce(withPush, merged));
      }, last),
      filter((known) => known !== undefined),
    ),
  );
  return {
    ...records,
    /** Call this after a change by the user, as the stream may not have been connected yet. */
    refresh: () => refreshes.next(),
  };
};
