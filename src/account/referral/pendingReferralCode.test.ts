import { DeviceEventEmitter } from 'react-native';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { day } from '@/network/clock/spans';
import { LocalStorage } from '@/network/store/LocalStorage';
import { changeReferralCode, getReferralCode, resetLocalReferralCode } from './pendingReferralCode';

const read = () => firstValueFrom(getReferralCode());
afterEach(() => vi.useRealTimers());

test('a shared code counts for a day, and the latest one only', async () => {
  vi.useFakeTimers({ now: 1000 });
  const told = vi.fn();
  const listening = DeviceEventEmitter.addListener('INVITE_CODE_CHANGED', told);
  changeReferralCode('OLD');
  changeReferralCode('ANN');
  listening.remove();
  expect(told.mock.calls).toEqual([['OLD'], ['ANN']]);
  vi.setSystemTime(1000 + 86_399_999);
  expect(await read()).toBe('ANN');
  vi.setSystemTime(1000 + day);
  expect(await read()).toBeNull();
  resetLocalReferralCode();
  expect(await read()).toBeNull();
});

test('a bare code of an earlier version counts for another day', async () => {
  vi.useFakeTimers({ now: 1000 });
  LocalStorage.set('KEY_INVITE_INFO', 'ANN');
  expect(await read()).toBe('ANN');
  vi.setSystemTime(1000 + day);
  expect(await read()).toBeNull();
});
