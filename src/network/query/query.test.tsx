/*
 * Runs the query hooks, `queries` and `waitForQueries` against the real shared cache, with stub
 * `queryFn`s in place of the network. The stubs return observables, which set the timing: `of`
 * answers at once, a `Subject` answers when the test says so, and `NEVER` keeps a request pending.
 * Calls of a stub are counted as requests. Hooks and data layers meet only in the cache, so a test
 * can send a request through one and observe it through the other. Where age matters, tests move
 * the clock, with fake timers or a mocked `Date.now`.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import {
  concat,
  lastValueFrom,
  map,
  NEVER,
  Observable,
  of,
  Subject,
  switchMap,
  throwError,
  timer,
} from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import type { ServerQuery } from './cache';
import { queries } from './queries';
import { usePages, useQuery } from './useQuery';
import { waitForQueries } from './waitForQueries';

// Clears the cache.
beforeEach(notifyUserChange);

test('views and data layers with the same query share one request', async () => {
  // The delay of 5 ms keeps the request pending while both views and `queries.fetch` ask for it,
  // so they have to join it.
  const ask = vi.fn(() => timer(5).pipe(map(() => ({ fee: 1 }))));
  const fee: ServerQuery<{ fee: number }> = { key: ['fee', 'BTC'], queryFn: ask };
  const views = [0, 1].map(() => renderHook(() => useQuery(fee)));
  expect(await queries.fetch(fee)).toEqual({ fee: 1 });
  for (const { result } of views) await waitFor(() => expect(result.current.data).toEqual({ fee: 1 }));
  expect(ask).toHaveBeenCalledOnce();

  ask.mockReturnValue(of({ fee: 2 }));
  // The shorter key `['fee']` also matches `['fee', 'BTC']`. Two views show the query, but they
  // share the new request, so the count goes from 1 to 2 and not to 3.
  await act(() => queries.refresh(['fee']));
  expect(ask).toHaveBeenCalledTimes(2);
  for (const { result } of views) await waitFor(() => expect(result.current.data).toEqual({ fee: 2 }));
});

test('shows a stored copy until the response arrives, which may be undefined', async () => {
  const fresh = new Subject<string | undefined>();
  const { result } = renderHook(() =>
    useQuery<string | undefined>({ key: ['note'], queryFn: () => concat(of('stored'), fresh) }),
  );
  await waitFor(() => expect(result.current.data).toBe('stored'));
  // `concat` ends only when `fresh` completes, and its last value is then `undefined`, which has
  // to replace the stored copy.
  act(() => {
    fresh.next(undefined);
    fresh.complete();
  });
  // TanStack Query doesn't accept `undefined` as the data of a successful query. The state is a
  // success because the cache wraps the response in an object, which `select` unwraps.
  await waitFor(() =>
    expect(result.current).toMatchObject({ data: undefined, isSuccess: true, isFetching: false }),
  );
});

test('requests again after a query was cancelled with only its stored copy loaded', async () => {
  // `NEVER` keeps the stream open after the stored copy, so unmounting the view cancels a request
  // that has shown data but hasn't finished.
  const ask = vi.fn(() => concat(of('stored'), NEVER));
  const query: ServerQuery<string> = { key: ['given up'], queryFn: ask };
  const first = renderHook(() => useQuery(query));
  await waitFor(() => expect(first.result.current.data).toBe('stored'));
  first.unmount();
  ask.mockReturnValue(of('fresh'));
  // Mounts right after the first view has gone. If the stored copy counted as a fresh response, no
  // request would be sent and the data would remain 'stored'.
  const next = renderHook(() => useQuery(query));
  await waitFor(() => expect(next.result.current.data).toBe('fresh'));
});

test('cancels the request when its last view unmounts', async () => {
  const end = vi.fn();
  // The returned function is the teardown, which rxjs calls on unsubscribing. As this observable
  // doesn't emit or complete, `end` can only be called by a cancellation.
  const { unmount } = renderHook(() => useQuery({ key: ['slow'], queryFn: () => new Observable(() => end) }));
  expect(end).not.toHaveBeenCalled();
  unmount();
  await waitFor(() => expect(end).toHaveBeenCalledOnce());
});

test('queries.fetch still receives the response after the view that sent the request has unmounted', async () => {
  const fee = new Subject<string>();
  const query: ServerQuery<string> = { key: ['late fee'], queryFn: () => fee };
  const { unmount } = renderHook(() => useQuery(query));
  // Has to be called before `unmount`. It registers its own observer synchronously, so the query
  // still has one when the view goes, and the request isn't cancelled.
  const answer = queries.fetch(query);
  unmount();
  fee.next('0.1');
  fee.complete();
  expect(await answer).toBe('0.1');
});

test('waitForQueries resolves when the requests sent by its callback have finished', async () => {
  const answer = new Subject<string>();
  const query: ServerQuery<string> = { key: ['tried again'], queryFn: () => answer };
  const done = vi.fn();
  // `void` hides the promise from `waitForQueries`, which therefore has to learn of the request
  // from `sentQueries$` while the callback runs.
  const tried = waitForQueries(() => void queries.fetch(query)).then(done);
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(done).not.toHaveBeenCalled();
  answer.next('here');
  answer.complete();
  await tried;
  expect(queries.read(query)).toBe('here');
});

// The last column is the number of requests.
test.each([
  ['repeats lost requests', { code: 'ERR_NETWORK', isUnknown: true }, 3],
  ['repeats failed imports of code', new TypeError('Importing a module script failed.'), 3],
  [
    'sends a request once if it times out, as the network layer has already repeated it',
    { code: 'ECONNABORTED', isUnknown: true },
    1,
  ],
  ['fails if the server returns an error', { code: 5, message: 'no' }, 1],
])('%s', async (_, error, times) => {
  // Fails on each call, so the count shows when the cache gives up: 3 means the first request and
  // two repeats.
  const ask = vi.fn(() => throwError(() => error));
  await expect(queries.fetch({ key: ['failing'], queryFn: ask })).rejects.toBe(error);
  expect(ask).toHaveBeenCalledTimes(times);
});

test('visible queries repeat lost requests after a while, but not those that a server has rejected', async () => {
  vi.useFakeTimers();
  try {
    // Without the return type, the stub would be inferred as `Observable<never>`, and `of('here')`
    // below wouldn't compile.
    const askFor = (error: object) => vi.fn((): Observable<string> => throwError(() => error));
    const lost = askFor({ code: 'ECONNABORTED', isUnknown: true });
    const rejected = askFor({ code: 5, message: 'no' });
    const lostList = askFor({ code: 'ECONNABORTED', isUnknown: true });
    const { result } = renderHook(() => ({
      // The retry doesn't wait for the next poll.
      lost: useQuery({ key: ['lost'], queryFn: lost, refetchInterval: minute }),
      rejected: useQuery({ key: ['rejected'], queryFn: rejected }),
      list: usePages({
        key: ['lost list'],
        queryFn: lostList,
        initialPageParam: 1,
        getNextPageParam: () => undefined,
      }),
    }));
    await act(() => vi.advanceTimersByTimeAsync(100));
    expect([result.current.lost.isError, result.current.list.isError]).toEqual([true, true]);
    // From now on all three would succeed, so the rejected query stays at one request because it
    // isn't asked again, not because it fails again.
    for (const ask of [lost, rejected, lostList]) ask.mockReturnValue(of('here'));
    // Shorter than the poll interval of a minute, so the second request for `lost` must come from
    // the error retry: `useQuery` takes the smaller of both intervals.
    await act(() => vi.advanceTimersByTimeAsync(30_000));
    expect([result.current.lost.data, result.current.list.data]).toEqual(['here', ['here']]);
    expect([lost, rejected, lostList].map((ask) => ask.mock.calls.length)).toEqual([2, 1, 2]);
  } finally {
    // Has to run even if an expectation fails, as other tests wait for real timers.
    vi.useRealTimers();
  }
});

test('pauses polling while the page is hidden, and requests immediately when it returns', async () => {
  vi.useFakeTimers();
  let isSeen = true;
  setDependenciesForTests('http://127.0.0.1:9', { usePageActive: () => isSeen });
  const ask = vi.fn(() => of('price'));
  const { rerender } = renderHook(() => useQuery({ key: ['live'], queryFn: ask, refetchInterval: 5000 }));
  const askedAfter = async (time: number) => {
    // Clears the calls but keeps the answer, so each result counts the requests of its own time
    // span. The first span thus leaves out the request sent on mounting, and has just the poll at
    // 5000 ms.
    ask.mockClear();
    await act(() => vi.advanceTimersByTimeAsync(time));
    return ask.mock.calls.length;
  };
  // React doesn't notice a change of the variable. The hooks read it again when they are rendered.
  const setSeen = (to: boolean) => {
    isSeen = to;
    rerender();
  };
  expect(await askedAfter(5500)).toBe(1);
  setSeen(false);
  expect(await askedAfter(minute)).toBe(0);
  setSeen(true);
  // No time has passed since the count of 0, so this request comes from the return itself: after a
  // minute, the response is older than the interval of 5000 ms.
  expect(ask).toHaveBeenCalledOnce();
  expect(await askedAfter(5500)).toBe(1);
  vi.useRealTimers();
});

test('a page that becomes visible again requests its outdated data, and shows the last response meanwhile', async () => {
  let isSeen = true;
  setDependenciesForTests('http://127.0.0.1:9', { usePageActive: () => isSeen });
  const next = new Subject<string>();
  const ask = vi.fn((): Observable<string> => of('no deposit yet'));
  const askForCoins = vi.fn(() => of('coins'));
  const askForPayments = vi.fn(() => of('pending'));
  const { result, rerender } = renderHook(() => ({
    state: useQuery({ key: ['state of the offer'], queryFn: ask }),
    coins: useQuery({ key: ['coins of the offer'], queryFn: askForCoins, staleTime: minute }),
    payments: usePages({
      key: ['payments'],
      queryFn: askForPayments,
      initialPageParam: 1,
      getNextPageParam: () => undefined,
    }),
  }));
  await waitFor(() => expect(result.current.state.data).toBe('no deposit yet'));
  ask.mockReturnValue(next);
  askForPayments.mockReturnValue(of('settled'));
  isSeen = false;
  rerender();
  // Makes the responses seem 5 seconds old during the return. That exceeds the default stale time
  // of 1000 ms, but not the minute given for `coins`, hence 2, 1 and 2 requests. The list is
  // requested as it has a single page; with more, its age wouldn't count.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 5000);
  isSeen = true;
  rerender();
  clock.mockRestore();
  expect([ask, askForCoins, askForPayments].map(({ mock }) => mock.calls.length)).toEqual([2, 1, 2]);
  expect(result.current.state).toMatchObject({ data: 'no deposit yet', isLoading: false });
  act(() => {
    next.next('deposited');
    next.complete();
  });
  await waitFor(() => expect(result.current.state.data).toBe('deposited'));
  await waitFor(() => expect(result.current.payments.data).toEqual(['settled']));
});

test('removes cached data when the user changes, and requests it for the next one', async () => {
  let user = 'Ann';
  const late = new Subject<string>();
  const name: ServerQuery<string> = { key: ['name'], queryFn: () => of(user) };
  const shown: unknown[] = [];
  const { result } = renderHook(() => {
    // `keepPreviousData` would show the last response after a change of key, and a new user
    // changes the key, too. `shown` records every render, so even a brief glimpse of Ann's data
    // would be found.
    const query = useQuery({ ...name, keepPreviousData: true });
    shown.push(query.data);
    return query;
  });
  const waiting = renderHook(() =>
    useQuery<string>({ key: ['mail'], queryFn: () => (user === 'Ann' ? late : NEVER) }),
  );
  await waitFor(() => expect(result.current.data).toBe('Ann'));

  user = 'Bob';
  shown.length = 0;
  act(notifyUserChange);
  // The request for Ann is cancelled.
  expect(late.observed).toBe(false);
  await waitFor(() => expect(result.current.data).toBe('Bob'));
  expect(shown).not.toContain('Ann');
  expect(waiting.result.current.data).toBeUndefined();
});

test('loads a list page by page until its end', async () => {
  // Page 1 names 2 as the next cursor. Page 2 names none, which ends the list.
  const ask = (page: number) => of({ rows: [page], next: page < 2 ? page + 1 : undefined });
  const { result } = renderHook(() =>
    usePages({ key: ['history'], queryFn: ask, initialPageParam: 1, getNextPageParam: ({ next }) => next }),
  );
  await waitFor(() => expect(result.current.hasNextPage).toBe(true));
  await act(() => result.current.fetchNextPage());
  await waitFor(() => expect(result.current.data?.flatMap(({ rows }) => rows)).toEqual([1, 2]));
  expect(result.current.hasNextPage).toBe(false);
});

const timeoutError = { code: 'ECONNABORTED', isUnknown: true };
/** Options of `usePages` for a list whose only page is the response of this query. */
const asPages = <Answer,>({ key, queryFn }: ServerQuery<Answer>) => ({
  key,
  queryFn: () => queryFn(),
  initialPageParam: 1,
  getNextPageParam: () => undefined,
});

