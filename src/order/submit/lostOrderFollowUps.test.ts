/*
 * Tests that a lost response neither skips nor repeats the follow-up of an order, and when the
 * user is told about it. Most tests lose a response, let the search fail, and then set
 * `foundOrder`. `find` reads that variable at each call, so the order turns up in whichever search
 * runs next. `loseNextResponse` has to come before the `place` it is meant for.
 */
import { NEVER, of, Subject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import * as notices from '@/component/alert/showPersistentNotice';
import { minute, second } from '@/network/clock/spans';
import {
  afterSearch,
  loseNextResponse,
  lostResponse,
  resetOrdersForEachTest,
  send,
  trackOrders,
} from './submitOrderForTests';

// Some orders have a follow-up, such as setting the stop-loss. If the response to an order is lost, two searches start:
//
// 1. The submission itself searches for some seconds. `afterSearch` waits for that, and returns the outcome.
// 2. If that finds nothing, the app goes on searching every five seconds, runs the follow-up, and shows a notice. `trackOrders`
//    starts this, and returns the function that submits orders (`place`).
//
// Both call `find`, which returns the order once a test has set `foundOrder`. `send` places a new order, and returns "new order at"
// with its price.

resetOrdersForEachTest();
// Time only passes when a test advances it, so searches that take a minute finish at once.
beforeEach(() => void vi.useFakeTimers());

/** While the user retries an order, the second search only starts 30 seconds after the first submission. */
const searchStartDuringRetry = (30 + 5) * second;

test('counts a repetition as the lost order until the user has closed the notice about it', async () => {
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  const onFollowUp = vi.fn();
  let foundOrder: string | undefined;
  const place = trackOrders({ onFollowUp, find: () => of(foundOrder) });
  loseNextResponse();
  // `isReportedLater` marks an unknown outcome that the second search will still clear up.
  expect(await afterSearch(place())).toMatchObject({ status: 'unknown', isReportedLater: true });
  expect(showNotice.mock.lastCall?.[0]).toEqual({ title: 'order', content: 'change_searching' });
  expect(onFollowUp).not.toHaveBeenCalled();
  foundOrder = 'found order';
  await vi.advanceTimersByTimeAsync(minute);
  expect(onFollowUp).toHaveBeenCalledExactlyOnceWith('found order');
  expect(showNotice.mock.lastCall?.[0]).toEqual({ title: 'order', content: 'found order' });

  // The notice is still open, so the same order counts as a repetition: it gets the earlier
  // result, and nothing is sent.
  expect(await place()).toMatchObject({ status: 'accepted', isEarlier: true });
  expect(send).toHaveBeenCalledOnce();
  expect(onFollowUp).toHaveBeenCalledOnce();
  expect(showNotice).toHaveBeenCalledTimes(2);
  // The first notice said that the search was running, and the second, at index 1, reports the
  // found order. Unsubscribing from it stands for the user closing it.
  const closeNotice = () => showNotice.mock.results[1]?.value.unsubscribe();
  closeNotice();
  // Lets pending promises and timers without a delay run, so that the closing takes effect before
  // the next order.
  await vi.advanceTimersByTimeAsync(0);
  expect(await place()).toEqual({ status: 'accepted', reply: 'new order at 60000' });
  expect(send).toHaveBeenCalledTimes(2);
});

test('runs the follow-up of an order while the search for another one hangs', async () => {
  const onFollowUp = vi.fn();
  let foundOrder: string | undefined;
  const place = trackOrders({
    onFollowUp,
    // `NEVER` neither emits nor completes, so the search for this order stays open for the whole
    // test.
    find: ({ price }) => (price === 'hanging' ? NEVER : of(foundOrder)),
  });
  loseNextResponse();
  // Not awaited, as the test only needs this search to be hanging when the other order is placed.
  void place({ choice: { price: 'hanging' } });
  await vi.advanceTimersByTimeAsync(minute);
  loseNextResponse();
  await afterSearch(place());
  foundOrder = 'found order';
  await vi.advanceTimersByTimeAsync(minute);
  expect(onFollowUp).toHaveBeenCalledExactlyOnceWith('found order');
});

test('shows no notice about an order whose response has arrived while its follow-up was loading', async () => {
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  const loadingTime = 20 * second;
  const place = trackOrders({ onFollowUp: vi.fn(), find: () => of('found order'), loadingTime });
  const response = new Subject<string>();
  send.mockReturnValueOnce(response);
  const pendingOutcome = place();
  // The response comes after 10 of the 20 seconds, while the follow-up is still loading. The
  // minute below covers the rest, so that a late notice would be caught.
  await vi.advanceTimersByTimeAsync(loadingTime / 2);
  response.next('new order');
  expect(await pendingOutcome).toMatchObject({ status: 'accepted' });
  await vi.advanceTimersByTimeAsync(minute);
  expect(showNotice).not.toHaveBeenCalled();
});

test('runs the follow-up once if the lost order was received, and is found by the retry', async () => {
  const onFollowUp = vi.fn();
  let foundOrder: string | undefined;
  const place = trackOrders({ onFollowUp, find: () => of(foundOrder) });
  loseNextResponse();
  expect((await afterSearch(place())).status).toBe('unknown');
  foundOrder = 'found order';
  expect((await afterSearch(place())).status).toBe('accepted');
  // Gives the second search time to run the follow-up again, which would raise the count to two.
  await vi.advanceTimersByTimeAsync(minute);
  expect(onFollowUp).toHaveBeenCalledOnce();
  expect(send).toHaveBeenCalledOnce();
});

test('runs the follow-up once if the lost order was not received, and is sent again with the same id', async () => {
  const onFollowUp = vi.fn();
  let foundOrder: string | undefined;
  const place = trackOrders({ onFollowUp, find: () => of(foundOrder) });
  // Both submissions use the same choice, which makes the second one a retry. `foundOrder` is
  // still unset then, so the order is sent again instead of being found.
  const lostOrder = { choice: { price: 'lost' } };
  loseNextResponse();
  expect((await afterSearch(place(lostOrder))).status).toBe('unknown');
  await afterSearch(place({ choice: { price: 'another' } }));
  // Ignores the follow-up of the other order.
  onFollowUp.mockClear();
  expect((await afterSearch(place(lostOrder))).status).toBe('accepted');
  foundOrder = 'found order';
  await vi.advanceTimersByTimeAsync(minute);
  expect(onFollowUp).toHaveBeenCalledOnce();
  // Three requests are expected: the lost order, the other one and the retry. `more` catches any
  // further one.
  const [firstId, otherId, retryId, ...more] = send.mock.calls.map(([, id]) => id);
  expect(retryId).toBe(firstId);
  expect(otherId).not.toBe(firstId);
  expect(more).toEqual([]);
});

test.each([
  ['confirms, and the order is found instead of sent again', true],
  ['cancels, and the order is reported afterwards', false],
])(
  'runs the follow-up at once if a lost order is found during its second confirmation. The user %s',
  async (_, isConfirmed) => {
    const showNotice = vi.spyOn(notices, 'showPersistentNotice');
    const onFollowUp = vi.fn();
    let foundOrder: string | undefined;
    const place = trackOrders({ onFollowUp, find: () => of(foundOrder) });
    loseNextResponse();
    expect((await afterSearch(place({ confirm: () => of(true) }))).status).toBe('unknown');
    // Keeps the question open until the test answers it, so that the order can be found in the
    // meantime.
    const confirmation = new Subject<boolean>();
    const retry = place({ confirm: () => confirmation });
    foundOrder = 'found order';
    await vi.advanceTimersByTimeAsync(searchStartDuringRetry);
    expect(onFollowUp).toHaveBeenCalledExactlyOnceWith('found order');
    // Only that the response to the first submission is missing.
    expect(showNotice).toHaveBeenCalledOnce();
    confirmation.next(isConfirmed);
    expect(await retry).toMatchObject(
      isConfirmed ? { status: 'accepted', isEarlier: true } : { status: 'stopped' },
    );
    await vi.advanceTimersByTimeAsync(minute);
    // Holds for both answers: even a user who cancels the retry learns that the first submission
    // went through.
    expect(showNotice.mock.lastCall?.[0]).toMatchObject({ content: 'found order' });
    expect(send).toHaveBeenCalledOnce();
  },
);

test('runs the follow-up at once if an order is found while its retry hangs, without reporting it yet', async () => {
  const onFollowUp = vi.fn();
  const onOutcome = vi.fn();
  let foundOrder: string | undefined;
  const place = trackOrders({ onFollowUp, find: () => of(foundOrder) });
  loseNextResponse();
  expect((await afterSearch(place({ onOutcome }))).status).toBe('unknown');
  const response = new Subject<string>();
  send.mockReturnValueOnce(response);
  const retry = place({ onOutcome });
  // The retry must reach `send` before `foundOrder` is set. Otherwise it would find the order and
  // send nothing, as in the test of the retry above.
  await vi.advanceTimersByTimeAsync(100);
  expect(send).toHaveBeenCalledTimes(2);
  foundOrder = 'found order';
  await vi.advanceTimersByTimeAsync(searchStartDuringRetry);
  expect(onFollowUp).toHaveBeenCalledExactlyOnceWith('found order');
  // The only call so far reported the unknown outcome of the first submission.
  expect(onOutcome).toHaveBeenCalledOnce();
  // Ends the hanging retry with another lost response. Its own search then finds the order, and
  // only now is the outcome reported as accepted.
  response.error(lostResponse);
  const found = { status: 'accepted', reply: 'found order' };
  expect(await afterSearch(retry)).toEqual(found);
  // One report for each submission, in order. The follow-up has already run, so the second report
  // must not start it again.
  expect(onOutcome.mock.calls).toEqual([[{ status: 'unknown', done: 0, isReportedLater: true }], [found]]);
  expect(onFollowUp).toHaveBeenCalledOnce();
});
