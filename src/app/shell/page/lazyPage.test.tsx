/*
 * Runs lazyPage through two kinds of failure, a rejected import and a component that throws, and
 * expects the same button to lead on to the page.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { lazyPage } from './lazyPage';

test.each([
  ['can not be loaded', () => Promise.reject(new Error('offline'))],
  [
    'throws while drawing',
    () =>
      Promise.resolve({
        default: () => {
          throw new Error('broken');
        },
      }),
  ],
])('a page that %s says so, and can be tried again', async (_, fail) => {
  // React logs errors that a boundary catches, which would clutter the test output.
  vi.spyOn(console, 'error').mockReturnValue();
  // The first call gets the failure, and each later call resolves to the Deposit page.
  const load = vi
    .fn()
    .mockImplementationOnce(fail)
    .mockResolvedValue({ default: () => <Text>Deposit</Text> });
  const { Page } = lazyPage(load);
  render(<Page />);

  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  expect(await screen.findByText('Deposit')).toBeTruthy();
});
