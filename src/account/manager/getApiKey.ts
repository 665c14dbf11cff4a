/*
 * Requests the account's API key with retries and reduces the reply to the fields the state holds,
 * with an empty alias. The key id is also put into the runtime state as a side effect.
 */
import { map, type Observable, tap } from 'rxjs';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { RuntimeStateManager, State } from '@/network/store/RuntimeStateManager';
import type { AccountApiKey } from '../state/accountInfo';

/** The key that the account's bots trade with. */
export const getApiKey = (): Observable<AccountApiKey> =>
  requestWithRetry(
    () =>
      Network.post<{ exchange: string; key_id: string }>({
        url: `${getHostConfig().manageApiHost}/api_key/`,
        data: { market: 'bot' },
        authType: AuthType.Access,
        needBearer: false,
      }),
    { name: '/api_key/', maxRetryCount: 2 },
  ).pipe(
    map(({ exchange, key_id }) => ({ exchange, key_id, alias: '' })),
    tap(({ key_id }) => {
      // An empty id is not stored, but the result is still emitted to the subscriber.
      if (key_id) RuntimeStateManager.shared.put('spotKeyId', State.DONE, key_id);
    }),
  );
