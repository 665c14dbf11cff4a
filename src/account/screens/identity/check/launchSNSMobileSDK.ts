import type { IdentityCheck } from '@/account/kyc/identityKit';
import { $st } from '@/base/texts/translate';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import { isSandboxed } from '@/platform/build/isSandboxed';
import { getIdentityModule } from '@/platform/proof/identityModule';

/** Whether the identity service has approved the user. */
const hasPassed = ({ actionResult, status }: Record<string, unknown>) =>
  toRecordOrEmpty(actionResult).answer === 'GREEN' || status === 'Approved';

/** Opens the identity service's pages. Calls exactly one of the three callbacks at the end. */
export const launchSNSMobileSDK = ({
  accessToken,
  refreshAccessToken,
  localeStr: locale,
  onSuccess,
  onFailed,
  onCanceled,
}: IdentityCheck): void => {
  const launch = async (): Promise<unknown> => {
    const identityModule = getIdentityModule();
    if (identityModule)
      return await identityModule({ accessToken, locale, isDebug: Constants.debug }, refreshAccessToken);
    // A text, which callers show to the user as it is.
    if (!isSandboxed()) throw $st('check_not_here');
    const { simulateIdentityCheck: simulateCheck } = await import('./simulateIdentityCheck');
    return await simulateCheck(accessToken);
  };
  const reportResult = (result: unknown) => {
    if (!isRecord(result)) onFailed?.(new Error('The identity check has ended without a result'));
    else if (hasPassed(result)) onSuccess?.(result);
    // The user has left, or the result is negative or still pending: callers load the current state.
    else onCanceled?.();
  };
  launch().then(reportResult, (error: unknown) => onFailed?.(error));
};
