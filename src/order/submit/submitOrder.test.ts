/*
 * Follows a submitted order through its checks, declaration, confirmation, sending and
 * verification, and tests how each can end it. A `Subject` holds a step open where timing matters,
 * and the calls of the mocked `send` show what would have reached the server. An outcome is
 * 'stopped' where the user or a check says no, and 'rejected' where something throws.
 */
import { EMPTY, of, Subject, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { isBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { spotPairForTests } from '@/market/catalogue/pairForTests';
import type { Submission } from './submitOrder';
import { lockKey, type Order, resetOrdersForEachTest, send, submit } from './submitOrderForTests';

resetOrdersForEachTest();

test('places one order after two quick taps, even if its checks are slow', async () => {
  const check = new Subject<boolean>();
  // Both taps happen before the check has answered. The lock must therefore be taken before the
  // checks run, or both orders would pass them and be sent.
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
  // One call for two submits: the order without a pair skips the maintenance check, although the
  // mock would have stopped it too.
  expect(showMaintenance).toHaveBeenCalledOnce();
});

test('sends the confirmed values, even if the form has changed since', async () => {
  const form = { price: '60000' };
  const answer = new Subject<boolean>();
  const confirm = vi.fn(() => answer);
  const afterAccepted = vi.fn();
  const pendingOutcome = submit({ choice: form, confirm, afterAccepted });
  // The confirmation is reached asynchronously, so the form may only change once `confirm` has
  // been called.
  await vi.waitFor(() => expect(confirm).toHaveBeenCalledWith({ price: '60000' }));
  // Changes the very object that was passed as `choice`. If the order still read from it after the
  // confirmation, the reply would be 'new order at 70000'.
  form.price = '70000';
  answer.next(true);
  expect(await pendingOutcome).toEqual({ status: 'accepted', reply: 'new order at 60000' });
  expect(afterAccepted).toHaveBeenCalledWith('new order at 60000', { price: '60000' });
});

/** Returns a check that succeeds before the confirmation, and fails after it. */
const createFailingCheck = () => {
  let callCount = 0;
  return () => {
    callCount += 1;
    // The checks run again after the confirmation. Call 1 passes by returning nothing, and call 2
    // throws; the outcome is then an `OutdatedError` instead of this code, which only comes
    // through unchanged when the first run fails.
    if (callCount > 1) throw { code: 'TOO_LOW' };
  };
};

// `EMPTY` completes without a value and counts as a no, like `of(false)`. In the first row, the
// second check passes, which doesn't make up for the first.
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
  // A lock left behind would block the next attempt for the same key.
  expect(isBusy(lockKey)).toBe(false);
});

test('lets the user verify an order that the server holds, and sends it as verified at the next tap', async () => {
  // The code means that the order requires a verification.
  send.mockReturnValueOnce(throwError(() => ({ code: 40300993, data: {} })));
  const askUserToVerify = vi.fn(() => of('txn'));
  // Rejected even though the verification succeeded, because the held order isn't sent again by
  // itself.
  expect(await submit({ askUserToVerify })).toMatchObject({ status: 'rejected' });
  expect(send).toHaveBeenCalledOnce();
  const confirm = vi.fn(() => of(true));
  expect(await submit({ askUserToVerify, confirm })).toMatchObject({ status: 'accepted' });
  expect(confirm).toHaveBeenCalledOnce();
  // A third order shows that the transaction id is used up: the ids sent are none, 'txn', none.
  await submit({ askUserToVerify });
  expect(send.mock.calls.map(([, , txnID]) => txnID)).toEqual([undefined, 'txn', undefined]);
  expect(askUserToVerify).toHaveBeenCalledOnce();
});
