/*
 * Checks the path of an order from its rejection to the `txnID` that lets the caller send it
 * again. Fake orders and a mocked `verify` stand in for the server and the user. Each test looks
 * at the final outcome and at the calls that `verify` received.
 */
import { lastValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { createOrderWithVerify } from '@/account/spare/createOrderWithVerify';
import { otherMethodError } from '@/account/verification/otherMethodError';
import type { CreateOrderVerify } from './verifyHeldOrder';

/** An order that the server rejects until the user has verified it. The caller then sends it again with the `txnID`. */
const holdOrder = (data: unknown) => () => throwError(() => ({ code: 40300993, data }));
/**
 * `lastValueFrom` subscribes, which starts the order, and rejects with whatever error the
 * observable ends with.
 */
const submit = (order: Parameters<typeof createOrderWithVerify>[0], verify: CreateOrderVerify) =>
  lastValueFrom(createOrderWithVerify(order, verify));
const createVerify = () => vi.fn<CreateOrderVerify>(() => of('txn'));

// Only the code of a held order may lead to `verify`. Code 1 and an error of `undefined` must both
// come back as they were.
test('accepted and rejected orders are not verified', async () => {
  const verify = createVerify();
  const rejection = { code: 1, message: 'no money' };
  expect(await submit(() => of('order'), verify)).toBe('order');
  await expect(submit(() => throwError(() => rejection), verify)).rejects.toBe(rejection);
  await expect(submit(() => throwError(() => undefined), verify)).rejects.toBeUndefined();
  expect(verify).not.toHaveBeenCalled();
});

// Each row gives the server's data and the expected flag: a `null` flag turns into `true`, but an
// explicit `false` is kept.
test.each([
  // Unknown fields such as "secret" aren't sent back.
  [{ side: 'buy', price: '1', secret: 'x' }, true],
  // A missing `confirmed_sensitive` counts as `true`, which the app sends with all orders.
  [{ side: 'buy', price: '1', confirmed_sensitive: null }, true],
  [{ side: 'buy', price: '1', confirmed_sensitive: false }, false],
])('a held order %o fails with the id of its verification', async (data, confirmed_sensitive) => {
  const verify = createVerify();
  const order = vi.fn(holdOrder(data));
  await expect(submit(order, verify)).rejects.toEqual({ txnID: 'txn' });
  // The inner array holds one item, so the first attempt must pass no `withoutPasskey` argument.
  expect(verify.mock.calls).toEqual([[{ side: 'buy', price: '1', confirmed_sensitive }]]);
  expect(order).toHaveBeenCalledTimes(1);
});

test('asks once more with another method if the user leaves the passkey step', async () => {
  const leavePasskey = () => throwError(() => otherMethodError);
  const verify = vi.fn<CreateOrderVerify>(leavePasskey);
  // When the second attempt is left as well, the error goes to the caller. There is no third
  // attempt.
  await expect(submit(holdOrder({}), verify)).rejects.toBe(otherMethodError);
  expect(verify.mock.calls.map(([, withoutPasskey]) => withoutPasskey)).toEqual([undefined, true]);

  // The reset also clears the recorded calls. After it, the first call fails and later ones emit
  // 'second', so the expected `txnID` can only come from the repeated verification.
  verify.mockReset().mockImplementationOnce(leavePasskey).mockReturnValue(of('second'));
  await expect(submit(holdOrder({}), verify)).rejects.toEqual({ txnID: 'second' });
});
