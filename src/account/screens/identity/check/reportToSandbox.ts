import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/**
 * Sends the result that was selected in `SandboxIdentityPage`. `accessToken` belongs to the identity check, not to the session of
 * the user. The paths don't exist on real servers.
 */
export const reportToSandbox = (accessToken: string, isPassed: boolean) => {
  // The sandbox marks the tokens of face checks in this way.
  const path = accessToken.startsWith('face.')
    ? '/mfa/txn/v1/sandbox_face_result'
    : '/user/sandbox_identity_result';
  const url = getHostConfig().accountServiceHost + path;
  const data = { access_token: accessToken, isPassed };
  return Network.post({ url, data, authType: AuthType.Access, once: true });
};
