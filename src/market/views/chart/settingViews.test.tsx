/*
 * Renders two small views and checks what they report or show. The sheet test records both
 * callbacks in one mock, while the hint test reads the scale from the inline style as fake time
 * advances.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { ArrowView } from '@/market/views/spare/ArrowView';
import {
  Action,
  TrelmIndicatorSettingBottomView,
} from '@/market/views/spare/TrelmIndicatorSettingBottomView';

// The second test installs fake timers; without this, a test that runs after it would wait on a
// clock that stands still.
afterEach(() => vi.useRealTimers());

test('the sheet reports changes of its switch, and whether it was confirmed or cancelled', async () => {
  const user = userEvent.setup();
  const listener = vi.fn();
  render(
    <TrelmIndicatorSettingBottomView
      title="Volume"
      value={false}
      onValueChange={listener}
      onAction={listener}
    />,
  );
  await user.click(screen.getByRole('switch', { name: 'Volume' }));
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  // Because one mock serves both props, this also checks the order of the calls.
  expect(listener.mock.calls).toEqual([[true], [Action.cancel], [Action.confirm]]);
});

test('the hint grows after half a second', async () => {
  vi.useFakeTimers();
  const { container } = render(<ArrowView text="New" />);
  const scale = () => container.querySelector<HTMLElement>('[style*="scale"]')?.style.transform;
  expect(scale()).toBe('scale(0.8)');
  // One millisecond short of the delay, so the initial scale must still apply.
  await act(() => vi.advanceTimersByTimeAsync(499));
  expect(scale()).toBe('scale(0.8)');
  // Enough time for the animation to end.
  await act(() => vi.advanceTimersByTimeAsync(3000));
  expect(scale()).toBe('scale(1)');
});
