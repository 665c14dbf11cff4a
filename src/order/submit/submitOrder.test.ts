import {
  defer,
  EMPTY,
  firstValueFrom,
  map,
  NEVER,
  type Observable,
  of,
  Subject,
  throwError,
  timer,
} from 'rxjs';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { isBusy } from '@/change/busy';
import { CancelledSince, type SearchResult } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, type FollowUpHandler } from '@/change/recovery/followUps';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import * as notices from '@/component/alert/showPersistentNotice';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { spotPairForTests } from '@/market/catalogue/pairForTests';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Submission, submitOrder } from './submitOrder';

interface Order {
  price: string;
}

const lockKey = 'spot/order/BTC/USDT';
/** The server accepts each order and returns its price. `_once` is the id of the request. */
const send = vi.fn((order: Order, _once: string, _txnID?: string): Observable<string> => of(order.price));
/** `onFollowUp` is called when the follow-up of an order runs: a step after the accepted order, such as setting its stop-loss. */
interface Options extends Partial<Submission<Order, string>> {
  onFollowUp?: (reply: string) => void;
}

/** The follow-up of the last order. */
let handler: FollowUpHandler<undefined, string>;

const submit = ({ onFollowUp, ...more }: Options = {}) =>
  submitOrder<Order, string>({
    followUp:
      onFollowUp &&
      ((choice) => {
        handler = {
          kind: 'futures.exits',
          isUrgent: true,
          find: (_, sent) => more.find?.(choice, sent) ?? EMPTY,
          nameOf: () => 'order',
          stateOf: (_, reply) => reply,
          remaining: async () => 'safe',
          run: async (_, { reply }) => {
            onFollowUp(reply);
            return true;
          },
        };
        return createFollowUp(handler, undefined);
      }),
    lockKey,
    pair: undefined,
    kind: 'spot.create',
    choice: { price: '60000' },
    precondition: noPrecondition('a test'),
    send,
    find: () => of(undefined),
    onOutcome: () => {},
    ...more,
  });

beforeEach(() => {
  setDependenciesForTests('http://localhost');
  forgetPendingChanges();
  send.mockClear();
});
afterEach(() => vi.useRealTimers());

/** Searches for lost orders until the test ends. `loadingTime`: milliseconds until the handler is loaded. */
const followOrders = (loadingTime = 0) => {
  const load = () => firstValueFrom(timer(loadingTime).pipe(map(() => handler)));
  const handlers = { 'futures.exits': load } as unknown as FollowUpHandlers;
  const following = trackRequests(handlers).subscribe();
  onTestFinished(() => following.unsubscribe());
};

test('places one order after two quick taps, even if its checks are slow', async () => {
  const check = new Subject<boolean>();
  const taps = [submit({ checks: [() => check] }), submit({ checks: [() => check] })];
  expect(isBusy(lockKey)).toBe(true);
  check.next(true);
  expect((await Promise.all(taps)).map(({ status }) => status)).toEqual(['accepted', 'stopped']);
  expect(send).toHaveBeenCalledOnce();
});

test('sends nothing for a pair under maintenance, except orders that close a position', async () => {
  const showMaintenance = vi.spyOn(SymbolMaintainUtils, 'showMaintainSheetIfNeed').mockReturnValue(true);
  expect(await submit({ pair: spotPairForTests })).toMatchObject({ status: 'stopped' });
  expect(send).not.toHaveBeenCalled();
  // Orders that only close a position are submitted without a pair.
  expect(await submit()).toMatchObject({ status: 'accepted' });
  expect(showMaintenance).toHaveBeenCalledOnce();
});

test('sends the confirmed values, even if the form has changed since', async () => {
  const form = { price: '60000' };
  const answer = new Subject<boolean>();
  const confirm = vi.fn(() => answer);
  const afterAccepted = vi.fn();
  const pendingOutcome = submit({ choice: form, confirm, afterAccepted });
  await vi.waitFor(() => expect(confirm).toHaveBeenCalledWith({ price: '60000' }));
  form.price = '70000';
  answer.next(true);
  expect(await pendingOutcome).toEqual({ status: 'accepted', reply: '60000' });
  expect(afterAccepted).toHaveBeenCalledWith('60000', { price: '60000' });
});

/** Returns a check that succeeds before the confirmation, and fails after it. */
const createFailingCheck = () => {
  let callCount = 0;
  return () => {
    callCount += 1;
    if (callCount > 1) throw { code: 'TOO_LOW' };
  };
};

