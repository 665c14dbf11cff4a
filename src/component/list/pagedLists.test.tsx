import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { defer, delay, type Observable, of, throwError } from 'rxjs';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { joinPaged } from './joinPaged';
import { PagedList } from './PagedList';
import { PagedRows } from './PagedRows';
import { type ListPage, only, type Paged, since, useAllPages, usePagedList } from './usePagedList';

let count = 0;
const refusal = { code: 1, message: 'No' };

/** Pages of numbers; those that are called "no" are refused once. */
const serve = (...pages: (readonly number[] | 'no')[]) => {
  const left = [...pages];
  const key = ['pagedLists', (count += 1)];
  const ask = vi.fn((page = 0): Observable<ListPage<number, number>> =>
    defer(() => {
      const rows = left[page] ?? [];
      if (rows !== 'no') return of({ rows, next: page + 1 < pages.length ? page + 1 : undefined });
      left[page] = [100 + page];
      return throwError(() => refusal);
    }).pipe(delay(1)),
  );
  return { key, ask };
};
type Served = ReturnType<typeof serve>;

describe('the hook', () => {
  test('keeps what has come when a further page fails, and asks for that page again', async () => {
    const { key, ask } = serve([1, 2], 'no', [3]);
    const { result } = renderHook(() => usePagedList<number, number>({ key, ask }));
    expect(result.current).toMatchObject({ listData: undefined, refreshing: true, hasMore: false });
    await waitFor(() => expect(result.current.listData).toEqual([1, 2]));
    act(() => result.current.loadMore());
    await waitFor(() => expect(result.current.error).toBe(refusal));
    expect(result.current).toMatchObject({ listData: [1, 2], hasMoreFailed: true, hasMore: true });
    act(() => result.current.loadMore());
    await waitFor(() => expect(result.current.listData).toEqual([1, 2, 101]));
    act(() => result.current.loadMore());
    await waitFor(() => expect(result.current.hasMore).toBe(false));
    act(() => result.current.loadMore());
    expect(ask.mock.calls).toEqual([[undefined], [1], [1], [2]]);
  });

  test('reads on to the end where the whole is needed, and no further than a page that fails', async () => {
    const { key, ask } = serve([1], [2], 'no', [4]);
    const { result } = renderHook(() => useAllPages(usePagedList<number, number>({ key, ask })));
    await waitFor(() => expect(result.current).toMatchObject({ listData: [1, 2], hasMoreFailed: true }));
    expect(ask).toHaveBeenCalledTimes(3);
    act(() => result.current.loadMore());
    await waitFor(() => expect(result.current).toMatchObject({ listData: [1, 2, 102, 4], hasMore: false }));
  });

  test('stays the same while nothing has changed', async () => {
    const { key, ask } = serve([1]);
    const { result, rerender } = renderHook(() => usePagedList<number, number>({ key, ask }));
    await waitFor(() => expect(result.current.listData).toEqual([1]));
    const before = result.current;
    rerender();
    expect(result.current).toBe(before);
  });
});

test('several lists are one by time: what may still get something before it waits', async () => {
  const [first, second] = [serve([9, 7], [3]), serve([8, 2])];
  const { result } = renderHook(() =>
    joinPaged([usePagedList<number, number>(first), usePagedList<number, number>(second)], Number),
  );
  expect(result.current.listData).toBeUndefined();
  await waitFor(() => expect(result.current.listData).toEqual([9, 8, 7]));
  act(() => result.current.loadMore());
  await waitFor(() => expect(result.current.listData).toEqual([9, 8, 7, 3, 2]));
  expect(result.current.hasMore).toBe(false);
});

test('a row whose time nobody tells stays below the one before it', () => {
  const idle = { pageCount: 1, hasMoreFailed: false, refreshing: false, loading: false };
  const paged = (listData: string[], hasMore: boolean): Paged<string> => ({
    ...idle,
    listData,
    hasMore,
    refresh: async () => {},
    loadMore: () => {},
  });
  const both = [paged(['9', '7 days', '3', 'lately'], true), paged(['8', 'then', '1'], false)];
  expect(joinPaged(both, Number).listData).toEqual(['9', '7 days', '8', 'then', '3', 'lately']);
});

const views = {
  'a list that fills its page': ({ pages }: { pages: Paged<number> }) => (
    <PagedList
      list={pages}
      keyExtractor={String}
      renderItem={({ item }) => <Text>{`Row ${item}`}</Text>}
      none="No rows"
    />
  ),
  'a list within a page': ({ pages }: { pages: Paged<number> }) => (
    <PagedRows pages={pages} none="No rows">
      {(row) => <Text key={row}>{`Row ${row}`}</Text>}
    </PagedRows>
  ),
};

