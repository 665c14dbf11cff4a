import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { toast } from '@/component/toast/toast';
import { ToastHost } from '@/component/toast/ToastHost';
import { notifyUserChange } from '@/network/user/userChange';
import { updateSafeArea } from '@/platform/build/constants';
import { reserveReadableTop } from './readableTop';
import { showBanner } from './showBanner';

test('a notice opens its page, and disappears when the user changes', async () => {
  render(<OverlayHost />);
  const onPress = vi.fn();
  act(() => showBanner({ id: '1', type: 'push', title: 'BTC is above 100,000', onPress }));
  await userEvent.click(screen.getByText('BTC is above 100,000'));
  expect(onPress).toHaveBeenCalledOnce();
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());

  act(() => showBanner({ id: '2', type: 'push', title: 'ETH is below 1,000' }));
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
  await userEvent.click(screen.getByText('Bought 0.1 BTC'));
  expect(onPress).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('button', { name: action }));
  expect(onPress).toHaveBeenCalledOnce();
});

test('messages appear below the status bar, even if its height was unknown at start', () => {
  render(
    <>
      <OverlayHost />
      <ToastHost />
    </>,
  );
  updateSafeArea({ top: 40, bottom: 0 });
  act(() => showBanner({ id: '1', type: 'push', title: 'BTC is above 100,000' }));
  // Disappears after a millisecond.
  act(() => toast('Copied', 1));
  // The height of the status bar, and a gap of 2 or 8 pixels.
  expect(screen.getByRole('alert').parentElement?.style.top).toBe('42px');
  expect(screen.getByRole('status').parentElement?.style.paddingTop).toBe('48px');
  updateSafeArea({ top: 0, bottom: 0 });
  // Removes the notice, which would stay for the next test.
  act(notifyUserChange);
});

test('notices stay below a protected header, and move to the top without one', () => {
  render(<OverlayHost />);
  const leave = reserveReadableTop(96);
  act(() => showBanner({ id: '1', type: 'done', title: 'Bought 0.1 BTC' }));
  const top = () => screen.getByRole('alert').parentElement?.style.top;
  // The bottom of the header, and a gap of 2 pixels.
  expect(top()).toBe('98px');
  act(leave);
  expect(top()).toBe('2px');
  act(notifyUserChange);
});
