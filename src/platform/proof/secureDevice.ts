import { device } from '@/platform/device/device';

/**
 * Signs that a phone is not as its maker left it. They are told to the servers and change nothing in the app. No build
 * has a way to find them yet, so none is ever seen.
 */
export const secureDevice = {
  isJailBroken: () => false,
  canMockLocation: () => false,
  /** All signs in one. */
  trustFall: () => false,
  /** Android: a computer can control the phone. */
  isAdbEnabled: () => false,
  /** iOS: why the phone counts as jail-broken. */
  jailBrokenMessage: () => '',
  isDebuggedMode: async () => false,
  isDevelopmentSettingsMode: async () => false,
  /** By what else servers tell one phone from another. */
  getFingerPrint: async (): Promise<Record<string, unknown>> => ({
    manufacturer: device.manufacturer,
    screen: `${Math.round(device.width)}x${Math.round(device.height)}`,
    pixel_ratio: device.pixelRatio,
  }),
};
