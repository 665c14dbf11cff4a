import { map } from 'rxjs';
import { toOptionalText } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';

/** These requests need the token without "Bearer". */
export const requestOf = (path: string, data?: Record<string, unknown>) => ({
  url: getHostConfig().accountServiceHost + path,
  data,
  authType: AuthType.Access,
  needBearer: false,
});

/** Throws if the response has no token. */
export const readToken = (response: unknown): string => {
  const token = toOptionalText(response);
  if (!token) throw malformedReplyError(undefined);
  return token;
};

/**
 * Returns the token with which the identity service starts verification of level 2: documents and face. `kyc_region` is the
 * country from level 1.
 */
export const queryKYCAccessToken = (userId: string, kyc_region?: string) =>
  Network.get(requestOf('/user/get_sumsub_token_v2', { userId, ...(kyc_region && { kyc_region }) })).pipe(
    map(readToken),
  );

/** Level 1 only requires this form with the user's personal data. */
export const saveKYCLevel1 = (form: Record<string, unknown>) =>
  Network.post({ ...requestOf('/user/save_kyc_info_v2', form), once: true });

/** Clears a failed verification of level 2, so that the user can start it again. */
export const resetKYC2 = (userId: string) =>
  Network.post({ ...requestOf('/migration/reset_kyc', { userId }), once: true });
