/*
 * Tests the permission checks with spies in place of the system calls. The table cases set the
 * platform and API level on the shared `Constants`, then compare the result and the number of
 * requests. The last test reads the photo checks through their observables.
 */
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { Constants } from '@/platform/build/constants';
import { androidPermissions } from './androidPermissions';
import { checkAndroidPhotoLibrary, checkPhotoLibrary, checkPostNotifications } from './permissionChecks';

const { isAndroid, os_api } = Constants;
// The tests change `Constants` in place, so the values saved above are put back after each one.
afterEach(() => Object.assign(Constants, { isAndroid, os_api }));

// Android asks from API level 33 on. In this test, the user always refuses, with the result "blocked".
test.each([
  ['another device than Android', false, 33, 'denied', 'granted', 0],
  ['an Android version that never asks', true, 32, 'denied', 'unavailable', 0],
  ['a device that has granted the permission', true, 33, 'granted', 'granted', 0],
  ["a device that hasn't been asked yet", true, 33, 'denied', 'blocked', 1],
] as const)(
  'returns the notification permission for %s',
  async (_name, isOnAndroid, apiLevel, current, result, requestCount) => {
    // Off Android or at level 32, the function returns before it reads `current`, so "denied"
    // leads to no request there.
    Object.assign(Constants, { isAndroid: isOnAndroid, os_api: apiLevel });
    vi.spyOn(androidPermissions, 'check').mockResolvedValue(current);
    const ask = vi.spyOn(androidPermissions, 'request').mockResolvedValue('blocked');
    expect(await checkPostNotifications()).toBe(result);
    expect(ask).toHaveBeenCalledTimes(requestCount);
  },
);

test('the photo library permission is checked, but never requested', async () => {
  vi.spyOn(androidPermissions, 'check').mockResolvedValue('denied');
  const ask = vi.spyOn(androidPermissions, 'request');
  // `defer` runs the check only when `firstValueFrom` subscribes.
  expect(await firstValueFrom(checkAndroidPhotoLibrary())).toBe('denied');
  // On iOS, the system picker needs no permission.
  expect(await firstValueFrom(checkPhotoLibrary())).toBe('unavailable');
  expect(ask).not.toHaveBeenCalled();
});
