import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/** Makes whoever shares the code the inviter of the signed-in user. */
export const velkorInviteObservable = (code: string) =>
  Network.post({
    url: `${getHostConfig().rebateHost}/v2/bind_inviter`,
    data: { share_code: code },
    authType: AuthType.Access,
  });
