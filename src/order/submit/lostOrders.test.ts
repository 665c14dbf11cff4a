/*
 * Covers orders whose response gets lost. Each test loses the response of the next `send`, submits
 * an order and reads the outcome through `afterSearch`; what `find` gives then decides between
 * accepted, rejected and unknown. Each test also checks that `send` ran just once, since a second
 * request could place a duplicate order.
 */
import { defer, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { isBusy } from '@/change/busy';
import { CancelledSince, type SearchResult } from '@/change/change';
import {
  afterSearch,
  lockKey,
  loseNextResponse,
  resetOrdersForEachTest,
  send,
  submit,
} from './submitOrderForTests';

resetOrdersForEachTest();
beforeEach(() => void vi.useFakeTimers());

test.each<[string, () => SearchResult<string>, object]>([
  ['stands', () => 'found order', { status: 'accepted', reply: 'found order' }],
  [
    'was rejected, or ended without a trade',
    () => new CancelledSince('found order'),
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
  loseNextResponse();
  const afterAccepted = vi.fn();
  // `defer` calls `find` on subscription, so the throw in the last case arrives as an error of the
  // observable, not as an exception while the arguments are built.
  const outcome = await afterSearch(submit({ find: () => defer(() => of(find())), afterAccepted }));
  expect(outcome).toMatchObject(expected);
  expect(afterAccepted).toHaveBeenCalledTimes('reply' in expected ? 1 : 0);
  expect(send).toHaveBeenCalledOnce();
});

test('reloads the lists after an unknown outcome before the next order can be sent', async () => {
  loseNextResponse();
  // The lock has to be still held here, or a new order could be sent from outdated lists.
  const reload = vi.fn(async () => expect(isBusy(lockKey)).toBe(true));
  expect(await afterSearch(submit({ reload }))).toMatchObject({ status: 'unknown' });
  expect(reload).toHaveBeenCalledOnce();
  expect(send).toHaveBeenCalledOnce();
});

test('reports the earlier order without asking if its retry fails a check', async () => {
  loseNextResponse();
  // `find` reads this variable at each call: the first submit finds nothing, the retry finds the
  // order.
  let foundOrder: string | undefined;
  const find = () => of(foundOrder);
  expect(await afterSearch(submit({ find }))).toMatchObject({ status: 'unknown' });
  foundOrder = 'found order';
  const confirm = vi.fn(() => of(true));
  const failBalanceCheck = () => {
    throw { code: 'TOO_LITTLE' };
  };
  const retry = submit({ find, confirm, checks: [failBalanceCheck] });
  // The earlier order takes precedence over the failed check, so `TOO_LITTLE` doesn't appear in
  // the outcome.
  expect(await retry).toEqual({ status: 'accepted', reply: 'found order', isEarlier: true });
  expect(confirm).not.toHaveBeenCalled();
  expect(send).toHaveBeenCalledOnce();
});
