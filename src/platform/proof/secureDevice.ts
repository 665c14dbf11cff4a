import { device } from '@/platform/device/device';

/** Signs of a manipulated device, which are only reported to the servers. Detection isn't implemented yet, so all are false. */
export const secureDevice = {
  isJailBroken: () => false,
  canMockLocation: () => false,
  /** Any of these signs. */
  trustFall: () => false,
  /** Android: a computer can control the device. */
  isAdbEnabled: () => false,
  /** iOS: why the device counts as jailbroken. */
  jailBrokenMessage: () => '',
  isDebuggedMode: async () => false,
  isDevelopmentSettingsMode: async () => false,
  /** Further data that distinguishes devices. */
  getFingerPrint: async (): Promise<Record<string, unknown>> => ({
    manufacturer: device.manufacturer,
    screen: `${Math.round(device.width)}x${Math.round(device.height)}`,
    pixel_ratio: device.pixelRatio,
  }),
};