test.each([
  ['a query', (query: ServerQuery<string>) => useQuery(query)],
  ['a list', (query: ServerQuery<string>) => usePages(asPages(query))],
])('%s keeps its error during a refetch, but not for another key or user', async (name, useIt) => {
  let answer = new Subject<string>();
  // A subject can't be used again after an error, so each request gets a new one, and `answer` is
  // that of the latest request.
  const query = { key: ['stays failed', name], queryFn: () => (answer = new Subject()) };
  const { result, rerender } = renderHook(
    ({ key }) => {
      // TanStack Query renders a view again only for changes of fields that it has read, so they
      // are read here, during the render.
      const { data, error, isLoading, refetch } = useIt({ ...query, key });
      return { data, error, isLoading, refetch };
    },
    { initialProps: query },
  );
  expect(result.current.isLoading).toBe(true);
  act(() => answer.error(timeoutError));
  await waitFor(() => expect(result.current.error).toBe(timeoutError));

  act(() => void result.current.refetch());
  await waitFor(() => expect(answer.observed).toBe(true));
  // Leaves time for a render that would wrongly drop the error while the request is pending.
  await act(() => lastValueFrom(timer(20)));
  expect(result.current).toMatchObject({ error: timeoutError, isLoading: false });
  act(() => {
    answer.next('here');
    answer.complete();
  });
  // `flat` makes both cases alike: the query has 'here' as its data, and the list has ['here'].
  await waitFor(() => expect([result.current.data].flat()).toEqual(['here']));
  expect(result.current.error).toBeNull();

  act(() => void result.current.refetch());
  act(() => answer.error(timeoutError));
  await waitFor(() => expect(result.current.error).toBe(timeoutError));
  rerender({ ...query, key: ['another key', name] });
  expect(result.current).toMatchObject({ error: null, isLoading: true });
  act(() => answer.error(timeoutError));
  await waitFor(() => expect(result.current.error).toBe(timeoutError));
  act(notifyUserChange);
  expect(result.current).toMatchObject({ error: null, isLoading: true });
});

