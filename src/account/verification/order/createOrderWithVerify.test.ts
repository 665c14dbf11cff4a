/*
 * Checks how an order and its verification work together, with both replaced by small observables.
 * `submit` turns the outcome into a promise, so a held order shows up as a rejection that holds
 * the `txnID`.
 */
import { lastValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { withoutPasskeyError } from '@/account/verification/withoutPasskeyError';
import { type CreateOrderVerify, createOrderWithVerify } from './createOrderWithVerify';

/**
 * Throws a new error at each subscription, with the code that marks an order as held.
 */
const held = (data: unknown) => () => throwError(() => ({ code: 40300993, data }));
const submit = (order: Parameters<typeof createOrderWithVerify>[0], verify: CreateOrderVerify) =>
  lastValueFrom(createOrderWithVerify(order, verify));
const passed = () => vi.fn<CreateOrderVerify>(() => of('txn'));

// `toBe` demands the very same error object, not a copy. The `undefined` case proves that an error
// without fields can be inspected too.
test('an order that the server takes, or refuses for good, is not confirmed', async () => {
  const verify = passed();
  const refusal = { code: 1, message: 'no money' };
  expect(await submit(() => of('order'), verify)).toBe('order');
  await expect(submit(() => throwError(() => refusal), verify)).rejects.toBe(refusal);
  await expect(submit(() => throwError(() => undefined), verify)).rejects.toBeUndefined();
  expect(verify).not.toHaveBeenCalled();
});

// `false` must survive, while `null` becomes `true`. `toEqual` ignores keys whose value is
// `undefined`, so the summary's absent fields needn't be listed, but a leaked `secret` would fail.
test.each([
  [{ side: 'buy', price: '1', secret: 'x' }, true],
  [{ side: 'buy', price: '1', confirmed_sensitive: null }, true],
  [{ side: 'buy', price: '1', confirmed_sensitive: false }, false],
])('a held order %o fails with the id of its confirmation', async (data, confirmed_sensitive) => {
  const verify = passed();
  const order = vi.fn(held(data));
  await expect(submit(order, verify)).rejects.toEqual({ txnID: 'txn' });
  expect(verify.mock.calls).toEqual([[{ side: 'buy', price: '1', confirmed_sensitive }]]);
  // One call proves that the order isn't repeated automatically.
  expect(order).toHaveBeenCalledTimes(1);
});

test('who leaves the passkey is asked once more, in another way', async () => {
  const leave = () => throwError(() => withoutPasskeyError);
  const verify = vi.fn<CreateOrderVerify>(leave);
  await expect(submit(held({}), verify)).rejects.toBe(withoutPasskeyError);
  expect(verify.mock.calls.map(([, withoutPasskey]) => withoutPasskey)).toEqual([undefined, true]);

  // Only the first attempt is left; the second emits, and its id reaches the caller.
  verify.mockReset().mockImplementationOnce(leave).mockReturnValue(of('second'));
  await expect(submit(held({}), verify)).rejects.toEqual({ txnID: 'second' });
});
