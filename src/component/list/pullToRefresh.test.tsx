import { fireEvent, render, screen } from '@testing-library/react';
import { ScrollView, Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { HomePullToRefreshHeader } from './HomePullToRefreshHeader';

const drag = (on: HTMLElement, to: { x?: number; y: number }) => {
  const at = (clientX: number, clientY: number) => {
    const touch = { identifier: 1, target: on, force: 1, clientX, clientY, pageX: clientX, pageY: clientY };
    return { touches: [touch], changedTouches: [touch] };
  };
  fireEvent.touchStart(on, at(100, 100));
  for (const share of [0.1, 0.5, 1])
    fireEvent.touchMove(on, at(100 + share * (to.x ?? 0), 100 + share * to.y));
  fireEvent.touchEnd(on, { ...at(0, 0), touches: [] });
};

test.each([
  ['far enough at the top', { y: 200 }, 0, 1],
  ['a little', { y: 40 }, 0, 0],
  ['sideways', { x: 200, y: 150 }, 0, 0],
  ['while scrolled down', { y: 200 }, 50, 0],
])('pulling a list %s reloads it %4$s times', (_how, to, scrollTop, times) => {
  const onRefresh = vi.fn();
  render(
    <ScrollView
      testID="list"
      refreshControl={<HomePullToRefreshHeader refreshing={false} onRefresh={onRefresh} />}
    >
      <Text>Row</Text>
    </ScrollView>,
  );
  screen.getByTestId('list').scrollTop = scrollTop;
  drag(screen.getByText('Row'), to);
  expect(onRefresh).toHaveBeenCalledTimes(times);
});
