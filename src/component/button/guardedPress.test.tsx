import { createEvent, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { blockLastPress, useBlockLastPress } from './guardedPress';
import { TapGuard } from './TapGuard';
import { TouchableOpacity } from './TouchableOpacity';

const tap = (name: string, pageX: number) => {
  const button = screen.getByRole('button', { name });
  fireEvent(button, Object.assign(createEvent.click(button), { pageX, pageY: 9 }));
};

afterEach(() => void vi.useRealTimers());

test('ignores a tap that was aimed at what was there a moment ago', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const onPress = vi.fn();
  const List = ({ orders }: { orders: string[] }) =>
    orders.map((order) => (
      <TouchableOpacity key={order} onPress={() => onPress(order)}>
        <Text>{order}</Text>
      </TouchableOpacity>
    ));
  /** Returns the presses since the last call. */
  const pressed = () => onPress.mock.calls.splice(0).flat();
  const { rerender } = render(<List orders={['a', 'b', 'c']} />);
  tap('a', 50);
  tap('a', 50);
  expect(pressed()).toEqual(['a', 'a']);

  blockLastPress();
  // Only the last pressed position is blocked, not other positions or the keyboard. Like the keyboard, `userEvent` presses
  // without a position.
  tap('a', 55);
  expect(pressed()).toEqual([]);
  await userEvent.click(screen.getByRole('button', { name: 'a' }));
  tap('c', 200);
  // Works again, as the last pressed position is now that of "c".
  tap('a', 50);
  expect(pressed()).toEqual(['a', 'c', 'a']);

  // The row that was pressed last disappears, and another one takes its place.
  vi.advanceTimersByTime(5000);
  rerender(<List orders={['b', 'c']} />);
  // Each ignored tap extends the blocking, which lasts 750 ms.
  for (let taps = 0; taps < 4; taps++) {
    tap('b', 50);
    vi.advanceTimersByTime(450);
  }
  expect(pressed()).toEqual([]);
  vi.advanceTimersByTime(1000);
  tap('b', 50);
  expect(pressed()).toEqual(['b']);
});

test('buttons that have just appeared or moved ignore taps', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const sell = vi.fn();
  const at = (place: string) => (
    <TapGuard positionKey={place}>
      <TouchableOpacity onPress={sell}>
        <Text>Sell</Text>
      </TouchableOpacity>
    </TapGuard>
  );
  const { rerender } = render(at('top'));
  // The button first appears, then moves, so it is tapped at another position.
  for (const [index, place] of ['top', 'lower'].entries()) {
    rerender(at(place));
    // Too early: taps are ignored for 400 ms.
    vi.advanceTimersByTime(200);
    tap('Sell', 500 + 100 * index);
    expect(sell).toHaveBeenCalledTimes(index);
    vi.advanceTimersByTime(300);
    tap('Sell', 500 + 100 * index);
    expect(sell).toHaveBeenCalledTimes(index + 1);
  }
});

test('after a sheet has closed, the page below ignores only the second half of a double tap', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const pressed: string[] = [];
  const Button = ({ name }: { name: string }) => (
    <TouchableOpacity onPress={() => pressed.push(name)}>
      <Text>{name}</Text>
    </TouchableOpacity>
  );
  const Sheet = ({ isLeaving = false }) => {
    useBlockLastPress(isLeaving);
    return <Button name="Cancel" />;
  };
  const { rerender } = render(<Sheet />);
  vi.advanceTimersByTime(2000);
  tap('Cancel', 50);
  rerender(<Sheet isLeaving />);
  // After a sheet, the position is blocked for only 400 ms instead of 750.
  vi.advanceTimersByTime(200);
  rerender(<Button name="Buy" />);
  tap('Buy', 50);
  expect(pressed).toEqual(['Cancel']);
  vi.advanceTimersByTime(450);
  tap('Buy', 50);
  expect(pressed).toEqual(['Cancel', 'Buy']);
});

test('ignores a second press by a screen reader on the button that has opened a sheet, but not repeated keys', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const pressed: string[] = [];
  /** Stands for an opened sheet, which blocks the last press when it appears. */
  const Sheet = () => {
    useBlockLastPress();
    return null;
  };
  const Page = ({ isOpen = false }) => (
    <>
      {['More', '1'].map((name) => (
        <TouchableOpacity key={name} onPress={() => pressed.push(name)}>
          <Text>{name}</Text>
        </TouchableOpacity>
      ))}
      {isOpen && <Sheet />}
    </>
  );
  const { rerender } = render(<Page />);
  /** Presses without a position, like a screen reader or keyboard. */
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
  press('1');
  press('1');
  press('More');
  rerender(<Page isOpen />);
  vi.advanceTimersByTime(300);
  press('More');
  expect(pressed).toEqual(['1', '1', 'More']);
  // The button works again as soon as the sheet has closed, without a further delay.
  rerender(<Page />);
  press('More');
  expect(pressed).toEqual(['1', '1', 'More', 'More']);
});
