import { defer, type Observable } from 'rxjs';
import { Constants } from '@/platform/build/constants';
import { device } from '@/platform/device/device';
import { secureDevice } from '@/platform/proof/secureDevice';

type RiskRecord = Record<string, unknown>;

/** Signs of a manipulated device. Empty in builds without the native module that detects them. */
const readSecurityFlags = async (): Promise<RiskRecord> => {
  if (!secureDevice) return {};
  const { isAndroid, isIos } = Constants;
  const synchronousFlags = {
    isJailBroken: secureDevice.isJailBroken(),
    canMockLocation: secureDevice.canMockLocation(),
    // The module's overall result: true with any of these signs.
    trustFall: secureDevice.trustFall(),
    ...(isAndroid && { isAdbEnabled: secureDevice.isAdbEnabled() }),
    ...(isIos && { jailBrokenMessage: secureDevice.jailBrokenMessage() }),
  };
  const [debugResult, developerResult] = await Promise.allSettled([
    secureDevice.isDebuggedMode(),
    isAndroid ? secureDevice.isDevelopmentSettingsMode() : undefined,
  ]);
  return {
    ...synchronousFlags,
    // The servers' format after a failed check: `isDebuggedMode` is false, and `isDevelopmentSettingsMode` is omitted.
    isDebuggedMode: debugResult.status === 'fulfilled' && debugResult.value,
    ...(isAndroid &&
      developerResult.status === 'fulfilled' && { isDevelopmentSettingsMode: developerResult.value }),
  };
};

/** Device data by which the servers assess risk. The app itself doesn't use it. */
export const getFingerPrint = (userId?: string): Observable<RiskRecord> =>
  defer(async () => {
    const { tzName, tzOffset, region, brand, model } = Constants;
    return {
      manufacturer: device.manufacturer,
      screen: `${Math.round(device.width)}x${Math.round(device.height)}`,
      pixel_ratio: device.pixelRatio,
      ...(await readSecurityFlags()),
      tz_name: tzName,
      tz_offset: tzOffset,
      sys_region: region,
      brand,
      model,
      ...(userId && { user_id: userId }),
    };
  });
