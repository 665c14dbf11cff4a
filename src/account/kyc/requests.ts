import { getHostConfig } from '@/network/host/HostConfigManager';
import { ObservableUtils } from '@/network/request/ObservableUtils';

const urlOf = (path: string) => getHostConfig().accountServiceHost + path;

/** The token with which the identity service checks a user for level 2. */
export const queryKYCAccessToken = (userId: string, region?: string) =>
  ObservableUtils.get<string>(
    urlOf('/user/get_sumsub_token_v2'),
    region ? { userId, kyc_region: region } : { userId },
    {},
    true,
  );

/** The token for the identity check before an authenticator is reset. */
export const getResetOtpSumsubToken = () =>
  ObservableUtils.get<string>(urlOf('/user/get_resetotp_sumsub_token'), undefined, {}, true);

export const saveKYCLevel1 = (form: Record<string, unknown>) =>
  ObservableUtils.post<unknown>(urlOf('/user/save_kyc_info_v2'), form, {}, true);

/** Lets a user begin level 2 anew. */
export const resetKYC2 = (userId: string) =>
  ObservableUtils.post<unknown>(urlOf('/migration/reset_kyc'), { userId }, {}, true);
