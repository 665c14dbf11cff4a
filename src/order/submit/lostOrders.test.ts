import { defer, NEVER, type Observable, of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { isBusy } from '@/change/busy';
import { CancelledSince, type SearchResult } from '@/change/change';
import * as notices from '@/component/alert/showPersistentNotice';
import { minute } from '@/network/clock/spans';
import {
  followOrders,
  lockKey,
  loseNextResponse,
  lostResponse,
  resetOrdersForEachTest,
  send,
  submit,
} from './submitOrderForTests';

resetOrdersForEachTest();

test.each<[string, () => SearchResult<string>, object]>([
  ['stands', () => 'the order', { status: 'accepted', reply: 'the order' }],
  [
    'was rejected, or ended without a trade',
    () => new CancelledSince('the order'),
    { status: 'rejected', error: { code: 'ORDER_UNTRADED' } },
  ],
  [
    'could be another one',
    () => {
      throw new Error('Several records could be the one that was sent');
    },
    { status: 'unknown' },
  ],
])('after a lost response, handles an order that %s', async (_, find, expected) => {
  vi.useFakeTimers();
  loseNextResponse();
  const afterAccepted = vi.fn();
  const pendingOutcome = submit({ find: () => defer(() => of(find())), afterAccepted });
  // Longer than the search for a lost order.
  await vi.advanceTimersByTimeAsync(9000);
  expect(await pendingOutcome).toMatchObject(expected);
  expect(afterAccepted).toHaveBeenCalledTimes('reply' in expected ? 1 : 0);
  expect(send).toHaveBeenCalledOnce();
});

test('reloads the lists after an unknown outcome before the next order can be sent', async () => {
  vi.useFakeTimers();
  loseNextResponse();
  const reload = vi.fn(async () => expect(isBusy(lockKey)).toBe(true));
  const pendingOutcome = submit({ reload });
  await vi.advanceTimersByTimeAsync(9000);
  expect(await pendingOutcome).toMatchObject({ status: 'unknown' });
  expect(reload).toHaveBeenCalledOnce();
  expect(send).toHaveBeenCalledOnce();
});

test('reports the earlier order without asking if its retry fails a check', async () => {
  vi.useFakeTimers();
  loseNextResponse();
  let isThere = false;
  const find = () => of(isThere ? 'the order' : undefined);
  const first = submit({ find });
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toMatchObject({ status: 'unknown' });
  isThere = true;
  const confirm = vi.fn(() => of(true));
  const failBalanceCheck = () => {
    throw { code: 'TOO_LITTLE' };
  };
  const second = submit({ find, confirm, checks: [failBalanceCheck] });
  expect(await second).toEqual({ status: 'accepted', reply: 'the order', isEarlier: true });
  expect([confirm, send].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});

test('counts a repetition as the lost order until the user has closed the message about it', async () => {
  vi.useFakeTimers();
  followOrders();
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  loseNextResponse();
  const onFollowUp = vi.fn();
  let isBack = false;
  const place = () => submit({ onFollowUp, find: () => of(isBack ? 'the order' : undefined) });
  const pendingOutcome = place();
  await vi.advanceTimersByTimeAsync(9000);
  expect(await pendingOutcome).toMatchObject({ status: 'unknown', isReportedLater: true });
  const searching = { title: 'order', content: 'change_searching' };
  expect(showNotice.mock.lastCall?.[0]).toEqual(searching);
  expect(onFollowUp).not.toHaveBeenCalled();
  isBack = true;
  await vi.advanceTimersByTimeAsync(minute);
  expect(onFollowUp).toHaveBeenCalledExactlyOnceWith('the order');
  expect(showNotice.mock.lastCall?.[0]).toEqual({ title: 'order', content: 'the order' });

  expect(await place()).toMatchObject({ status: 'accepted', isEarlier: true });
  expect([send, onFollowUp, showNotice].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 2]);
  // Closes the message.
  showNotice.mock.results[1]?.value.unsubscribe();
  await vi.advanceTimersByTimeAsync(0);
  expect(await place()).toEqual({ status: 'accepted', reply: '60000' });
  expect(send).toHaveBeenCalledTimes(2);
});

test('runs the follow-up of an order while the search for another one hangs', async () => {
  vi.useFakeTimers();
  followOrders();
  loseNextResponse();
  void submit({ choice: { price: 'lost' }, onFollowUp: vi.fn(), find: () => NEVER });
  await vi.advanceTimersByTimeAsync(minute);
  loseNextResponse();
  const onFollowUp = vi.fn();
  let foundOrder: string | undefined;
  void submit({ onFollowUp, find: () => of(foundOrder) });
  await vi.advanceTimersByTimeAsync(20_000);
  foundOrder = 'the order';
  await vi.advanceTimersByTimeAsync(20_000);
  expect(onFollowUp).toHaveBeenCalledExactlyOnceWith('the order');
});

test('shows no message about an order whose response has arrived while its follow-up was loading', async () => {
  vi.useFakeTimers();
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  followOrders(20_000);
  const answer = new Subject<string>();
  send.mockReturnValueOnce(answer);
  const pendingOutcome = submit({ onFollowUp: vi.fn(), find: () => of('the order') });
  await vi.advanceTimersByTimeAsync(10_000);
  answer.next('the order');
  expect(await pendingOutcome).toMatchObject({ status: 'accepted' });
  await vi.advanceTimersByTimeAsync(minute);
  expect(showNotice).not.toHaveBeenCalled();
});

// Each row: whether the server has received the first order, and, for each request, whether it has the id of the first one. If the
// order was not received, a different one is placed before the retry.
test.each([
  ['was not received, and is sent again with the same id', false, [true, false, true]],
  ['was received, and is found by the retry', true, [true]],
])(
  'runs the follow-up once for an unanswered order that is placed again: the first %s',
  async (_, isReceived, hasFirstId) => {
    vi.useFakeTimers();
    followOrders();
    const onFollowUp = vi.fn();
    let foundOrder: string | undefined;
    const place = async (price: string) => {
      const pendingOutcome = submit({ choice: { price }, onFollowUp, find: () => of(foundOrder) });
      await vi.advanceTimersByTimeAsync(9000);
      return pendingOutcome;
    };
    loseNextResponse();
    expect((await place('lost')).status).toBe('unknown');
    if (isReceived) foundOrder = 'the order';
    else await place('another');
    // Ignores the follow-up of the different order.
    onFollowUp.mockClear();
    expect((await place('lost')).status).toBe('accepted');
    foundOrder = 'the order';
    await vi.advanceTimersByTimeAsync(minute);
    expect(onFollowUp).toHaveBeenCalledOnce();
    const ids = send.mock.calls.map(([, id]) => id);
    expect(ids.map((id) => id === ids[0])).toEqual(hasFirstId);
  },
);

test.each([
  ['confirms, and the order is found instead of sent again', true],
  ['cancels, and the order is reported afterwards', false],
])(
  'runs the follow-up at once if an unanswered order is found during its second confirmation. The user %s',
  async (_, isConfirmed) => {
    vi.useFakeTimers();
    followOrders();
    const showNotice = vi.spyOn(notices, 'showPersistentNotice');
    const onFollowUp = vi.fn();
    const onOutcome = vi.fn();
    let foundOrder: string | undefined;
    const place = (confirm: () => Observable<boolean>) =>
      submit({ onFollowUp, onOutcome, confirm, find: () => of(foundOrder) });
    loseNextResponse();
    const first = place(() => of(true));
    await vi.advanceTimersByTimeAsync(9000);
    expect((await first).status).toBe('unknown');
    const answer = new Subject<boolean>();
    const second = place(() => answer);
    foundOrder = 'the order';
    await vi.advanceTimersByTimeAsync(35_000);
    expect(onFollowUp).toHaveBeenCalledExactlyOnceWith('the order');
    // Only that the response to the first submission is missing.
    expect(showNotice).toHaveBeenCalledOnce();
    answer.next(isConfirmed);
    expect(await second).toMatchObject(
      isConfirmed ? { status: 'accepted', isEarlier: true } : { status: 'stopped' },
    );
    await vi.advanceTimersByTimeAsync(20_000);
    expect(showNotice.mock.lastCall?.[0]).toMatchObject({ content: 'the order' });
    expect(send).toHaveBeenCalledOnce();
  },
);

test('runs the follow-up at once if an order is found while its retry hangs, without reporting it yet', async () => {
  vi.useFakeTimers();
  followOrders();
  const onFollowUp = vi.fn();
  const onOutcome = vi.fn();
  let foundOrder: string | undefined;
  const place = () => submit({ onFollowUp, onOutcome, find: () => of(foundOrder) });
  const retry = new Subject<string>();
  loseNextResponse();
  send.mockReturnValueOnce(retry);
  const first = place();
  await vi.advanceTimersByTimeAsync(9000);
  expect((await first).status).toBe('unknown');
  const second = place();
  await vi.advanceTimersByTimeAsync(100);
  expect(send).toHaveBeenCalledTimes(2);
  foundOrder = 'the order';
  await vi.advanceTimersByTimeAsync(35_000);
  expect(onFollowUp).toHaveBeenCalledExactlyOnceWith('the order');
  // The only call so far reported the unknown outcome of the first submission.
  expect(onOutcome).toHaveBeenCalledOnce();
  retry.error(lostResponse);
  await vi.advanceTimersByTimeAsync(10_000);
  const found = { status: 'accepted', reply: 'the order' };
  expect(await second).toEqual(found);
  expect(onOutcome.mock.calls).toEqual([[{ status: 'unknown', done: 0, isReportedLater: true }], [found]]);
  expect(onFollowUp).toHaveBeenCalledOnce();
});
