/*
 * Loads the same value with a temporary and then a permanent sign-in, and checks what remains
 * under the key after each.
 */
import { firstValueFrom, of } from 'rxjs';
import { afterEach, expect, test } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { registerSignInType } from './signInType';
import { storedThenFresh } from './storedThenFresh';

const key = 'KEY_LAST_BALANCES';
afterEach(() => {
  registerSignInType(() => false);
  LocalStorage.removeItem(key);
});

test('stores data of a user only if the sign-in is permanent', async () => {
  const load = () => firstValueFrom(storedThenFresh(key, of('12,345 USDT')));
  const readStored = () => firstValueFrom(LocalStorage.getObject<{ answer: string }>(key));
  // `true`: the sign-in ends when the browser closes.
  registerSignInType(() => true);
  expect(await load()).toBe('12,345 USDT');
  expect(await readStored()).toBeUndefined();
  registerSignInType(() => false);
  await load();
  // A partial match, as the value is handed to the cache together with a `userId`, which this test
  // doesn't set.
  expect(await readStored()).toMatchObject({ answer: '12,345 USDT' });
});
