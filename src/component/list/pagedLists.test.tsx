/*
 * Checks loading, merging, filtering and showing lists that come page by page, without a server.
 * `serve` makes a query key and a mocked request function from pages in memory; `usePagedList`
 * turns them into list state, which the tests read directly or pass on to `PagedList` and
 * `PagedRows`. The mock records its calls, so the tests can compare both the rows shown and the
 * pages requested. Call `serve` outside of component bodies and hook callbacks: it makes a new key
 * each time, so a call during a render would start another list.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { defer, delay, type Observable, of, throwError } from 'rxjs';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import type { ListPage } from '@/network/query/ListPage';
import { mergePagedLists } from './mergePagedLists';
import { PagedList } from './PagedList';
import { PagedRows } from './PagedRows';
import { filterPages, type PagedListState, pagesSince, useAllPages, usePagedList } from './usePagedList';

/**
 * Numbers the query keys, so that no test finds the pages of another one in a cache.
 */
let count = 0;
const serverError = { code: 1, message: 'No' };

/** Returns pages of numbers. Pages given as "no" fail once, and then contain 100 plus their index. */
const serve = (...pages: (readonly number[] | 'no')[]) => {
  const remainingPages = [...pages];
  const key = ['pagedLists', (count += 1)];
  // The mock records the arguments as passed: the first page appears as `undefined` in its calls,
  // though `page` is 0 here.
  const requestPage = vi.fn((page = 0): Observable<ListPage<number, number>> =>
    defer(() => {
      // Runs for each subscription, not when the observable is created, so a retry finds the page
      // that replaced the failed one.
      const rows = remainingPages[page] ?? [];
      // With three pages, page 1 names 2 as next and page 2 names none, which ends the list.
      if (rows !== 'no') return of({ rows, next: page + 1 < pages.length ? page + 1 : undefined });
      remainingPages[page] = [100 + page];
      return throwError(() => serverError);
    }).pipe(delay(1)),
  );
  return { key, queryFn: requestPage };
};
type Served = ReturnType<typeof serve>;

describe('usePagedList', () => {
  test('keeps loaded rows if a further page fails, and retries that page', async () => {
    const { key, queryFn } = serve([1, 2], 'no', [3]);
    const { result } = renderHook(() => usePagedList<number, number>({ key, queryFn }));
    expect(result.current).toMatchObject({ listData: undefined, refreshing: true, hasMore: false });
    await waitFor(() => expect(result.current.listData).toEqual([1, 2]));
    act(() => result.current.loadMore());
    await waitFor(() => expect(result.current.error).toBe(serverError));
    expect(result.current).toMatchObject({ listData: [1, 2], hasNextPageFailed: true, hasMore: true });
    // After a failure `hasMore` stays true, so the same call that loads a further page also
    // repeats the failed one.
    act(() => result.current.loadMore());
    await waitFor(() => expect(result.current.listData).toEqual([1, 2, 101]));
    act(() => result.current.loadMore());
    await waitFor(() => expect(result.current.hasMore).toBe(false));
    act(() => result.current.loadMore());
    // The first page, page 1 failing, page 1 again, then page 2. The last `loadMore` adds no
    // request, as `hasMore` is false by then.
    expect(queryFn.mock.calls).toEqual([[undefined], [1], [1], [2]]);
  });

  test('`useAllPages` loads all pages, and stops after an error', async () => {
    const { key, queryFn } = serve([1], [2], 'no', [4]);
    const { result } = renderHook(() => useAllPages(usePagedList<number, number>({ key, queryFn })));
    await waitFor(() => expect(result.current).toMatchObject({ listData: [1, 2], hasNextPageFailed: true }));
    // Pages 0, 1 and 2. Without the check of `hasNextPageFailed`, the effect would request the
    // failed page again by itself.
    expect(queryFn).toHaveBeenCalledTimes(3);
    // One request by hand clears the error; the effect then loads the last page without another
    // call.
    act(() => result.current.loadMore());
    await waitFor(() => expect(result.current).toMatchObject({ listData: [1, 2, 102, 4], hasMore: false }));
  });

  test('keeps its identity while nothing changes', async () => {
    const { key, queryFn } = serve([1]);
    const { result, rerender } = renderHook(() => usePagedList<number, number>({ key, queryFn }));
    await waitFor(() => expect(result.current.listData).toEqual([1]));
    // `usePagedResult` memoizes its object. A new one for each render would also bring a new
    // `loadMore`, and run the effects that depend on it again.
    const before = result.current;
    rerender();
    expect(result.current).toBe(before);
  });
});

