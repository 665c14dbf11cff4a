import { isRecord } from '@/network/values';
import { Constants } from '@/platform/constants';
import type { IdentityCheck } from '../../../kyc/identityKit';
import type { IdentityResult } from './IdentityResult';
import { getIdentityService } from './identityService';

const hasPassed = ({ actionResult, status }: IdentityResult) =>
  actionResult?.answer === 'GREEN' || status === 'Approved';

/** Opens the identity service's pages. The outcome arrives through one of the three callbacks. */
export const launchSNSMobileSDK = ({
  accessToken,
  refreshAccessToken,
  localeStr,
  onSuccess,
  onFailed,
  onCanceled,
}: IdentityCheck): void => {
  const launch = async () => {
    const service = await getIdentityService();
    const configuration = service.init(accessToken, refreshAccessToken);
    return await configuration.withDebug(Constants.debug).withLocale(localeStr).build().launch();
  };
  const tell = (result: unknown) => {
    if (!isRecord(result)) onFailed?.(new Error('The identity check has ended without a result'));
    else if (hasPassed(result)) onSuccess?.(result);
    else onCanceled?.();
  };
  launch().then(tell, (error: unknown) => onFailed?.(error));
};
