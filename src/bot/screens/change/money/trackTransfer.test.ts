import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TransferResult } from '@/bot/change/transferOfBot';
import { showExplanation } from '@/component/alert/showExplanation';
import { toast } from '@/component/toast/toast';
import { minute } from '@/network/clock/spans';
import { notifyUserChange } from '@/network/user/userChange';
import { trackTransfer } from './trackTransfer';

vi.mock('@/component/toast/toast', () => ({ toast: vi.fn(), showErrorToast: vi.fn() }));
vi.mock('@/component/alert/showExplanation', () => ({ showExplanation: vi.fn() }));

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

/** Starts a transfer that the server has accepted, but not completed. `report` and `end` set its outcome. */
const startTransfer = () => {
  const [close, celebrate] = [vi.fn(), vi.fn()];
  const texts = {
    type: 'margin',
    direction: 'in',
    coin: 'USDT',
    done: 'It is there',
    failed: 'It is back',
    celebrate,
  } as const;
  const { onAccepted, onOutcome } = trackTransfer(texts, close);
  onAccepted();
  return {
    close,
    celebrate,
    report: onOutcome,
    end: (state: TransferResult['state']) => onOutcome({ status: 'accepted', reply: { state } }),
  };
};

test('closes the sheet if money may have moved, and keeps it open after a failure', () => {
  const [arrived, failed, underWay, rejected, unanswered] = [
    startTransfer(),
    startTransfer(),
    startTransfer(),
    startTransfer(),
    startTransfer(),
  ];
  // Less than the time after which the sheet closes by itself.
  vi.advanceTimersByTime(3000);
  expect(arrived.close).not.toHaveBeenCalled();
  arrived.end('done');
  expect(arrived.close).toHaveBeenCalledTimes(1);
  expect(arrived.celebrate).toHaveBeenCalledTimes(1);
  // The money is still on its way when the request ends.
  underWay.end('underWay');
  expect(underWay.close).toHaveBeenCalledTimes(1);
  expect(underWay.celebrate).not.toHaveBeenCalled();
  // A lost response. `done` is the number of requests that were accepted before.
  unanswered.report({ status: 'unknown', done: 0 });
  expect(unanswered.close).toHaveBeenCalledTimes(1);
  expect(unanswered.celebrate).not.toHaveBeenCalled();
  failed.end('failed');
  rejected.report({ status: 'rejected', error: undefined, done: 0 });
  vi.advanceTimersByTime(minute);
  expect(failed.close).not.toHaveBeenCalled();
  expect(rejected.close).not.toHaveBeenCalled();
});

test('closes the sheet after ten seconds, unless another user has signed in', () => {
  const slow = startTransfer();
  vi.advanceTimersByTime(10_000);
  expect(slow.close).toHaveBeenCalledTimes(1);
  // The user is on another page by now.
  slow.end('done');
  expect(slow.celebrate).not.toHaveBeenCalled();
  const signedOut = startTransfer();
  notifyUserChange();
  vi.advanceTimersByTime(10_000);
  expect(signedOut.close).not.toHaveBeenCalled();
});

test('reports an earlier request that succeeded instead of a second transfer', () => {
  const close = vi.fn();
  const texts = {
    type: 'investment',
    direction: 'in',
    coin: 'BTC',
    done: 'It is there',
    failed: 'It is back',
  };
  trackTransfer(texts as Parameters<typeof trackTransfer>[0], close).onOutcome({
    status: 'accepted',
    reply: { state: 'done' },
    isEarlier: true,
  });
  // Id of the text, as texts aren't loaded in this test, and the duration of the toast in milliseconds.
  expect(toast).toHaveBeenLastCalledWith('change_earlier', 6000);
  expect(close).toHaveBeenCalledTimes(1);
});

test('shows the reason of a failed withdrawal, in a dialog if it concerns margin', () => {
  const reason = 'too_much_amount';
  const messages = { direction: 'out', coin: 'USDT', done: 'Here', failed: 'Still there.' } as const;
  for (const type of ['profit', 'margin'] as const)
    trackTransfer({ ...messages, type }, vi.fn()).onOutcome({
      status: 'accepted',
      reply: { state: 'failed', reason },
    });
  // The second part is the id of the reason's text, as texts aren't loaded in this test.
  const reasonText = (type: string) => `Still there. Error_too_much_amount_${type}_withDrawn`;
  expect(toast).toHaveBeenLastCalledWith(reasonText('profit'), 4000);
  expect(showExplanation).toHaveBeenCalledWith(expect.objectContaining({ content: reasonText('margin') }));
});
