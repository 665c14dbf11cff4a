import { defer, type Observable } from 'rxjs';
import { Constants } from '@/platform/build/constants';
import { secureDevice } from '@/platform/proof/secureDevice';

type RiskRecord = Record<string, unknown>;

/** Signs of a manipulated device: see `secureDevice`. */
const readSecurityFlags = async (): Promise<RiskRecord> => {
  const { isAndroid, isIos } = Constants;
  const synchronousFlags = {
    isJailBroken: secureDevice.isJailBroken(),
    canMockLocation: secureDevice.canMockLocation(),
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
    isDebuggedMode: debugResult.status === 'fulfilled' && debugResult.value,
    ...(isAndroid &&
      developerResult.status === 'fulfilled' && { isDevelopmentSettingsMode: developerResult.value }),
  };
};

/** Device data by which the servers assess risk. The app itself doesn't use it. */
export const getFingerPrint = (userId?: string): Observable<RiskRecord> =>
  defer(async () => {
    const flags = await readSecurityFlags();
    const { tzName, tzOffset, region, brand, model } = Constants;
    return {
      ...(await secureDevice.getFingerPrint()),
      ...flags,
      tz_name: tzName,
      tz_offset: tzOffset,
      sys_region: region,
      brand,
      model,
      ...(userId && { user_id: userId }),
    };
  });
