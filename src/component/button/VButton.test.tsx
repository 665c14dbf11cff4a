import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { VButton, VButtonType } from './VButton';

test.each([
  [{}, 1],
  [{ disabled: true }, 0],
  [{ loading: true }, 0],
])('a tap on a button with %j calls onPress %i times', async (state, times) => {
  const onPress = vi.fn();
  render(<VButton text="Buy" onPress={onPress} {...state} />);
  // `pointerEventsCheck: 0` also clicks buttons that ignore the pointer.
  await userEvent.click(screen.getByRole('button', { name: 'Buy' }), { pointerEventsCheck: 0 });
  expect(onPress).toHaveBeenCalledTimes(times);
});

test('a close button without text has an accessible name', () => {
  render(<VButton type={VButtonType.close} text="" />);
  expect(screen.getByRole('button', { name: 'Close' })).toBeTruthy();
});
