/*
 * Checks that a list whose end is in view from the beginning still gets its next page once the
 * running load is over. The mocked `FlashList` reports its end a single time, on mounting, when
 * the state is still a loading one. `RefreshFlatList` therefore has to act later, when a rerender
 * brings `Idle`.
 */
import type { FlashListProps } from '@shopify/flash-list';
import { render } from '@testing-library/react';
import { useEffect, useEffectEvent } from 'react';
import { expect, test, vi } from 'vitest';
import { RefreshFlatList } from './RefreshFlatList';
import { RefreshState } from './RefreshState';

/** Simulates a short list, whose end is visible immediately and reported once. */
vi.mock('@shopify/flash-list', () => {
  const FlashList = ({ onEndReached }: FlashListProps<string>) => {
    // As an effect event, `notify` can stay out of the dependencies, so the effect runs on
    // mounting only.
    const notify = useEffectEvent(() => onEndReached?.());
    useEffect(() => notify(), []);
    return null;
  };
  return { default: { FlashList } };
});

test.each([RefreshState.HeaderRefreshing, RefreshState.FooterRefreshing])(
  "loads the next page after state %s if the rows don't fill the screen",
  (loading) => {
    const onFooterRefresh = vi.fn();
    const list = (refreshState: RefreshState) => (
      <RefreshFlatList {...{ refreshState, onFooterRefresh, data: ['A', 'B'] }} renderItem={() => null} />
    );
    const { rerender } = render(list(loading));
    expect(onFooterRefresh).not.toHaveBeenCalled();
    rerender(list(RefreshState.Idle));
    expect(onFooterRefresh).toHaveBeenCalledTimes(1);
  },
);

test('loads the next page with the latest callback', () => {
  // Each render passes a callback with its own page name, so an outdated callback would show up as
  // 'first'.
  const requestedPages: string[] = [];
  const list = (refreshState: RefreshState, page: string) => (
    <RefreshFlatList
      {...{ refreshState, data: ['A', 'B'] }}
      onFooterRefresh={() => requestedPages.push(page)}
      renderItem={() => null}
    />
  );
  const { rerender } = render(list(RefreshState.HeaderRefreshing, 'first'));
  rerender(list(RefreshState.Idle, 'second'));
  expect(requestedPages).toEqual(['second']);
});
