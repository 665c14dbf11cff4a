import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';

/** Asks the rebate service something about the signed-in user. */
export const requestRebate = <Reply>(path: string, retry?: { name: string; maxRetryCount: number }) => {
  const request = () =>
    Network.get<Reply>({ url: getHostConfig().rebateHost + path, authType: AuthType.Access });
  return retry ? requestWithRetry(request, retry) : request();
};

/** Makes whoever shares the code the inviter of the signed-in user. */
export const velkorInviteObservable = (code: string) =>
  Network.post({
    url: `${getHostConfig().rebateHost}/v2/bind_inviter`,
    data: { share_code: code },
    authType: AuthType.Access,
  });
