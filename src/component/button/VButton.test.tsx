/*
 * Checks which states of a button swallow a tap, how a button without text is named, and when a
 * `ButtonRow` keeps a button mounted.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { ButtonRow } from './ButtonRow';
import { VButton, VButtonType } from './VButton';

// The query by name works in all three cases, as `loading` adds a ring but keeps the text.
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

// The row's keys leave out digits, dots, commas and spaces. Both amounts give "SellforUSDT", so
// React keeps the element, while "Next" is a new key and mounts another one.
test('a button is only replaced if more than the amount in its text changes', () => {
  const { rerender } = render(<ButtonRow actions={[{ text: 'Sell for 1,000 USDT' }]} />);
  const button = screen.getByRole('button');
  rerender(<ButtonRow actions={[{ text: 'Sell for 999.5 USDT' }]} />);
  expect(screen.getByRole('button')).toBe(button);
  rerender(<ButtonRow actions={[{ text: 'Next' }]} />);
  expect(screen.getByRole('button')).not.toBe(button);
});
