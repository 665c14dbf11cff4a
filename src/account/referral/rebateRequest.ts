import { catchError, map, type Observable, tap } from 'rxjs';
import { resolveLostResponse } from '@/account/errors/lostResponse';
import { defineRecord, id } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { resetLocalReferralCode } from './pendingReferralCode';

/** Sends a query about the signed-in user to the rebate service. `retry.name` only appears in logs. */
export const requestRebate = (path: string, retry?: { name: string; maxRetryCount: number }) => {
  const request = () => Network.get({ url: getHostConfig().rebateHost + path, authType: AuthType.Access });
  return retry ? requestWithRetry(request, retry) : request();
};

/** The user who invited the signed-in user. Both fields are empty if there is none. */
export const readInviter = defineRecord({ share_code: id(), user_id: id() });

const isInviter = (code: string) =>
  requestRebate('/v2/my_inviter').pipe(map((response) => readInviter(response).share_code === code));

/** Sets the owner of the code as the inviter of the signed-in user. */
export const velkorInviteObservable = (code: string): Observable<unknown> =>
  Network.post({
    url: `${getHostConfig().rebateHost}/v2/bind_inviter`,
    data: { share_code: code },
    authType: AuthType.Access,
    once: true,
  }).pipe(
    catchError((error: unknown) => resolveLostResponse(error, () => isInviter(code))),
    // The next user of this device may have another inviter.
    tap(resetLocalReferralCode),
  );
