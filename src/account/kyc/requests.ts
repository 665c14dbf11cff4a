import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/** The identity service takes the bare token. */
export const requestOf = (path: string, data?: Record<string, unknown>) => ({
  url: getHostConfig().accountServiceHost + path,
  data,
  authType: AuthType.Access,
  needBearer: false,
});

/** The token with which the identity service checks a user for level 2. */
export const queryKYCAccessToken = (userId: string, kyc_region?: string) =>
  Network.get<string>(requestOf('/user/get_sumsub_token_v2', { userId, ...(kyc_region && { kyc_region }) }));

export const saveKYCLevel1 = (form: Record<string, unknown>) =>
  Network.post<unknown>({ ...requestOf('/user/save_kyc_info_v2', form), once: true });

/** Lets a user begin level 2 anew. */
export const resetKYC2 = (userId: string) =>
  Network.post<unknown>({ ...requestOf('/migration/reset_kyc', { userId }), once: true });
