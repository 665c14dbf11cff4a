import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { reportEdited } from './editedOrder';
import { reportOrderOutcome } from './reportOrderOutcome';
import { orderVerifiedCode } from './sendOrder';

// The server held the order until the user verified it. The user has to submit it again.
test('a notice that the verified order was not sent stays until the user closes it', async () => {
  render(<OverlayHost />);
  const error = { code: orderVerifiedCode, message: 'Your order has not been sent yet' };
  act(() => reportOrderOutcome()({ status: 'rejected', error, done: 0 }));
  await screen.findByRole('dialog');
  expect(screen.getByText(error.message)).toBeTruthy();
  await userEvent.click(screen.getByRole('button'));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

const rejection = { code: 'NO_MONEY', message: 'No money' };
// An edit cancels the old order, here with the id "1", and places a new one. With `done: 1`, the old one is cancelled.
test.each<[ChangeOutcome, expected: string]>([
  [{ status: 'unknown', done: 0 }, 'No answer arrived. It may have gone through'],
  [{ status: 'rejected', done: 1, error: rejection }, 'the new one was not placed: No money'],
  [{ status: 'stopped', done: 1 }, 'because it was not confirmed'],
])('shows a persistent notice if an edit ends as %o', async (outcome, expected) => {
  render(<OverlayHost />);
  act(() => reportEdited('1', pairForTests('BTC/USDT'))(outcome));
  expect((await screen.findByRole('dialog')).textContent).toContain(expected);
  // Signing out or in closes the notice.
  act(notifyUserChange);
});

test('shows the notices of two edited orders side by side', async () => {
  render(<OverlayHost />);
  const unconfirmed: ChangeOutcome = { status: 'stopped', done: 1 };
  act(() => {
    for (const symbol of ['BTC/USDT', 'ETH/USDT']) reportEdited(symbol, pairForTests(symbol))(unconfirmed);
  });
  for (const pair of ['BTC/USDT', 'ETH/USDT']) expect(await screen.findByText(pair)).toBeTruthy();
  // Closes the notices.
  act(notifyUserChange);
});
