/*
 * Checks how a stored referral code ages, with the clock frozen so that expiry can be tested to
 * the millisecond. One test stores codes through `changeReferralCode` and reads them back. The
 * other writes raw records under the storage key itself, to check how records without a usable
 * time are read and renewed.
 */
import { DeviceEventEmitter } from 'react-native';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { day } from '@/network/clock/spans';
import { changeReferralCode, getReferralCode, resetLocalReferralCode } from './pendingReferralCode';

const read = () => firstValueFrom(getReferralCode());
afterEach(() => vi.useRealTimers());

test('keeps only the latest code, for one day', async () => {
  vi.useFakeTimers({ now: 1000 });
  const listener = vi.fn();
  const subscription = DeviceEventEmitter.addListener('INVITE_CODE_CHANGED', listener);
  changeReferralCode('OLD');
  changeReferralCode('ANN');
  subscription.remove();
  expect(listener.mock.calls).toEqual([['OLD'], ['ANN']]);
  // One millisecond before the code expires.
  vi.setSystemTime(1000 + 86_399_999);
  expect(await read()).toBe('ANN');
  vi.setSystemTime(1000 + day);
  // At exactly one day, the remaining time is 0, which already counts as expired.
  expect(await read()).toBeNull();

  changeReferralCode('BOB');
  expect(await read()).toBe('BOB');
  resetLocalReferralCode();
  expect(await read()).toBeNull();
});

test.each([
  // One that consists of digits can be valid JSON, unlike the others.
  ['a bare code, as earlier versions did', 'ANN', 'ANN'],
  ['a bare code of digits', '0123', '0123'],
  ['a bare code that is valid JSON', '123456', '123456'],
  ['no time', '{"code":"ANN"}', 'ANN'],
  ['a time in the far future', '{"code":"ANN","expireTime":9e15}', 'ANN'],
])('a record with %s remains valid for one more day', async (_, stored, code) => {
  vi.useFakeTimers({ now: 1000 });
  LocalStorage.set('KEY_INVITE_INFO', stored);
  // This first read rewrites the record with an expiry of 1000 + 86,400,000. Without it, the day
  // would only start at the later read, which would then still return the code.
  expect(await read()).toBe(code);
  vi.setSystemTime(1000 + day);
  expect(await read()).toBeNull();
});
