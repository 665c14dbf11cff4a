import type { IdentityCheck } from '@/account/kyc/identityKit';
import { $st } from '@/base/texts/translate';
import { dataOf } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import { isSandboxed } from '@/platform/build/isSandboxed';
import { getIdentityModule } from '@/platform/proof/identityModule';

/** What the identity service says at the end of a check, as far as the app reads it. */
const hasPassed = ({ actionResult, status }: Record<string, unknown>) =>
  dataOf(actionResult).answer === 'GREEN' || status === 'Approved';

/** Opens the identity service's pages. The outcome arrives through one of the three callbacks. */
export const launchSNSMobileSDK = ({
  accessToken,
  refreshAccessToken,
  localeStr: locale,
  onSuccess,
  onFailed,
  onCanceled,
}: IdentityCheck): void => {
  const launch = async (): Promise<unknown> => {
    const check = getIdentityModule();
    if (check) return await check({ accessToken, locale, isDebug: Constants.debug }, refreshAccessToken);
    if (!isSandboxed()) throw $st('check_not_here');
    const { playIdentityCheck } = await import('./playIdentityCheck');
    return await playIdentityCheck(accessToken);
  };
  const tell = (result: unknown) => {
    if (!isRecord(result)) onFailed?.(new Error('The identity check has ended without a result'));
    else if (hasPassed(result)) onSuccess?.(result);
    else onCanceled?.();
  };
  launch().then(tell, (error: unknown) => onFailed?.(error));
};
