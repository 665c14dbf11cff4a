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
  expect(await read()).toBeNull();

  changeReferralCode('BOB');
  expect(await read()).toBe('BOB');
  resetLocalReferralCode();
  expect(await read()).toBeNull();
});

// Earlier versions stored the bare code. One that consists of digits can be valid JSON, unlike the others.
test.each(['ANN', '0123', '123456'])(
  'the code %s of an earlier version remains valid for one more day',
  async (code) => {
    vi.useFakeTimers({ now: 1000 });
    LocalStorage.set('KEY_INVITE_INFO', code);
    expect(await read()).toBe(code);
    vi.setSystemTime(1000 + day);
    expect(await read()).toBeNull();
  },
);
