import { forkJoin, map, type Observable, switchMap } from 'rxjs';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { HostSetting } from '@/network/host/hostTable';
import { named } from '@/network/named';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { BASIC } from '@/network/request/riskData';
import { requireAccessToken, requireTradingToken } from '@/network/request/tokens';
import { isRecord } from '@/network/values';
import { KycLevel, type KycResult, type KycUserLevel } from './KycLevel';
import type { OtpState } from './OtpState';

type Params = Record<string, unknown>;

const urlOf = (host: HostSetting, path: string) =>
  `${getTradeDependencyInstance().getRunTimeHost()[host]}${path}`;
const timed = (host: HostSetting, path: string) => `${urlOf(host, path)}?ts=${now()}`;

const getForUser = <T>(url: string, data?: Params) =>
  Network.get<T>({ url, data, authType: AuthType.Access });
const postForUser = <T>(url: string, data?: Params) =>
  Network.post<T>({ url, data, authType: AuthType.Access, once: true });

/** A post that proves that it comes from the app on this device, as the signed-in user or with a token of its own. */
const postProved = <T>(url: string, params: Params, Authorization?: string): Observable<T> =>
  getTradeDependencyInstance()
    .calcEnvData(BASIC)
    .pipe(
      switchMap((bzdata) =>
        Network.post<T>({
          url,
          data: { ...params, bzdata },
          ...(Authorization ? { headers: { Authorization } } : { authType: AuthType.Access }),
          needRiskSignature: true,
          once: true,
        }),
      ),
    );

/** Some replies come in an envelope inside the envelope. */
const innerData = (reply: unknown): unknown => (isRecord(reply) ? (reply.data ?? reply) : reply);

const idNames: Partial<Record<string, string>> = { sms: 'sms_code_id', voice: 'voice_code_id' };

interface CodeRequest extends Params {
  /** "sms", "voice" or "email". */
  types: string[];
}

/** Sends a code of each kind. During a sign-in the step's own token speaks for the user. */
const sendVerifyCode = ({ types, ...params }: CodeRequest, token?: string) => {
  const url = timed('accountHost', '/mfa/txn/v1/send_verify_code');
  const authorization = token && `Bearer ${token}`;
  return forkJoin(
    types.map((type) =>
      postProved<{ code_id: string }>(url, { type, ...params }, authorization).pipe(
        map(({ code_id }) => ({ [idNames[type] ?? 'email_code_id']: code_id })),
      ),
    ),
  ).pipe(map((ids): Record<string, string> => Object.assign({}, ...ids)));
};

const withdraw = (params: Params) =>
  requireTradingToken().pipe(
    switchMap(({ awsToken = '', tradingToken = '' }) =>
      postProved<unknown>(
        timed('walletApiHost', '/withdraw/'),
        params,
        `Bearer ${awsToken}|${tradingToken}|`,
      ),
    ),
  );

/** Whether the signed-in user has an authenticator. */
export const getOtpState = (): Observable<OtpState> =>
  requireAccessToken().pipe(
    switchMap((access_token) => postForUser(timed('accountHost', '/otp/query'), { access_token })),
    map((reply) => (innerData(reply) as { type: OtpState }).type),
  );

export const hasAuthenticator = () => getOtpState().pipe(map((state) => state === 'BOUND'));

interface LevelInfo {
  level: number;
  result: KycResult | (string & {});
  failReason?: string[];
}

/** What the exchange has verified of the signed-in user. */
interface KycReply {
  kycLevel: KycLevel;
  userLevel?: KycUserLevel | number;
  OnlyKyc2?: boolean;
  isNewUser?: boolean;
  kycRegion?: string;
  kycInfo?: { levelInfo?: LevelInfo[] };
}

export const getKycData = () =>
  getForUser<KycReply>(urlOf('accountHost', '/user/get_kyc_info_v3')).pipe(
    map((data) => ({
      ...data,
      lv2Info: data.kycInfo?.levelInfo?.find(({ level }) => level === KycLevel.lv2),
    })),
  );

/** What a deposit and withdrawal quota is asked for. */
export const DwChannel = named('COIN');
export type DwChannel = keyof typeof DwChannel;

/** The account's plain requests. Each gives a cold stream of the reply's data. */
export const AccountService = {
  generateMfaParams: (params: Params) =>
    postProved<unknown>(timed('walletApiHost', '/generate_mfa_params/'), params),
  generatePasskeyMfaParams: (params: Params) =>
    postProved<unknown>(timed('walletApiHost', '/generate_passkey_mfa_params/'), params),
  getCaptchaData: (params: { usage: string; txn_id: string }) =>
    postForUser<{ captcha_data: string; request_id: string }>(
      urlOf('walletApiHost', '/get_captcha_data/'),
      params,
    ),
  verifyCaptcha: (params: { txn_id: string; request_id: string; usage: string; captcha_data: unknown }) =>
    postForUser<unknown>(urlOf('walletApiHost', '/verify_captcha/'), params),
  sendVerifyCode,
  /** Sends a link by which the user confirms a transaction. */
  sendHyperlink: (params: Params) =>
    postProved<{ code_id: string }>(timed('accountHost', '/mfa/txn/v1/send_hyperlink'), params),
  withdraw,
  getOtpState,
  getKycData,
  getPasskeyList: () =>
    postForUser<{ list?: unknown[] }>(urlOf('accountServiceHost', '/account/passkey_list')),
  unbindBiometrics: (params: { bio_device_id: string; txn_id: string; bzdata: string }) =>
    postForUser<unknown>(urlOf('accountServiceHost', '/account/unbind_biometric_keys'), params),
  /** Has the account service judge whether a person is at work. */
  recaptchaAssessment: (params: { captcha_token: string; ex_action: string }) =>
    Network.post<unknown>({
      url: urlOf('accountServiceHost', '/account/recaptcha_assessment'),
      data: params,
      once: true,
    }),
  /** The word that every true e-mail of the exchange shows this user: `data` of the reply. */
  getAntiPhishing: () =>
    postForUser<unknown>(urlOf('accountServiceHost', '/account/get_anti_phishing_code')).pipe(
      map((reply) => ({ data: innerData(reply) })),
    ),
  /** The limits of deposits or withdrawals. */
  getQuotaRules: (params: { site: string; direction: string }) =>
    getForUser<unknown>(urlOf('walletApiHost', '/quota_rules/'), params),
  /** What is left of the user's limits today. */
  getDwRemainQuotas: (channel: DwChannel, kind: string) =>
    getForUser<unknown>(urlOf('walletApiHost', '/remain_quotas/'), { channel, kind }),
};
