import { map, type Observable } from 'rxjs';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { accountInfo } from '../state/accountInfo';

/** Whether the community knows the signed-in user as an expert. */
export const requestExpertFlag = (): Observable<boolean> =>
  Network.get<{ is_kol?: boolean }>({
    url: `${getHostConfig().kolApiHost}/expert/state/`,
    data: { user_id: accountInfo.read().userId },
    authType: AuthType.Access,
  }).pipe(map(({ is_kol }) => Boolean(is_kol)));
