import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import * as appSettings from '@/platform/device/appSettings';
// The version for phones: without the extension, tests would load the one for browsers.
import { useCameraAccess } from './qrScanner.tsx';

const phone = vi.hoisted(() => ({
  permission: { granted: false, canAskAgain: true },
  request: vi.fn(),
  read: vi.fn(),
}));
vi.mock('expo-camera', () => ({
  useCameraPermissions: () => [phone.permission, phone.request, phone.read],
}));

test("opens the settings if the camera permission can't be requested again, and reads it afterwards", () => {
  const openSettings = vi.spyOn(appSettings, 'openAppSettings').mockReturnValue();
  const { result, rerender } = renderHook(useCameraAccess);
  // The hook requests access once by itself.
  expect(phone.request).toHaveBeenCalledOnce();
  phone.permission = { granted: false, canAskAgain: false };
  rerender();
  // The second element requests access.
  result.current[1]();
  expect(phone.request).toHaveBeenCalledOnce();
  expect(openSettings).toHaveBeenCalledOnce();
  // The user returns from the settings.
  act(() => void document.dispatchEvent(new Event('visibilitychange')));
  expect(phone.read).toHaveBeenCalledOnce();
});
