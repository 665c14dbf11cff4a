/*
 * Checks that an operation whose response is lost, or whose id the server already knows, is not
 * sent a second time, and that the history then decides how it ends. Each test starts
 * `runOperation`, confirms the sheet and moves fake time on while the app searches. `post` and
 * `serverHistory` play the server: a filled `serverHistory.record` means that the operation has
 * arrived.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { discardSheets } from '@/component/sheet/appSheet';
import {
  confirm,
  createTransfer,
  serverHistory,
  mockOperationsForEachTest,
  post,
} from './operationsForTests';
import { runOperation } from './runOperation';

mockOperationsForEachTest();

/**
 * `throwError` creates its error on subscription, so the cases can share these constants.
 */
const lostResponse = throwError(() => ({ code: -1, message: '', isUnknown: true }));
const knownIdResponse = throwError(() => ({ code: 40010500 }));
const stillProcessingResponse = throwError(() => ({ code: 40010700 }));
/**
 * Arrives as a normal value, so the rejection has to come from the `code` inside the envelope.
 */
const insufficientBalanceResponse = of({ code: 40010400 });

/**
 * Keeps counting across the tests of this file. It is raised before use, so the first transfer has
 * 31 units, which is 0.000031 USDC.
 */
let lastAmount = 30;
/** Each transfer has another amount, as the same one would count as a retry. */
const createNewTransfer = () => createTransfer(String((lastAmount += 1)));

interface Case {
  response: unknown;
  /** The history contains the operation after the request. */
  isInHistory: boolean;
  status: string;
  /** Milliseconds until the app has found the operation in the history, or stops searching. */
  searchTime: number;
}

test.each<[string, Case]>([
  [
    'after a lost response, if the history contains it',
    { response: lostResponse, isInHistory: true, status: 'accepted', searchTime: 500 },
  ],
  [
    "after a lost response, if the history doesn't contain it",
    { response: lostResponse, isInHistory: false, status: 'unknown', searchTime: 12_000 },
  ],
  [
    'if the server already knows its id',
    { response: knownIdResponse, isInHistory: true, status: 'accepted', searchTime: 0 },
  ],
  [
    "if the server already knows its id, but the history doesn't contain it",
    { response: knownIdResponse, isInHistory: false, status: 'unknown', searchTime: 12_000 },
  ],
  [
    'if it is still being processed',
    { response: stillProcessingResponse, isInHistory: false, status: 'unknown', searchTime: 12_000 },
  ],
  [
    'if the server rejects it',
    { response: insufficientBalanceResponse, isInHistory: false, status: 'rejected', searchTime: 0 },
  ],
])('sends an operation once %s', async (_, { response, isInHistory, status, searchTime }) => {
  post.mockImplementation(() => {
    // Filled only when the request arrives, so the history can't contain the operation before it
    // was sent.
    if (isInHistory) serverHistory.record = { tx_id: '8' };
    return response;
  });
  const outcome = runOperation('send', createNewTransfer());
  await confirm();
  // The search follows the request. Advancing the clock earlier would use up `searchTime` too
  // soon.
  await vi.waitFor(() => expect(post).toHaveBeenCalled());
  await act(() => vi.advanceTimersByTimeAsync(searchTime));
  expect(await outcome).toMatchObject({
    status,
    ...(status === 'accepted' && { reply: { tx_id: '8' } }),
  });
  expect(post).toHaveBeenCalledTimes(1);
});

test('sends nothing more after the server has reported a known id, until the history contains the operation', async () => {
  post.mockReturnValue(knownIdResponse);
  const transfer = createNewTransfer();
  // Each tap passes the same `transfer`, so the later ones count as retries of the first.
  const tap = async () => {
    const ended = vi.fn();
    void runOperation('send', transfer).then(ended);
    await confirm();
    await vi.waitFor(async () => {
      await act(() => vi.advanceTimersByTimeAsync(1000));
      expect(ended).toHaveBeenCalled();
    });
    const notice = screen.queryByRole('button', { name: 'OK' });
    if (notice) fireEvent.click(notice);
    // A sheet left open would give the next `confirm` a second button, and `findByRole` fails on
    // two matches.
    act(discardSheets);
    return ended.mock.lastCall?.[0].status;
  };
  expect(await tap()).toBe('unknown');
  // A second request would now succeed with id '9', so 'unknown' shows that none was sent.
  post.mockReturnValue(of({ code: 0, data: { tx_id: '9' } }));
  expect(await tap()).toBe('unknown');
  expect(post).toHaveBeenCalledOnce();
  serverHistory.record = { tx_id: '8' };
  expect(await tap()).toBe('accepted');
  expect(post).toHaveBeenCalledOnce();
});

// The history contains the operation, so the server has received it. Unknown statuses then count as a success.
test.each([
  ['success', 'accepted'],
  ['a new word', 'accepted'],
  ['failed', 'rejected'],
  ['cancelled', 'rejected'],
])('after a lost response and with status "%s", ends as %s', async (status, expectedStatus) => {
  post.mockImplementation(() => {
    // 'failed' and 'cancelled' reach `runOperation` as `ended`, which it turns into a thrown
    // error, hence 'rejected'.
    serverHistory.record = { tx_id: '8', status };
    return lostResponse;
  });
  const outcome = runOperation('send', createNewTransfer());
  await confirm();
  await vi.waitFor(() => expect(post).toHaveBeenCalled());
  await act(() => vi.advanceTimersByTimeAsync(500));
  expect((await outcome).status).toBe(expectedStatus);
});
