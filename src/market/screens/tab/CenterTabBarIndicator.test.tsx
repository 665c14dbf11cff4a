import { render } from '@testing-library/react';
import { Animated } from 'react-native';
import { expect, test, vi } from 'vitest';
import { CenterTabBarIndicator } from './CenterTabBarIndicator';

const draw = (widths: number[]) => {
  const position = new Animated.Value(0);
  const interpolate = vi.spyOn(position, 'interpolate');
  const view = (tabWidths: number[]) => (
    <CenterTabBarIndicator
      width={8}
      getTabWidth={(index) => tabWidths[index] ?? 0}
      navigationState={{ routes: widths }}
      position={position}
    />
  );
  const page = render(view(widths));
  return {
    /** Distance of the line from the start, for each selected tab. */
    positions: () => interpolate.mock.lastCall?.[0].outputRange,
    opacity: () => (page.container.firstElementChild as HTMLElement).style.opacity,
    measure: (tabWidths: number[]) => page.rerender(view(tabWidths)),
  };
};

test('centres the line under each tab', () => {
  // The start of each tab, and half of the space next to the line, which is 8 pixels wide.
  expect(draw([40, 61, 20]).positions()).toEqual([16, 66.5, 107]);
  // An interpolation needs at least two values.
  expect(draw([40]).positions()).toEqual([16, 16]);
});

test('appears once the first tab has a width, and stays visible', () => {
  const line = draw([0, 0]);
  expect(line.opacity()).toBe('0');
  line.measure([40, 40]);
  expect(line.opacity()).toBe('1');
  line.measure([0, 0]);
  expect(line.opacity()).toBe('1');
});
