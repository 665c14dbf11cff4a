/*
 * Renders list components and checks what a user can read and press in different loading states.
 * `show` mounts a `RefreshFlatList` with mock callbacks and returns these, so that a test can tell
 * which end of the list was asked to load. Tests that need other props or a change of state render
 * their own list.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { ParamsList } from '@/component/row/ParamsList';
import { RefreshList } from '@/component/spare/lists';
import { RefreshFlatList } from './RefreshFlatList';
import { RefreshState } from './RefreshState';

const show = (refreshState: RefreshState, data: string[] = []) => {
  const onHeaderRefresh = vi.fn();
  const onFooterRefresh = vi.fn();
  render(
    <RefreshFlatList
      {...{ data, refreshState, onHeaderRefresh, onFooterRefresh }}
      renderItem={({ item }) => <Text>{item}</Text>}
      ListHeaderComponent={<Text>My orders</Text>}
    />,
  );
  return { onHeaderRefresh, onFooterRefresh };
};

test('an empty list shows whether it is loading, empty or failed', async () => {
  // The three lists of this test stay on the page together, so each query below has to match in
  // just one of them.
  show(RefreshState.HeaderRefreshing);
  expect(screen.getByRole('status', { name: 'Loading' })).toBeTruthy();
  show(RefreshState.EmptyData);
  expect(screen.getByText('Nothing here yet')).toBeTruthy();
  const { onHeaderRefresh } = show(RefreshState.Failure);
  await userEvent.click(screen.getByRole('button', { name: 'Try again' }));
  // Without rows there is no further page to retry, so the button loads the list from its start.
  expect(onHeaderRefresh).toHaveBeenCalledTimes(1);
  // The header stays visible in each of the three lists.
  expect(screen.getAllByText('My orders')).toHaveLength(3);
});

test('after an error, the next page is loaded only on request', async () => {
  const { onHeaderRefresh, onFooterRefresh } = show(RefreshState.Failure, ['A', 'B']);
  // Merely showing a failed list must not request anything, or a failing page could be requested
  // over and over.
  expect(onFooterRefresh).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('button', { name: /Tap to try again/ }));
  // With rows present, the same state retries the next page instead, and reloading from the top
  // has its own button.
  expect(onFooterRefresh).toHaveBeenCalledTimes(1);
  await userEvent.click(screen.getByRole('button', { name: 'Refresh' }));
  expect(onHeaderRefresh).toHaveBeenCalledTimes(1);
});

test('a list without pages reloads its rows after an error', async () => {
  const onHeaderRefresh = vi.fn();
  render(
    <RefreshFlatList
      data={['A']}
      refreshState={RefreshState.Failure}
      onHeaderRefresh={onHeaderRefresh}
      renderItem={({ item }) => <Text>{item}</Text>}
    />,
  );
  // Without `onFooterRefresh`, the button below the rows has to fall back to the header callback.
  await userEvent.click(screen.getByRole('button', { name: /Tap to try again/ }));
  expect(onHeaderRefresh).toHaveBeenCalledTimes(1);
});

test('reloading is shown above the rows, not below', async () => {
  // The load functions do nothing, so the test plays the request itself by switching
  // `dataFetching`.
  const list = (dataFetching: boolean) => (
    <RefreshList
      data={['A', 'B']}
      renderItem={({ item }) => <Text>{item}</Text>}
      getLatestData={() => {}}
      getNextPageData={() => {}}
      dataFetching={dataFetching}
    />
  );
  const { rerender } = render(list(false));
  // The list shows its indicator where the user has last requested rows: at the top after a refresh.
  await userEvent.click(screen.getByRole('button', { name: 'Refresh' }));
  // Rerendering keeps the mounted component and its state, so the press before it can still decide
  // where the indicator appears.
  rerender(list(true));
  expect(screen.getByRole('button', { name: 'Refresh', busy: true })).toBeTruthy();
  expect(screen.queryByText(/Loading more/)).toBeNull();
});

test('shows "--" for missing values, or hides their row', () => {
  const data = [
    { title: 'Price', value: '1,000' },
    { title: 'Fee', value: undefined },
    { title: 'Memo', value: '' },
  ];
  const { rerender } = render(<ParamsList data={data} />);
  // The parent's text joins title and value, which ties the dashes to this row; the one for the
  // memo is without a value too.
  expect(screen.getByText('Fee').parentElement?.textContent).toBe('Fee--');
  rerender(<ParamsList omitEmpty data={data} />);
  expect(screen.getByText('1,000')).toBeTruthy();
  // An undefined value and an empty one both remove the row, title included.
  expect(screen.queryByText(/Fee|Memo/)).toBeNull();
});
