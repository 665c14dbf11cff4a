/*
 * Checks when a downward drag reloads a list. `drag` sends touch events to a row inside a
 * `ScrollView`, whose refresh control is the tested header, and each case counts the calls of
 * `onRefresh`.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { ScrollView, Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { HomePullToRefreshHeader } from './HomePullToRefreshHeader';

const drag = (element: HTMLElement, distance: { x?: number; y: number }) => {
  const at = (clientX: number, clientY: number) => {
    const touch = {
      identifier: 1,
      target: element,
      force: 1,
      clientX,
      clientY,
      pageX: clientX,
      pageY: clientY,
    };
    return { touches: [touch], changedTouches: [touch] };
  };
  fireEvent.touchStart(element, at(100, 100));
  // Moves in steps, as a finger does, so the gesture is first seen after a tenth of the way.
  for (const fraction of [0.1, 0.5, 1])
    fireEvent.touchMove(element, at(100 + fraction * (distance.x ?? 0), 100 + fraction * distance.y));
  fireEvent.touchEnd(element, { ...at(0, 0), touches: [] });
};

test.each([
  ['far enough at the top', { y: 200 }, 0, 1],
  ['a little', { y: 40 }, 0, 0],
  ['sideways', { x: 200, y: 150 }, 0, 0],
  ['while scrolled down', { y: 200 }, 50, 0],
])('pulling a list $0 reloads it $3 times', (_how, distance, scrollTop, times) => {
  const onRefresh = vi.fn();
  render(
    <ScrollView
      testID="list"
      refreshControl={<HomePullToRefreshHeader refreshing={false} onRefresh={onRefresh} />}
    >
      <Text>Row</Text>
    </ScrollView>,
  );
  // Set before the drag: only a list at its top may be pulled.
  screen.getByTestId('list').scrollTop = scrollTop;
  drag(screen.getByText('Row'), distance);
  expect(onRefresh).toHaveBeenCalledTimes(times);
});
