/*
 * Checks the margin form with fixed amounts and a replaced `onMove`, so that no transfer is made.
 * The tests cover the limit shown for removing margin, which outcomes close the sheet, and when an
 * amount above the balance is accepted. The last one drives the form from outside through the busy
 * state and a lost response, both under the lock key that `show` passes to the form.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { setBusy } from '@/change/busy';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { manualMarginDedupeKey } from '@/futures/margin/manualMargin';
import type { MarginDirection } from '@/futures/margin/transferFuturesMargin';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { MoveMarginForm } from './MoveMarginForm';

const noop = () => {};
/**
 * The form and the test of the lost response both use this function, as the retry is recognized
 * only if their keys match.
 */
const dedupeKeyOf = (amount: string, direction: MarginDirection) =>
  manualMarginDedupeKey({ id: '1', coin: 'USDT' }, amount, direction);

/**
 * The default for tests that don't send, so that an unexpected transfer can't look like a success.
 */
const failOnMove = () => Promise.reject(new Error('Nothing is moved here'));
/**
 * Without `removable` that amount is unknown, while 50 can be added to a margin of 100.
 */
const show = (removable?: string, onMove: () => Promise<ChangeOutcome> = failOnMove, onDone = noop) =>
  render(
    <PhoneForTests>
      <MoveMarginForm
        symbol={pairForTests('BTC.PERP/USDT')}
        margin="100"
        removable={removable}
        available="50"
        liquidationAt={() => undefined}
        lockKey="position"
        dedupeKeyOf={dedupeKeyOf}
        {...{ onMove, onDone }}
        onRetry={noop}
      />
    </PhoneForTests>,
  );

// A negative amount is offered as 0, but an unknown one as "--", so that it isn't taken for 0.
test.each([
  ['12.5', '12.50 USDT'],
  ['-4.75', '0.00 USDT'],
  [undefined, '-- USDT'],
])('with %s of removable margin, offers at most %s', async (removable, shownMax) => {
  show(removable);
  // The form starts with adding, where the limit would be the balance of 50.
  await userEvent.click(screen.getByText('Take out'));
  expect(await screen.findByText(shownMax)).toBeTruthy();
});

// The sheet only stays open if no margin can have been moved.
test.each<[boolean, ChangeOutcome]>([
  [true, { status: 'accepted', reply: undefined }],
  [true, { status: 'unknown', done: 0 }],
  [false, { status: 'rejected', error: undefined, done: 0 }],
  [false, { status: 'stopped', done: 0 }],
])('closes the sheet (%s) after the outcome %o', async (closes, outcome) => {
  const onMove = vi.fn(() => Promise.resolve(outcome));
  const onDone = vi.fn();
  show(undefined, onMove, onDone);
  // 10 is within the 50 available, so the button can be pressed although the removable margin is
  // unknown.
  await userEvent.type(screen.getByRole('textbox'), '10');
  await userEvent.click(screen.getByRole('button', { name: /^Add 10/ }));
  await waitFor(() => expect(onMove).toHaveBeenCalledOnce());
  // Lets the form handle the outcome, as some cases expect that `onDone` isn't called.
  await act(() => Promise.resolve());
  expect(onDone).toHaveBeenCalledTimes(closes ? 1 : 0);
});

test('allows a retry if an earlier attempt may have used the balance', async () => {
  setDependenciesForTests('http://localhost', signedIn);
  show();
  const field = screen.getByRole('textbox');
  // Looked up anew on each call, so that the checks see the current state of the button.
  const button = () => screen.getByRole('button', { name: /^Add 60/ });
  const isWrong = () => field.getAttribute('aria-invalid') === 'true';
  // More than the available 50.
  await userEvent.type(field, '60');
  expect([isWrong(), button()]).toEqual([true, expect.objectContaining({ disabled: true })]);
  // A pending transfer may already have reduced the balance.
  act(() => setBusy('position', true));
  // While the position is busy 60 isn't marked as wrong, although it is above 50.
  expect(isWrong()).toBe(false);
  act(() => setBusy('position', false));
  expect(isWrong()).toBe(true);
  // The response for adding 60 is lost, so the transfer may have succeeded. The user can repeat it to find out.
  const resolveRequest = await act(() => simulateLostResponse('position', dedupeKeyOf('60', 'in')));
  // The amount is still above the balance, so it is the unanswered transfer that enables the
  // button.
  await waitFor(() => expect(button()).toHaveProperty('disabled', false));
  expect(isWrong()).toBe(false);
  await act(resolveRequest);
});
