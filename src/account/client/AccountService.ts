import { forkJoin, map, type Observable, switchMap } from 'rxjs';
import {
  count,
  dataOf,
  defineRecord,
  figure,
  flag,
  id,
  list,
  part,
  requireList,
  text,
  textList,
  textOf,
  toEnumValue,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { HostSetting } from '@/network/host/hostTable';
import { named } from '@/network/named';
import { hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import { BASIC } from '@/network/request/riskData';
import { requireAccessToken, requireTradingToken } from '@/network/request/tokens';
import { isRecord, toText } from '@/network/values';
import { KycLevel } from './KycLevel';
import { OtpState } from './OtpState';

type Params = Record<string, unknown>;

const urlOf = (host: HostSetting, path: string) => `${hosts()[host]}${path}`;
const timed = (host: HostSetting, path: string) => `${urlOf(host, path)}?ts=${now()}`;

const getForUser = (url: string, data?: Params) => Network.get({ url, data, authType: AuthType.Access });
const postForUser = (url: string, data?: Params) =>
  Network.post({ url, data, authType: AuthType.Access, once: true });

/** A post that proves that it comes from the app on this device, as the signed-in user or with a token of its own. */
const postProved = (url: string, params: Params, Authorization?: string): Observable<unknown> =>
  getTradeDependencyInstance()
    .calcEnvData(BASIC)
    .pipe(
      switchMap((bzdata) =>
        Network.post({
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

/** By its id the servers know the code or the link that they have sent. */
const readSending = defineRecord({ code_id: id() });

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
      postProved(url, { type, ...params }, authorization).pipe(
        map((reply) => ({ [idNames[type] ?? 'email_code_id']: readSending(reply).code_id })),
      ),
    ),
  ).pipe(map((ids): Record<string, string> => Object.assign({}, ...ids)));
};

const withdraw = (params: Params) =>
  requireTradingToken().pipe(
    switchMap(({ awsToken = '', tradingToken = '' }) =>
      postProved(timed('walletApiHost', '/withdraw/'), params, `Bearer ${awsToken}|${tradingToken}|`),
    ),
  );

/** Whether the signed-in user has an authenticator. */
export const getOtpState = (): Observable<OtpState> =>
  requireAccessToken().pipe(
    switchMap((access_token) => postForUser(timed('accountHost', '/otp/query'), { access_token })),
    map((reply) => {
      const state = toEnumValue(OtpState, dataOf(innerData(reply)).type);
      if (state === 'unknown') throw malformedReplyError(reply);
      return state;
    }),
  );

export const hasAuthenticator = () => getOtpState().pipe(map((state) => state === 'BOUND'));

/** What the exchange has verified of the signed-in user. Its servers write these names as the app does. */
const readKyc = defineRecord({
  kycLevel: figure('kycLevel'),
  userLevel: count('userLevel'),
  OnlyKyc2: flag('OnlyKyc2'),
  isNewUser: flag('isNewUser'),
  kycRegion: text('kycRegion'),
  kycInfo: part(
    defineRecord({
      levelInfo: list(
        defineRecord({ level: figure(), result: text(), failReason: textList('failReason') }),
        'levelInfo',
      ),
    }),
    'kycInfo',
  ),
});

export const getKycData = () =>
  getForUser(urlOf('accountHost', '/user/get_kyc_info_v3')).pipe(
    map((reply) => {
      const data = readKyc(reply);
      return { ...data, lv2Info: data.kycInfo.levelInfo.find(({ level }) => level === KycLevel.lv2) };
    }),
  );

/** The challenge before a transaction goes on. */
const readCaptcha = defineRecord({
  /** As JSON. */
  captcha_data: { read: (data) => (typeof data === 'string' ? data : toText(data)) },
  request_id: id(),
});

/** What a deposit and withdrawal quota is asked for. */
export const DwChannel = named('COIN');
export type DwChannel = keyof typeof DwChannel;

/** The account's plain requests. Each gives a cold stream of the reply's data. */
export const AccountService = {
  generateMfaParams: (params: Params) => postProved(timed('walletApiHost', '/generate_mfa_params/'), params),
  generatePasskeyMfaParams: (params: Params) =>
    postProved(timed('walletApiHost', '/generate_passkey_mfa_params/'), params),
  getCaptchaData: (params: { usage: string; txn_id: string }) =>
    postForUser(urlOf('walletApiHost', '/get_captcha_data/'), params).pipe(map(readCaptcha)),
  verifyCaptcha: (params: { txn_id: string; request_id: string; usage: string; captcha_data: unknown }) =>
    postForUser(urlOf('walletApiHost', '/verify_captcha/'), params),
  sendVerifyCode,
  /** Sends a link by which the user confirms a transaction. */
  sendHyperlink: (params: Params) =>
    postProved(timed('accountHost', '/mfa/txn/v1/send_hyperlink'), params).pipe(map(readSending)),
  withdraw,
  getOtpState,
  getKycData,
  getPasskeyList: () =>
    postForUser(urlOf('accountServiceHost', '/account/passkey_list')).pipe(
      map((reply) => ({ list: requireList(reply, 'list') })),
    ),
  unbindBiometrics: (params: { bio_device_id: string; txn_id: string; bzdata: string }) =>
    postForUser(urlOf('accountServiceHost', '/account/unbind_biometric_keys'), params),
  /** Has the account service judge whether a person is at work. */
  recaptchaAssessment: (params: { captcha_token: string; ex_action: string }) =>
    Network.post({
      url: urlOf('accountServiceHost', '/account/recaptcha_assessment'),
      data: params,
      once: true,
    }),
  /** The word that every true e-mail of the exchange shows this user: `data` of the reply. */
  getAntiPhishing: () =>
    postForUser(urlOf('accountServiceHost', '/account/get_anti_phishing_code')).pipe(
      map((reply) => {
        const word = innerData(reply);
        if (isRecord(word)) throw malformedReplyError(undefined);
        // A word that consists of digits can come as a number.
        return { data: textOf(word) ?? '' };
      }),
    ),
  /** The limits of deposits or withdrawals. */
  getQuotaRules: (params: { site: string; direction: string }) =>
    getForUser(urlOf('walletApiHost', '/quota_rules/'), { ...params, version: 0 }),
  /** What is left of the user's limits today. */
  getDwRemainQuotas: (channel: DwChannel, kind: string) =>
    getForUser(urlOf('walletApiHost', '/remain_quotas/'), { channel, kind }),
};
