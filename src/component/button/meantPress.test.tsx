/*
 * Taps named buttons at chosen places and checks which presses reach `onPress`, after
 * `restLastPress` and after a row is removed. The steps share one clock and one last pressed
 * place, so their order matters.
 */
import { createEvent, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { restLastPress } from './meantPress';
import { TouchableOpacity } from './TouchableOpacity';

/**
 * `pageY` is fixed, so the distance between two taps is the difference of their `pageX`.
 */
const tap = (name: string, pageX: number) => {
  const button = screen.getByRole('button', { name });
  fireEvent(button, Object.assign(createEvent.click(button), { pageX, pageY: 9 }));
};

test('a tap counts, unless it was meant for what stood there a moment ago', async () => {
  // Only `performance` is faked, as `userEvent` waits with timers that must keep running.
  vi.useFakeTimers({ toFake: ['performance'] });
  const onPress = vi.fn();
  const List = ({ orders }: { orders: string[] }) =>
    orders.map((order) => (
      <TouchableOpacity key={order} onPress={() => onPress(order)}>
        <Text>{order}</Text>
      </TouchableOpacity>
    ));
  const pressed = () => onPress.mock.calls.splice(0).flat();
  const { rerender } = render(<List orders={['a', 'b', 'c']} />);
  tap('a', 50);
  tap('a', 50);
  expect(pressed()).toEqual(['a', 'a']);

  restLastPress();
  tap('a', 55);
  expect(pressed()).toEqual([]);
  await userEvent.click(screen.getByRole('button', { name: 'a' }));
  tap('c', 200);
  tap('a', 50);
  expect(pressed()).toEqual(['a', 'c', 'a']);

  vi.advanceTimersByTime(5000);
  // `a` was pressed last, so its removal blocks x = 50 for 750 ms, and the tap after another 1000
  // ms counts.
  rerender(<List orders={['b', 'c']} />);
  tap('b', 50);
  expect(pressed()).toEqual([]);
  vi.advanceTimersByTime(1000);
  tap('b', 50);
  expect(pressed()).toEqual(['b']);
  vi.useRealTimers();
});