test.each<[string, Partial<Submission<Order, string>>, object]>([
  ['a rejected check', { checks: [() => of(false), () => of(true)] }, { status: 'stopped' }],
  ['a dismissed sheet', { confirm: () => EMPTY }, { status: 'stopped' }],
  [
    'a price that drops too low during the confirmation',
    { confirm: () => of(true), checks: [createFailingCheck()] },
    { status: 'rejected', error: new OutdatedError() },
  ],
  ['a refused declaration that the pair requires', { declare: () => of(false) }, { status: 'stopped' }],
  [
    'a failed check',
    {
      checks: [
        () => {
          throw { code: 'TOO_LOW' };
        },
      ],
    },
    { status: 'rejected', error: { code: 'TOO_LOW' } },
  ],
])('sends nothing after %s, and unlocks the button', async (_, more, expected) => {
  const afterAccepted = vi.fn();
  expect(await submit({ ...more, afterAccepted })).toMatchObject(expected);
  expect([send, afterAccepted].map((called) => called.mock.calls)).toEqual([[], []]);
  expect(isBusy(lockKey)).toBe(false);
});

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
  send.mockReturnValueOnce(throwError(() => ({ code: -1, isUnknown: true })));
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
  send.mockReturnValueOnce(throwError(() => ({ code: -1, isUnknown: true })));
  const reload = vi.fn(async () => expect(isBusy(lockKey)).toBe(true));
  const pendingOutcome = submit({ reload });
  await vi.advanceTimersByTimeAsync(9000);
  expect(await pendingOutcome).toMatchObject({ status: 'unknown' });
  expect(reload).toHaveBeenCalledOnce();
  expect(send).toHaveBeenCalledOnce();
});

test('reports the earlier order without asking if its retry fails a check', async () => {
  vi.useFakeTimers();
  send.mockReturnValueOnce(throwError(() => ({ code: -1, isUnknown: true })));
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
  send.mockReturnValueOnce(throwError(() => ({ code: -1, isUnknown: true })));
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
  send.mockReturnValueOnce(throwError(() => ({ code: -1, isUnknown: true })));
  void submit({ choice: { price: 'lost' }, onFollowUp: vi.fn(), find: () => NEVER });
  await vi.advanceTimersByTimeAsync(minute);
  send.mockReturnValueOnce(throwError(() => ({ code: -1, isUnknown: true })));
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

test('lets the user verify an order that the server holds, and sends it as verified at the next tap', async () => {
  // The code means that the order requires a verification.
  send.mockReturnValueOnce(throwError(() => ({ code: 40300993, data: {} })));
  const askUserToVerify = vi.fn(() => of('txn'));
  expect(await submit({ askUserToVerify })).toMatchObject({ status: 'rejected' });
  expect(send).toHaveBeenCalledOnce();
  const confirm = vi.fn(() => of(true));
  expect(await submit({ askUserToVerify, confirm })).toMatchObject({ status: 'accepted' });
  expect(confirm).toHaveBeenCalledOnce();
  await submit({ askUserToVerify });
  expect(send.mock.calls.map(([, , txnID]) => txnID)).toEqual([undefined, 'txn', undefined]);
  expect(askUserToVerify).toHaveBeenCalledOnce();
});

// Whether the server has received the first order, and, for each request, whether it has the id of the first one.
test.each([
  ['was not received, and is sent again with the same id', false, [true, false, true]],
  ['was received, and is found by the retry', true, [true]],
])(
  'runs the follow-up once for an unanswered order that is placed again: the first %s',
  async (_, isThere, ids) => {
    vi.useFakeTimers();
    followOrders();
    const onFollowUp = vi.fn();
    let foundOrder: string | undefined;
    const place = async (price: string) => {
      const pendingOutcome = submit({ choice: { price }, onFollowUp, find: () => of(foundOrder) });
      await vi.advanceTimersByTimeAsync(9000);
      return pendingOutcome;
    };
    send.mockReturnValueOnce(throwError(() => ({ code: -1, isUnknown: true })));
    expect((await place('lost')).status).toBe('unknown');
    if (isThere) foundOrder = 'the order';
    // A different order in between gets an id of its own.
    else await place('another');
    // Ignores the follow-up of the different order.
    onFollowUp.mockClear();
    expect((await place('lost')).status).toBe('accepted');
    foundOrder = 'the order';
    await vi.advanceTimersByTimeAsync(minute);
    expect(onFollowUp).toHaveBeenCalledOnce();
    const [first, ...others] = send.mock.calls.map(([, id]) => id);
    expect([true, ...others.map((id) => id === first)]).toEqual(ids);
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
    send.mockReturnValueOnce(throwError(() => ({ code: -1, isUnknown: true })));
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
  const lost = { code: -1, isUnknown: true };
  const retry = new Subject<string>();
  send.mockReturnValueOnce(throwError(() => lost)).mockReturnValueOnce(retry);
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
  retry.error(lost);
  await vi.advanceTimersByTimeAsync(10_000);
  const found = { status: 'accepted', reply: 'the order' };
  expect(await second).toEqual(found);
  expect(onOutcome.mock.calls).toEqual([[{ status: 'unknown', done: 0, isReportedLater: true }], [found]]);
  expect(onFollowUp).toHaveBeenCalledOnce();
});