test('views that mount while a shared query fails do not cause a refetch loop', async () => {
  const ask = vi.fn(() => timer(1).pipe(switchMap(() => throwError(() => timeoutError))));
  const query = { key: ['asked below'], queryFn: ask };
  const Below = () => <p>{useQuery(query).error ? 'failed' : 'loading'}</p>;
  // `Below` mounts once the query has failed, and may send it again. If that set `isLoading` for
  // `Above`, `Below` would unmount, and mount again after the next failure, without end.
  const Above = () => !useQuery(query).isLoading && <Below />;
  render(<Above />);
  expect(await screen.findByText('failed')).toBeTruthy();
  await act(() => lastValueFrom(timer(100)));
  expect(screen.getByText('failed')).toBeTruthy();
  // One for each view. A loop would send many more.
  expect(ask.mock.calls.length).toBeLessThanOrEqual(2);
});

test('a view that opens a failed query later shows it as loading', async () => {
  const answer = new Subject<string>();
  const ask = vi.fn((): Observable<string> => throwError(() => timeoutError));
  const first = renderHook(() => useQuery({ key: ['left'], queryFn: ask }));
  await waitFor(() => expect(first.result.current.isError).toBe(true));
  first.unmount();
  ask.mockReturnValue(answer);
  // Shortly after a failure, a new view would show its error instead of sending a request.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + minute);
  const next = renderHook(() => useQuery({ key: ['left'], queryFn: ask }));
  clock.mockRestore();
  await waitFor(() => expect(answer.observed).toBe(true));
  // Unlike a mounted view that refetches, this one hasn't shown the error itself, so it starts as
  // loading.
  expect(next.result.current).toMatchObject({ isLoading: true, error: null });
});
