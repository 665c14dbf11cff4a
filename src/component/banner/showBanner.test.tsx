/*
 * Shows notices through `showBanner` in a rendered `OverlayHost` and checks what removes them: a
 * press, a change of user, a touch elsewhere or the passing of time. Time is controlled in two
 * ways: one test sets the clock that `performance.now` reports, while the last two run fake
 * timers. Both replace globals, so those tests put the real ones back at their end.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { notifyUserChange } from '@/network/user/userChange';
import { showBanner } from './showBanner';

test('a notice opens its page, and disappears when the user changes', async () => {
  render(<OverlayHost />);
  const onPress = vi.fn();
  act(() => showBanner({ id: '1', type: 'push', title: 'BTC is above 100,000', onPress }));
  await userEvent.click(screen.getByText('BTC is above 100,000'));
  expect(onPress).toHaveBeenCalledOnce();
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());

  act(() => showBanner({ id: '2', type: 'push', title: 'ETH is below 1,000' }));
  // Proves that the second notice was there, so that its absence after the user change means
  // something.
  expect(screen.getByRole('alert')).toBeTruthy();
  act(notifyUserChange);
  expect(screen.queryByRole('alert')).toBeNull();
});

test('a notice with an action button opens its page only by that button', async () => {
  render(<OverlayHost />);
  const onPress = vi.fn();
  const action = 'See your BTC';
  // `isDone` marks a confirmation. The `type` doesn't change how a notice looks.
  act(() => showBanner({ id: '1', type: 'done', isDone: true, title: 'Bought 0.1 BTC', action, onPress }));
  // Pressing the text must do nothing here, unlike in the first test, where no `action` was given.
  await userEvent.click(screen.getByText('Bought 0.1 BTC'));
  expect(onPress).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('button', { name: action }));
  expect(onPress).toHaveBeenCalledOnce();
});

test('a notice gives way to the first touch elsewhere, once the user can have seen it', async () => {
  // The clock stands still at 5000, so the first click on Back comes 0 ms after the notice
  // appeared and must not close it.
  const now = vi.spyOn(performance, 'now').mockReturnValue(5000);
  render(
    <>
      <button type="button">Back</button>
      <OverlayHost />
    </>,
  );
  const back = screen.getByRole('button', { name: 'Back' });
  act(() => showBanner({ id: '1', type: 'done', isDone: true, title: 'Bought 0.1 BTC' }));
  // The second half of a double tap.
  await userEvent.click(back);
  // Now 2000 ms have passed. A touch on the notice itself still leaves it open, and only the next
  // one on Back removes it.
  now.mockReturnValue(7000);
  await userEvent.click(screen.getByText('Bought 0.1 BTC'));
  expect(screen.getByRole('alert')).toBeTruthy();
  await userEvent.click(back);
  expect(screen.queryByRole('alert')).toBeNull();
  now.mockRestore();
});

test('a notice stays while its button has the focus', () => {
  // `userEvent` waits on timers between its steps and would hang with fake ones, so the focus is
  // moved directly on the element.
  vi.useFakeTimers();
  render(<OverlayHost />);
  act(() => showBanner({ id: '1', type: 'done', title: 'Bought 0.1 BTC', action: 'See your BTC' }));
  const button = screen.getByRole('button', { name: 'See your BTC' });
  act(() => button.focus());
  // Far longer than the notice lasts without focus: once the button is blurred, 2 seconds are
  // enough to remove it.
  act(() => vi.advanceTimersByTime(20_000));
  expect(screen.getByRole('alert')).toBeTruthy();
  act(() => button.blur());
  act(() => vi.advanceTimersByTime(2000));
  expect(screen.queryByRole('alert')).toBeNull();
  vi.useRealTimers();
});

test('after the user has closed a notice, the next one still disappears after its time', () => {
  vi.useFakeTimers();
  render(<OverlayHost />);
  act(() => {
    showBanner({ id: '1', type: 'done', title: 'Bought 0.1 BTC' });
    showBanner({ id: '2', type: 'done', title: 'Sold 0.2 BTC' });
  });
  // Both notices have a close button, so the label must also match the title to find the second
  // one.
  const button = screen.getByRole('button', { name: /close.*Sold/i });
  // The focused button vanishes together with its notice, so a blur may never be reported. A pause
  // that waited for one would keep the first notice open for good.
  act(() => button.focus());
  act(() => button.click());
  expect(screen.getAllByRole('alert')).toHaveLength(1);
  act(() => vi.advanceTimersByTime(10_000));
  expect(screen.queryByRole('alert')).toBeNull();
  vi.useRealTimers();
});
