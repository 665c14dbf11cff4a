import { isRecord } from '@/network/values';
import { Constants } from '@/platform/constants';
import type { IdentityCheck } from '../../../kyc/identityKit';
import type { IdentityResult } from './IdentityResult';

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
    // A page of the sandbox stands in for the service's own module, which only its builds contain.
    const { sandboxIdentityService } = await import('./sandboxIdentityService');
    const configuration = sandboxIdentityService.init(accessToken, refreshAccessToken);
    return await configuration.withDebug(Constants.debug).withLocale(localeStr).build().launch();
  };
  const tell = (result: unknown) => {
    if (!isRecord(result)) onFailed?.(new Error('The identity check has ended without a result'));
    else if (hasPassed(result)) onSuccess?.(result);
    else onCanceled?.();
  };
  launch().then(tell, (error: unknown) => onFailed?.(error));
};
