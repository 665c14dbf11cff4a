import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { Constants } from '@/platform/build/constants';
import { androidPermissions } from './androidPermissions';
import { checkAndroidPhotoLibrary, checkPhotoLibrary, checkPostNotifications } from './permissionChecks';

const { isAndroid, os_api } = Constants;
afterEach(() => Object.assign(Constants, { isAndroid, os_api }));

test.each([
  ['no Android phone', false, 33, 'denied', 'granted', 0],
  ['an Android that never asks', true, 32, 'denied', 'unavailable', 0],
  ['a phone that has allowed them', true, 33, 'granted', 'granted', 0],
  ['a phone that has not been asked', true, 33, 'denied', 'blocked', 1],
] as const)('notices on %s', async (_name, isOnAndroid, level, known, result, questions) => {
  Object.assign(Constants, { isAndroid: isOnAndroid, os_api: level });
  vi.spyOn(androidPermissions, 'check').mockResolvedValue(known);
  const ask = vi.spyOn(androidPermissions, 'request').mockResolvedValue('blocked');
  expect(await checkPostNotifications()).toBe(result);
  expect(ask).toHaveBeenCalledTimes(questions);
});

test('the photo library is looked at, and never asked for', async () => {
  vi.spyOn(androidPermissions, 'check').mockResolvedValue('denied');
  const ask = vi.spyOn(androidPermissions, 'request');
  expect(await firstValueFrom(checkAndroidPhotoLibrary())).toBe('denied');
  expect(await firstValueFrom(checkPhotoLibrary())).toBe('unavailable');
  expect(ask).not.toHaveBeenCalled();
});
