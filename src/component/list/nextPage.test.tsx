import type { FlashListProps } from '@shopify/flash-list';
import { render } from '@testing-library/react';
import { useEffect, useEffectEvent } from 'react';
import { expect, test, vi } from 'vitest';
import { RefreshFlatList } from './RefreshFlatList';
import { RefreshState } from './RefreshState';

/** A short list: its end is in sight at once, and it says so once. */
vi.mock('@shopify/flash-list', () => {
  const FlashList = ({ onEndReached }: FlashListProps<string>) => {
    const tell = useEffectEvent(() => onEndReached?.());
    useEffect(() => tell(), []);
    return null;
  };
  return { default: { FlashList } };
});

test.each([RefreshState.HeaderRefreshing, RefreshState.FooterRefreshing])(
  'rows that come before their owner is ready (%s) and do not fill the screen are followed by the next page',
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

test('the next page is asked of the owner as it is now, not as it was at first', () => {
  const asked: string[] = [];
  const list = (refreshState: RefreshState, page: string) => (
    <RefreshFlatList
      {...{ refreshState, data: ['A', 'B'] }}
      onFooterRefresh={() => asked.push(page)}
      renderItem={() => null}
    />
  );
  const { rerender } = render(list(RefreshState.HeaderRefreshing, 'first'));
  rerender(list(RefreshState.Idle, 'second'));
  expect(asked).toEqual(['second']);
});
