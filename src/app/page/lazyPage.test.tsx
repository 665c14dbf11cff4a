/*
 * Drives `lazyPage` through its failures with a page whose loader or component throws while a flag
 * is set. Each test first waits for the problem view, then clears the flag and expects the page's
 * text, once after a click and once after the retry delay.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { lazyPage } from './lazyPage';

/** Last arguments of `lazyPage`: no area whose texts it would load, and no skeleton. */
const bare = [undefined, null] as const;

test.each(['can not be loaded', 'throws while drawing'])(
  'a page that %s shows an error, and can be retried',
  async (failingStep) => {
    vi.spyOn(console, 'error').mockReturnValue();
    let isBroken = true;
    // Throws only at the step named by the current case, so the loader succeeds when the drawing
    // is meant to fail.
    const failAt = (step: string) => {
      if (isBroken && failingStep === step) throw new Error('broken');
    };
    const { Page } = lazyPage(
      async () => {
        failAt('can not be loaded');
        return {
          default: () => {
            failAt('throws while drawing');
            return <Text>Deposit</Text>;
          },
        };
      },
      ...bare,
    );
    render(<Page />);

    const retry = await screen.findByRole('button', { name: 'Try again' });
    // Must come before the click, or the retry would fail again.
    isBroken = false;
    await userEvent.click(retry);
    expect(await screen.findByText('Deposit')).toBeTruthy();
  },
);

test('a page that could not be loaded retries automatically', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  // The fake clock also moves with real time, otherwise `findByText` could wait forever.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  let isOffline = true;
  const { Page } = lazyPage(
    async () => {
      if (isOffline) throw new TypeError('Failed to fetch dynamically imported module');
      return { default: () => <Text>Deposit</Text> };
    },
    ...bare,
  );
  render(<Page />);
  expect(await screen.findByText("This page can't be loaded")).toBeTruthy();
  isOffline = false;
  // The interval between retries.
  await act(() => vi.advanceTimersByTimeAsync(3000));
  expect(await screen.findByText('Deposit')).toBeTruthy();
  vi.useRealTimers();
});
