import { forkJoin, map, type Observable, switchMap } from 'rxjs';
import {
  defineRecord,
  flag,
  id,
  list,
  nested,
  numberOrNaN,
  numberOrUndefined,
  requireList,
  text,
  textList,
  toEnumValue,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { HostSetting } from '@/network/host/hostTable';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import { hosts } from '@/network/request/requests';
import { BASIC } from '@/network/request/riskData';
import { requireAccessToken, requireTradingToken } from '@/network/request/tokens';
import { stringEnum } from '@/network/stringEnum';
import { isRecord, toText } from '@/network/values';
import { KycLevel } from './KycLevel';
import { OtpState } from './OtpState';

// Requests of the account area: verification by codes, passkeys and captchas, identity data, withdrawals and their limits. Pages
// call them through `AccountService`, at the end of this file.

type Params = Record<string, unknown>;

const urlOf = (host: HostSetting, path: string) => `${hosts()[host]}${path}`;
/** For paths that require the time: those with `?ts` in `sandbox/contracts`. */
const timestampedUrl = (host: HostSetting, path: string) => `${urlOf(host, path)}?ts=${now()}`;

const getForUser = (url: string, data?: Params) => Network.get({ url, data, authType: AuthType.Access });
/** Posts as the signed-in user. `once`: the request is never repeated, even if no response arrives. */
const postForUser = (url: string, data?: Params) =>
  Network.post({ url, data, authType: AuthType.Access, once: true });

/**
 * Posts with data about the device (`bzdata`) and a signature, by which the server detects fraud. `authorization` replaces the
 * token of the signed-in user.
 */
const postWithDeviceData = (url: string, params: Params, authorization?: string): Observable<unknown> =>
  getTradeDependencyInstance()
    .calcEnvData(BASIC)
    .pipe(
      switchMap((bzdata) =>
        Network.post({
          url,
          data: { ...params, bzdata },
          ...(authorization ? { headers: { Authorization: authorization } } : { authType: AuthType.Access }),
          needRiskSignature: true,
          once: true,
        }),
      ),
    );

/** Unwraps `data`, as some responses nest it twice. */
const innerData = (response: unknown): unknown =>
  isRecord(response) ? (response.data ?? response) : response;

/** Fields in which later requests expect the ids of sent codes, by the type of the code. Other types use "email_code_id". */
const codeIdFields: Partial<Record<string, string>> = { sms: 'sms_code_id', voice: 'voice_code_id' };

/** The id under which the server stores the sent code or link. */
const readSentCode = defineRecord({ code_id: id() });

interface CodeRequest extends Params {
  /** "sms", "voice" or "email". */
  types: string[];
}

/** Sends one code per type. During a sign-in, `token` is the token of the current step. */
const sendVerifyCode = ({ types, ...params }: CodeRequest, token?: string) => {
  const url = timestampedUrl('accountHost', '/mfa/txn/v1/send_verify_code');
  const authorization = token && `Bearer ${token}`;
  return forkJoin(
    types.map((type) =>
      postWithDeviceData(url, { type, ...params }, authorization).pipe(
        map((response) => ({ [codeIdFields[type] ?? 'email_code_id']: readSentCode(response).code_id })),
      ),
    ),
  ).pipe(map((ids): Record<string, string> => Object.assign({}, ...ids)));
};

const withdraw = (params: Params) =>
  requireTradingToken().pipe(
    switchMap(({ awsToken = '', tradingToken = '' }) =>
      postWithDeviceData(
        timestampedUrl('walletApiHost', '/withdraw/'),
        params,
        // `awsToken` is the access token, `tradingToken` the one for spot. The last place is for a third token, and stays empty.
        `Bearer ${awsToken}|${tradingToken}|`,
      ),
    ),
  );

/** Whether the signed-in user has an authenticator. */
export const getOtpState = (): Observable<OtpState> =>
  requireAccessToken().pipe(
    switchMap((access_token) => postForUser(timestampedUrl('accountHost', '/otp/query'), { access_token })),
    map((response) => {
      const state = toEnumValue(OtpState, toRecordOrEmpty(innerData(response)).type);
      if (state === 'unknown') throw malformedReplyError(response);
      return state;
    }),
  );

export const hasAuthenticator = () => getOtpState().pipe(map((state) => state === 'BOUND'));

/** Verified identity data of the signed-in user. The server sends these names in camelCase, so each field repeats its name. */
const readKyc = defineRecord({
  kycLevel: numberOrNaN('kycLevel'),
  /** 99 exempts the user from verification: see `KycUserLevel`. */
  userLevel: numberOrUndefined('userLevel'),
  /** The user needs level 2: level 1 isn't offered. */
  OnlyKyc2: flag('OnlyKyc2'),
  isNewUser: flag('isNewUser'),
  kycRegion: text('kycRegion'),
  kycInfo: nested(
    defineRecord({
      levelInfo: list(
        defineRecord({ level: numberOrNaN(), result: text(), failReason: textList('failReason') }),
        'levelInfo',
      ),
    }),
    'kycInfo',
  ),
});

export const getKycData = () =>
  getForUser(urlOf('accountHost', '/user/get_kyc_info_v3')).pipe(
    map((response) => {
      const data = readKyc(response);
      return { ...data, lv2Info: data.kycInfo.levelInfo.find(({ level }) => level === KycLevel.lv2) };
    }),
  );

/** The captcha that the user solves as a step of a transaction. */
const readCaptcha = defineRecord({
  /** JSON. */
  captcha_data: { read: (data) => (typeof data === 'string' ? data : toText(data)) },
  request_id: id(),
});

/** Channels with an own quota for deposits and withdrawals. The app only shows the quota for coins. */
export const DwChannel = stringEnum('COIN');
export type DwChannel = keyof typeof DwChannel;

/**
 * Simple requests of the account area. Each returns a cold observable of the response's data. A "transaction" (`txn`) is the
 * verification that the servers require before an action such as a withdrawal: by codes, a passkey or a captcha.
 */
export const AccountService = {
  /** Starts the verification of an action. Returns the transaction's id and the required steps: see `readTransaction`. */
  generateMfaParams: (params: Params) =>
    postWithDeviceData(timestampedUrl('walletApiHost', '/generate_mfa_params/'), params),
  /** Like `generateMfaParams`, but for changes of passkeys, device keys and authenticators. */
  generatePasskeyMfaParams: (params: Params) =>
    postWithDeviceData(timestampedUrl('walletApiHost', '/generate_passkey_mfa_params/'), params),
  getCaptchaData: (params: { usage: string; txn_id: string }) =>
    postForUser(urlOf('walletApiHost', '/get_captcha_data/'), params).pipe(map(readCaptcha)),
  verifyCaptcha: (params: { txn_id: string; request_id: string; usage: string; captcha_data: unknown }) =>
    postForUser(urlOf('walletApiHost', '/verify_captcha/'), params),
  sendVerifyCode,
  /** Sends a link with which the user confirms a transaction. */
  sendHyperlink: (params: Params) =>
    postWithDeviceData(timestampedUrl('accountHost', '/mfa/txn/v1/send_hyperlink'), params).pipe(
      map(readSentCode),
    ),
  withdraw,
  getOtpState,
  getKycData,
  getPasskeyList: () =>
    postForUser(urlOf('accountServiceHost', '/account/passkey_list')).pipe(
      map((response) => ({ list: requireList(response, 'list') })),
    ),
  unbindBiometrics: (params: { bio_device_id: string; txn_id: string; bzdata: string }) =>
    postForUser(urlOf('accountServiceHost', '/account/unbind_biometric_keys'), params),
  /** Lets the account service check that the user isn't a bot. */
  recaptchaAssessment: (params: { captcha_token: string; ex_action: string }) =>
    Network.post({
      url: urlOf('accountServiceHost', '/account/recaptcha_assessment'),
      data: params,
      once: true,
    }),
  /** The anti-phishing code, which genuine emails of the exchange contain. Returned as `data`. */
  getAntiPhishing: () =>
    postForUser(urlOf('accountServiceHost', '/account/get_anti_phishing_code')).pipe(
      map((response) => {
        const code = innerData(response);
        if (isRecord(code)) throw malformedReplyError(code);
        // A code that consists of digits may arrive as a number.
        return { data: toOptionalText(code) ?? '' };
      }),
    ),
  /** Deposit or withdrawal limits by verification level. `site`: "velkor"; `direction`: "withdraw". */
  getQuotaRules: (params: { site: string; direction: string }) =>
    getForUser(urlOf('walletApiHost', '/quota_rules/'), { ...params, version: 0 }),
  /** The remaining limits of today. `kind`: "withdraw". */
  getDwRemainQuotas: (channel: DwChannel, kind: string) =>
    getForUser(urlOf('walletApiHost', '/remain_quotas/'), { channel, kind }),
};
