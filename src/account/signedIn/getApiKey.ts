import { map, type Observable, tap } from 'rxjs';
import type { AccountApiKey } from '@/account/state/accountInfo';
import { defineRecord, id } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { RuntimeStateManager, State } from '@/network/store/RuntimeStateManager';

const readKey = defineRecord({ exchange: id(), key_id: id() });

/** API key with which the account's bots trade. */
export const getApiKey = (): Observable<AccountApiKey> =>
  requestWithRetry(
    () =>
      Network.post({
        url: `${getHostConfig().manageApiHost}/api_key/`,
        data: { market: 'bot' },
        authType: AuthType.Access,
        // This service expects the token without "Bearer ".
        needBearer: false,
      }),
    { name: '/api_key/', maxRetryCount: 2 },
  ).pipe(
    // The server sends no alias.
    map((response) => ({ ...readKey(response), alias: '' })),
    tap(({ key_id }) => {
      // For the developer page.
      if (key_id) RuntimeStateManager.shared.put('spotKeyId', State.DONE, key_id);
    }),
  );