test('merges lists by time, and holds back rows that others may precede', async () => {
  const [first, second] = [serve([9, 7], [3]), serve([8, 2])];
  const { result } = renderHook(() =>
    mergePagedLists([usePagedList<number, number>(first), usePagedList<number, number>(second)], Number),
  );
  expect(result.current.listData).toBeUndefined();
  // The first list may still contain rows between 7 and 2.
  await waitFor(() => expect(result.current.listData).toEqual([9, 8, 7]));
  // The second list is complete, so only the first one has a page to load. Its 3 belongs before
  // the 2 that was held back.
  act(() => result.current.loadMore());
  await waitFor(() => expect(result.current.listData).toEqual([9, 8, 7, 3, 2]));
  expect(result.current.hasMore).toBe(false);
});

test('keeps a row without a time below the previous one', () => {
  const idle = { pageCount: 1, hasNextPageFailed: false, refreshing: false, loading: false };
  const paged = (listData: string[], hasMore: boolean): PagedListState<string> => ({
    ...idle,
    listData,
    hasMore,
    refresh: async () => {},
    loadMore: () => {},
  });
  // Only texts that are numbers have a time. "1" is held back, as the first list may still contain later rows.
  const lists = [paged(['9', '7 days', '3', 'lately'], true), paged(['8', 'then', '1'], false)];
  // `Number` gives NaN for three texts, and each stays behind the row it followed: "7 days" behind
  // 9, "then" behind 8, "lately" behind 3.
  expect(mergePagedLists(lists, Number).listData).toEqual(['9', '7 days', '8', 'then', '3', 'lately']);
});

const views = {
  'a full-page list': ({ pages }: { pages: PagedListState<number> }) => (
    <PagedList
      list={pages}
      keyExtractor={String}
      renderItem={({ item }) => <Text>{`Row ${item}`}</Text>}
      emptyState="No rows"
    />
  ),
  'a list within a page': ({ pages }: { pages: PagedListState<number> }) => (
    <PagedRows pages={pages} emptyState="No rows">
      {(row) => <Text key={row}>{`Row ${row}`}</Text>}
    </PagedRows>
  ),
};

describe.each(Object.entries(views))('%s', (_, View) => {
  // Rows of zero or less are loaded but filtered out, so a page such as [-1] counts as loaded and
  // shows nothing.
  const TestList = ({ served }: { served: Served }) => (
    <View pages={filterPages(usePagedList<number, number>(served), (row) => row > 0)} />
  );

  // Each case lists the arguments of `serve`, one per page. [-1], [-2], [-3], [4] takes four
  // requests, because the search goes on until a row passes the filter.
  test.each<[string, Parameters<typeof serve>, shown: string, pagesAsked: number]>([
    ['shows its rows', [[1]], 'Row 1', 1],
    ['shows that it is empty', [[]], 'No rows', 1],
    ['shows an error', ['no'], 'This could not be loaded', 1],
    ['loads further pages while all rows are filtered out', [[-1], [-2], [-3], [4]], 'Row 4', 4],
    // The first page, and five more. The list isn't known to be empty then.
    ['stops after five pages without rows', [[-1], [], [], [], [], [], [7]], 'Show more', 6],
  ])('%s', async (_name, pages, text, requestCount) => {
    const served = serve(...pages);
    render(<TestList served={served} />);
    expect(screen.getByRole('status', { name: 'Loading' })).toBeTruthy();
    expect(await screen.findByText(text)).toBeTruthy();
    expect(screen.queryByRole('status', { name: 'Loading' })).toBeNull();
    // An error or an unfinished search must not be reported as an empty list.
    expect(screen.queryAllByText('No rows')).toHaveLength(text === 'No rows' ? 1 : 0);
    expect(served.queryFn).toHaveBeenCalledTimes(requestCount);
  });

  test.each([true, false])('shows why loading has failed (a further page: %s)', (hasNextPageFailed) => {
    const error = { code: 40_011, message: 'Too many requests' };
    const noop = async () => {};
    const failed = { listData: [1], pageCount: 1, error, hasNextPageFailed, hasMore: hasNextPageFailed };
    render(<View pages={{ ...failed, refreshing: false, loading: false, refresh: noop, loadMore: noop }} />);
    expect(screen.getByText('Row 1')).toBeTruthy();
    expect(screen.getByText('Too many requests Code: 40011')).toBeTruthy();
    // The rows are only outdated if they could not be reloaded.
    expect(screen.queryAllByText(/^This may be out of date/)).toHaveLength(hasNextPageFailed ? 0 : 1);
  });

  test('continues loading and retries on request', async () => {
    render(<TestList served={serve('no')} />);
    await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
    expect(await screen.findByText('Row 100')).toBeTruthy();

    // The first view stays mounted, so the queries see both. Six empty pages use up the automatic
    // loading; the click is needed to reach the seventh.
    render(<TestList served={serve([], [], [], [], [], [], [8])} />);
    await userEvent.click(await screen.findByRole('button', { name: 'Show more' }));
    expect(await screen.findByText('Row 8')).toBeTruthy();
  });
});

