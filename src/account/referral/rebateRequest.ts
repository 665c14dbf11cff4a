import { catchError, map, type Observable } from 'rxjs';
import { settleLost } from '@/account/errors/lostAnswer';
import { defineRecord, id } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';

/** Asks the rebate service something about the signed-in user. */
export const requestRebate = (path: string, retry?: { name: string; maxRetryCount: number }) => {
  const request = () => Network.get({ url: getHostConfig().rebateHost + path, authType: AuthType.Access });
  return retry ? requestWithRetry(request, retry) : request();
};

/** By whom the user was invited: both are empty for whom nobody has. */
export const readInviter = defineRecord({ share_code: id(), user_id: id() });

const isInviter = (code: string) =>
  requestRebate('/v2/my_inviter').pipe(map((reply) => readInviter(reply).share_code === code));

/** Makes whoever shares the code the inviter of the signed-in user. */
export const velkorInviteObservable = (code: string): Observable<unknown> =>
  Network.post({
    url: `${getHostConfig().rebateHost}/v2/bind_inviter`,
    data: { share_code: code },
    authType: AuthType.Access,
    once: true,
  }).pipe(catchError((error: unknown) => settleLost(error, () => isInviter(code))));
