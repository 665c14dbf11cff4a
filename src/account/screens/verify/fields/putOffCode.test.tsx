/*
 * Checks that `sendCode` and the code field together repeat a refused request: `sendCode` leaves
 * `retrySend` and `nextAt` in the store, and the mounted field calls the one when the other is
 * reached.
 */
import { act, render, screen } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { createCodeSendStore } from './codeSendState';
import { ManualVerifyCodeItem } from './ManualVerifyCodeItem';
import { sendCode } from './sendCode';

afterEach(() => void vi.useRealTimers());

test('a code that was requested too early is sent automatically after the waiting time', () => {
  // Must come before `sendCode`, which computes `nextAt` from `Date.now()`. The countdown and that
  // time then share one clock.
  vi.useFakeTimers();
  const codeSendStore = createCodeSendStore();
  const request = vi
    .fn()
    // Too early: the last code was sent less than a minute ago.
    .mockReturnValueOnce(throwError(() => ({ code: -4 })))
    .mockReturnValue(of({ sms_code_id: 's' }));
  const changeCodeId = vi.fn();
  // Without a `purpose`, no earlier code is looked up, so the refusal leads to `retrySend` instead
  // of a reused code.
  sendCode({ codeSendStore, request, textOf: () => undefined, changeCodeId }, ['sms']);
  const field = { title: 'To you', label: 'SMS code', value: '', onChange: vi.fn(), onSend: vi.fn() };
  render(<ManualVerifyCodeItem {...field} codeSendStore={codeSendStore} />);
  expect(screen.getByText('New code in 60 s')).toBeTruthy();
  act(() => void vi.advanceTimersByTime(59_000));
  expect(request).toHaveBeenCalledOnce();
  act(() => void vi.advanceTimersByTime(1000));
  expect(request).toHaveBeenCalledTimes(2);
  expect(changeCodeId).toHaveBeenCalledExactlyOnceWith('s', 'sms_code');
  expect(screen.queryByRole('alert')).toBeNull();
  expect(screen.getByText(/^Resend in/)).toBeTruthy();
});
