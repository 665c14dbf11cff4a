/*
 * Checks that visibility follows the keys when rows change places: `RowVisibility` passes its
 * props to `PagedList`, and each `Row` shows in its text whether it counts as visible.
 */
import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test } from 'vitest';
import { PagedList } from './PagedList';
import { RowVisibility, useIsRowVisible } from './rowVisibility';

const Row = ({ name }: { name: string }) => <Text>{useIsRowVisible(name) ? `${name} is seen` : name}</Text>;

const List = ({ names }: { names: string[] }) => (
  <RowVisibility keys={names}>
    {(listProps) => (
      <PagedList
        list={{ listData: names, refreshing: false, refresh: () => Promise.resolve() }}
        keyExtractor={(name) => name}
        renderItem={({ item }) => <Row name={item} />}
        {...listProps}
      />
    )}
  </RowVisibility>
);

test('a new row at a visible position counts as visible', async () => {
  const { rerender } = render(<List names={['first', 'second']} />);
  await screen.findByText('first is seen');
  // The visible positions may stay the same here, so the new keys must be enough to make "new"
  // visible.
  rerender(<List names={['new', 'first']} />);
  expect(await screen.findByText('new is seen')).toBeTruthy();
  rerender(<List names={['other']} />);
  expect(await screen.findByText('other is seen')).toBeTruthy();
});
