import { requireOptionalNativeModule } from 'expo';

/** Signs of a manipulated device, which are only reported to the servers. */
interface SecureDevice {
  isJailBroken: () => boolean;
  canMockLocation: () => boolean;
  /** Any of these signs. */
  trustFall: () => boolean;
  /** Android: a computer can control the device. */
  isAdbEnabled: () => boolean;
  /** iOS: why the device counts as jailbroken. */
  jailBrokenMessage: () => string;
  isDebuggedMode: () => Promise<boolean>;
  isDevelopmentSettingsMode: () => Promise<boolean>;
}

/** Null in builds without this module. The signs are unknown there. */
export const secureDevice = requireOptionalNativeModule<SecureDevice>('SecureDevice');