describe.each(Object.entries(views))('%s', (_, View) => {
  const Shown = ({ served }: { served: Served }) => (
    <View pages={only(usePagedList<number, number>(served), (row) => row > 0)} />
  );

  test.each<[string, Parameters<typeof serve>, shown: string, pagesAsked: number]>([
    ['shows its rows', [[1]], 'Row 1', 1],
    ['has none', [[]], 'No rows', 1],
    ['could not be loaded', ['no'], 'This could not be loaded', 1],
    ['looks on while all rows are filtered out', [[-1], [-2], [-3], [4]], 'Row 4', 4],
    ['looks five pages far', [[-1], [], [], [], [], [], [7]], 'No rows', 6],
  ])('%s', async (_name, pages, text, asked) => {
    const served = serve(...pages);
    render(<Shown served={served} />);
    expect(screen.getByRole('status', { name: 'Loading' })).toBeTruthy();
    expect(await screen.findByText(text)).toBeTruthy();
    expect(screen.queryByRole('status', { name: 'Loading' })).toBeNull();
    expect(served.ask).toHaveBeenCalledTimes(asked);
  });

  test.each([true, false])('says why what was shown can’t go on (a further page: %s)', (hasMoreFailed) => {
    const error = { code: 40_011, message: 'Too many requests' };
    const nothing = async () => {};
    const failed = { listData: [1], pageCount: 1, error, hasMoreFailed, hasMore: hasMoreFailed };
    render(
      <View pages={{ ...failed, refreshing: false, loading: false, refresh: nothing, loadMore: nothing }} />,
    );
    expect(screen.getByText('Row 1')).toBeTruthy();
    expect(screen.getByText('Too many requests Code: 40011')).toBeTruthy();
  });

  test('its user sends it further, and tries again what has failed', async () => {
    render(<Shown served={serve('no')} />);
    await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
    expect(await screen.findByText('Row 100')).toBeTruthy();

    render(<Shown served={serve([], [], [], [], [], [], [8])} />);
    await userEvent.click(await screen.findByRole('button', { name: 'Show more' }));
    expect(await screen.findByText('Row 8')).toBeTruthy();
  });
});

test('a list within a page says where it ends, a single page only where that is wanted', async () => {
  const Shown = ({ served, ...more }: { served: Served; tellsEnd?: boolean }) => (
    <PagedRows pages={usePagedList<number, number>(served)} none="No rows" {...more}>
      {(row) => <Text key={row}>{`Row ${row}`}</Text>}
    </PagedRows>
  );
  const served = serve([1]);
  const { rerender } = render(<Shown served={served} />);
  await screen.findByText('Row 1');
  expect(screen.queryByText("That's all")).toBeNull();
  rerender(<Shown served={served} tellsEnd />);
  expect(screen.getByText("That's all")).toBeTruthy();
  rerender(<Shown served={serve([1], [2])} />);
  const more = await screen.findByRole('button', { name: 'Show more' });
  expect(screen.queryByText("That's all")).toBeNull();
  await userEvent.click(more);
  expect(await screen.findByText("That's all")).toBeTruthy();
});

test('a long list draws what is near the screen, and reads on by itself until it is filled', async () => {
  const pages = Array.from({ length: 12 }, (_, page) =>
    Array.from({ length: 10 }, (_row, row) => page * 10 + row),
  );
  const { key, ask } = serve(...pages);
  const Long = () => (
    <PagedRows isLong pages={usePagedList<number, number>({ key, ask })} none="Nothing">
      {(row) => <Text key={row}>{`Row ${row}`}</Text>}
    </PagedRows>
  );
  vi.spyOn(document.documentElement, 'clientHeight', 'get').mockReturnValue(800);
  act(() => void window.dispatchEvent(new Event('resize')));
  onTestFinished(() => {
    vi.restoreAllMocks();
    window.dispatchEvent(new Event('resize'));
  });
  render(<Long />);
  // Rows have no height here: one is supposed.
  await screen.findByText('Row 19');
  await new Promise((resolve) => setTimeout(resolve, 800));
  expect(ask.mock.calls.length).toBeLessThan(6);
  expect(screen.queryByText('Row 40')).toBeNull();
});

test('from a date on, older rows are neither shown nor read', () => {
  const list = { listData: [5, 4, 3], hasMore: true } as unknown as Paged<number>;
  const timeOf = (row: number) => row;
  expect(since(list, timeOf, 4)).toMatchObject({ listData: [5, 4], hasMore: false });
  expect(since(list, timeOf, 3)).toMatchObject({ listData: [5, 4, 3], hasMore: true });
  expect(since(list, timeOf)).toBe(list);
});
