import { act, createEvent, fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { blockLastPress } from '@/component/button/guardedPress';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { StableRows } from '@/component/list/StableRows';
import { change } from './change';
import { noPrecondition } from './precondition';

/** Taps a button at a position. A second tap at the same position would be ignored for a moment. */
const tap = (name: string, pageX: number) => {
  const button = screen.getByRole('button', { name });
  fireEvent(button, Object.assign(createEvent.click(button), { pageX, pageY: 9 }));
};

afterEach(() => void vi.useRealTimers());

test('a cancelled row stays for the next tap, and a tap right after rows have moved is ignored', async () => {
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout', 'clearTimeout'] });
  // Other tests have blocked presses at a later time than 0, at which the fake clock starts. This replaces that time.
  blockLastPress();
  const cancelled: string[] = [];
  const cancel = (order: string) =>
    change({
      lockKey: `order/${order}`,
      kind: 'spot.cancel',
      choice: order,
      precondition: noPrecondition('a test'),
      steps: async () => void cancelled.push(order),
    });
  const list = (orders: string[]) => (
    <StableRows>
      {orders.map((order) => (
        <TouchableOpacity key={order} onPress={() => void cancel(order)}>
          <Text>{order}</Text>
        </TouchableOpacity>
      ))}
    </StableRows>
  );
  const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));
  const names = () => screen.queryAllByRole('button').map(({ textContent }) => textContent);
  const { rerender } = render(list(['a', 'b', 'c', 'd', 'e']));
  await pass(1000);
  tap('a', 50);
  await pass(100);
  // The order is gone, but its row stays in place for a moment.
  rerender(list(['b', 'c', 'd', 'e']));
  expect(names()).toEqual(['a', 'b', 'c', 'd', 'e']);
  tap('b', 150);
  await pass(100);
  // A press by keyboard has no position. The button ignores it for a moment after the server has accepted its change.
  fireEvent.click(screen.getByRole('button', { name: 'b' }));
  await pass(10);
  expect(cancelled).toEqual(['a', 'b']);
  rerender(list(['c', 'd', 'e']));
  await pass(1000);
  expect(names()).toEqual(['c', 'd', 'e']);

  // No row was pressed recently, so the list changes at once.
  rerender(list(['d', 'e']));
  // The rows have just moved, so this tap may have been aimed at another one.
  tap('d', 350);
  expect(cancelled).toEqual(['a', 'b']);
  await pass(500);
  tap('d', 350);
  expect(cancelled).toEqual(['a', 'b', 'd']);
});
