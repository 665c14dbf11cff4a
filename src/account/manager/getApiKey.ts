import { map, type Observable, tap } from 'rxjs';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { NetworkUtils } from '@/network/request/NetworkUtils';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { RuntimeStateManager, State } from '@/network/store/RuntimeStateManager';
import type { AccountApiKey } from '../state/accountInfo';

/** The key that the account's bots trade with. */
export const getApiKey = (): Observable<AccountApiKey> =>
  requestWithRetry(
    () =>
      NetworkUtils.post<{ exchange: string; key_id: string }>({
        url: `${getHostConfig().manageApiHost}/api_key/`,
        data: { market: 'bot' },
        authorize: true,
      }),
    { name: '/api_key/', maxRetryCount: 2 },
  ).pipe(
    map(({ exchange, key_id }) => ({ exchange, key_id, alias: '' })),
    tap(({ key_id }) => {
      if (key_id) RuntimeStateManager.shared.put('spotKeyId', State.DONE, key_id);
    }),
  );
