/*
 * Runs `storedForUser` with a session that ends with the browser and then with one that doesn't,
 * and looks at what is left under the key.
 */
import { firstValueFrom, of } from 'rxjs';
import { afterEach, expect, test } from 'vitest';
import { LocalStorage } from '@/network/store/LocalStorage';
import { lendSessionEnd } from './sessionEnd';
import { storedForUser } from './storedForUser';

const key = 'KEY_LAST_BALANCES';
afterEach(() => {
  lendSessionEnd(() => false);
  LocalStorage.removeItem(key);
});

test('what a user had stays on the device only where they want to be remembered', async () => {
  const ask = () => firstValueFrom(storedForUser(key, of('12,345 USDT')));
  const kept = () => firstValueFrom(LocalStorage.getObject<{ answer: string }>(key));
  lendSessionEnd(() => true);
  expect(await ask()).toBe('12,345 USDT');
  // `storedForUser` has returned `asking` as it is, before reaching `copyFirst`, so nothing was
  // written.
  expect(await kept()).toBeUndefined();
  lendSessionEnd(() => false);
  await ask();
  expect(await kept()).toMatchObject({ answer: '12,345 USDT' });
});