test('shows the end of a list within a page, after a single page only if requested', async () => {
  const TestList = ({ served, ...more }: { served: Served; showsListEnd?: boolean }) => (
    <PagedRows pages={usePagedList<number, number>(served)} emptyState="No rows" {...more}>
      {(row) => <Text key={row}>{`Row ${row}`}</Text>}
    </PagedRows>
  );
  const served = serve([1]);
  const { rerender } = render(<TestList served={served} />);
  await screen.findByText('Row 1');
  expect(screen.queryByText("That's all")).toBeNull();
  rerender(<TestList served={served} showsListEnd />);
  expect(screen.getByText("That's all")).toBeTruthy();
  // A new key makes the same component start over. `showsListEnd` is gone, so the end appears only
  // because a second page was loaded.
  rerender(<TestList served={serve([1], [2])} />);
  const more = await screen.findByRole('button', { name: 'Show more' });
  expect(screen.queryByText("That's all")).toBeNull();
  await userEvent.click(more);
  expect(await screen.findByText("That's all")).toBeTruthy();
});

const UnpagedNone = ({ error }: { error: unknown }) => (
  <PagedRows rows={[]} list={{ error, refetch: vi.fn<() => void>() }} emptyState="None">
    {() => null}
  </PagedRows>
);

test('a list without pages keeps its rows if a refresh fails, and offers a retry', async () => {
  const refetch = vi.fn<() => void>();
  render(
    <PagedRows rows={[1]} list={{ error: new Error('offline'), refetch }} emptyState="None">
      {(row) => <Text key={row}>Row {row}</Text>}
    </PagedRows>,
  );
  expect(screen.getByText('Row 1')).toBeTruthy();
  // `getByRole` without a name throws unless there is exactly one button, so the retry must be the
  // only one.
  await userEvent.click(screen.getByRole('button'));
  expect(refetch).toHaveBeenCalledOnce();
});

test('an earlier empty list is no result after a failed refresh', () => {
  const { rerender } = render(<UnpagedNone error={null} />);
  expect(screen.getByText('None')).toBeTruthy();
  rerender(<UnpagedNone error={serverError} />);
  expect(screen.queryByText('None')).toBeNull();
  expect(screen.getByText('This could not be loaded')).toBeTruthy();
});

test('renders only rows near the screen, and loads pages until it is filled', async () => {
  const pages = Array.from({ length: 12 }, (_, page) =>
    Array.from({ length: 10 }, (_row, row) => page * 10 + row),
  );
  const { key, queryFn } = serve(...pages);
  const Long = () => (
    <PagedRows isLong pages={usePagedList<number, number>({ key, queryFn })} emptyState="Nothing">
      {(row) => <Text key={row}>{`Row ${row}`}</Text>}
    </PagedRows>
  );
  vi.spyOn(document.documentElement, 'clientHeight', 'get').mockReturnValue(800);
  // The size is read again on `resize`, so the mocked height takes effect only after this event.
  act(() => void window.dispatchEvent(new Event('resize')));
  // Runs even if the test fails. The mock must be gone before the event, or later tests would keep
  // a window height of 800.
  onTestFinished(() => {
    vi.restoreAllMocks();
    window.dispatchEvent(new Event('resize'));
  });
  render(<Long />);
  // Rows have no height in tests. Each block of ten counts as 800 pixels, so two of them reach one screen beyond the visible one.
  await screen.findByText('Row 19');
  // Enough time to load all pages, if nothing limited it.
  await new Promise((resolve) => setTimeout(resolve, 800));
  expect(queryFn.mock.calls.length).toBeLessThan(6);
  expect(screen.queryByText('Row 40')).toBeNull();
});

test('`pagesSince` hides older rows and stops loading them', () => {
  const list = { listData: [5, 4, 3], hasMore: true } as unknown as PagedListState<number>;
  const timeOf = (row: number) => row;
  // The last row, 3, lies before 4: all later pages are older still, so `hasMore` becomes false.
  expect(pagesSince(list, timeOf, 4)).toMatchObject({ listData: [5, 4], hasMore: false });
  // Further pages may contain more rows with the start time.
  expect(pagesSince(list, timeOf, 3)).toMatchObject({ listData: [5, 4, 3], hasMore: true });
  expect(pagesSince(list, timeOf)).toBe(list);
});
