import { firstValueFrom } from 'rxjs';
import { apiRequest } from '@/account/protocol/apiRequest';
import { generateEphemeral } from '@/account/protocol/passwordProof';
import type { SessionAnswer, SessionHandler } from '@/account/protocol/SessionStep';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { BASIC } from '@/network/request/riskData';
import { HMAccountTokenStorageImpl } from './HMAccountTokenStorageImpl';
import { isSignExpired } from './isSignExpired';
import { TokenManager } from './TokenManager';
import { readUserInfo, type UserInfo } from './UserInfo';

interface Settings {
  clientId: string;
  deviceId: string;
  host: string;
}

interface Needs {
  /** The service can ask for the password. */
  hasPassword?: boolean;
  /** The request is one of the signed-in user. */
  isSignedIn?: boolean;
  /** It ends the sign-in: nobody minds when that is over already. */
  isLeaving?: boolean;
}

/**
 * The client of the account service. Each operation is a conversation that ends with its result; the handler gets the
 * steps in between. Those that sign the user in keep the tokens.
 */
export class HMAccount {
  readonly clientId: string;
  readonly deviceId: string;
  readonly host: string;
  /** Counts the sign-ins, so that what belongs to an earlier one can't touch a later one. */
  signIns = 0;
  /** Runs before a sign-in's tokens take the place of those that were there. */
  beforeSignIn = () => {};
  /** Told when the service refuses an access token that has not expired yet. */
  onRefused: () => void = () => {};
  tokenStorate = new HMAccountTokenStorageImpl();
  readonly tokenManager = new TokenManager(
    () => this.tokenStorate,
    (refresh_token) => this.talk('account/refresh_token', { refresh_token }),
  );

  constructor({ clientId, deviceId, host }: Settings) {
    this.clientId = clientId;
    this.deviceId = deviceId;
    this.host = host;
  }

  /** A valid access token. `isRenewed` asks for a new one in any case. */
  getAccessToken(option?: { isRenewed?: boolean }) {
    return this.tokenManager.getAccessToken(option);
  }

  register(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.enter('account/register_v2', params, sessionHandler);
  }
  login(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.enter('account/login_v3', params, sessionHandler, { hasPassword: true });
  }
  thirdRegister(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.enter('third_account/register', params, sessionHandler);
  }
  thirdBind(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.enter('third_account/bind', params, sessionHandler, { hasPassword: true });
  }
  thirdAuth(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.enter('third_account/auth', params, sessionHandler, { hasPassword: true });
  }
  /** Brings new tokens, yet is no sign-in: whoever resets may be signed in, and keeps their account on the phone. */
  async resetOtpV2(params: SessionAnswer, sessionHandler: SessionHandler) {
    const request = { ...params, host: undefined };
    const needs = { hasPassword: true };
    const result = await this.talk('account/request_reset_otp_v2', request, sessionHandler, needs);
    await this.tokenManager.keep(result);
    return result;
  }

  async changePassword(sessionHandler: SessionHandler) {
    const { token } = await this.getAccessToken();
    const request = { access_token: token };
    return await this.talk('account/change_password', request, sessionHandler, { hasPassword: true });
  }
  forgetPassword(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.talk('account/forget_password_v2', params, sessionHandler);
  }
  resetSecurityAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.talk('account/reset_security_account', params, sessionHandler, { hasPassword: true });
  }

  accountBind(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.changeAccount(params, sessionHandler);
  }
  unbindAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.changeAccount(params, sessionHandler);
  }
  safeCloseAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.changeAccount(params, sessionHandler);
  }

  verifyAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.talk('third_account/verify_v2', params, sessionHandler, { isSignedIn: true });
  }
  bindOTPV2(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.talk('otp/bind_v2', params, sessionHandler, { isSignedIn: true });
  }
  bindOTPV3(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.talk('otp/bind_v3', params, sessionHandler, { isSignedIn: true });
  }
  async unbindOTP(params: SessionAnswer) {
    const { calcEnvData, calcEnvSign } = getTradeDependencyInstance();
    const bzdata = await firstValueFrom(calcEnvData(BASIC));
    const request = { ...params, bzdata, calcEnvSign };
    return await this.talk('otp/unbind', request, undefined, { isSignedIn: true });
  }
  bindBiometricsAuth(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.talk('account/bind_biometric_keys', params, sessionHandler, { isSignedIn: true });
  }
  bindPasskey(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.talk('account/bind_passkey', params, sessionHandler, { isSignedIn: true });
  }
  removePasskey(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.talk('account/unbind_passkey', params, sessionHandler, { isSignedIn: true });
  }
  setAntiPhishingCode(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.talk('account/set_anti_phishing_code', params, sessionHandler, { isSignedIn: true });
  }

  async getUserInfo(): Promise<UserInfo> {
    const user = readUserInfo(await this.talk('account/user_info', {}, undefined, { isSignedIn: true }));
    if (!user.user_id) throw new Error('The account service does not tell who the user is');
    return user;
  }
  /** Whether the service still knows the sign-in. Nobody is sent to sign in again over the answer. */
  async isSignedIn(): Promise<boolean> {
    try {
      await this.talk('account/user_info', {}, undefined, { isSignedIn: true, isLeaving: true });
      return true;
    } catch (error) {
      if (isSignExpired(error)) return false;
      throw error;
    }
  }
  /** Where the account is signed in: `current_device` and `logged_device`. */
  getSignedDevices() {
    return this.talk('account/signed_devices', {}, undefined, { isSignedIn: true });
  }
  /** Signs one device out, or all. */
  revokeSignedDevice(request: SessionAnswer) {
    return this.talk('account/revoke_signed_device', request, undefined, { isSignedIn: true });
  }
  /** Which of this phone's biometric keys the account knows, by the keys' digests. */
  getBoundBiometrics(biometric_key_md5: string[]) {
    return this.talk('account/bound_biometric_keys', { biometric_key_md5 }, undefined, { isSignedIn: true });
  }

  /** Signs out on the server where that is possible, and on this phone in any case. */
  logout(): Promise<unknown> {
    return this.leave('account/logout').catch(() => ({}));
  }
  /** The same for all devices. A failure is told: the others are signed in still. */
  logout_all(): Promise<unknown> {
    return this.leave('account/logout_all');
  }

  private async leave(path: string) {
    const { signIns } = this;
    try {
      return await this.talk(path, {}, undefined, { isSignedIn: true, isLeaving: true });
    } finally {
      if (this.signIns === signIns) await this.tokenManager.clear();
    }
  }

  private changeAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    const needs = { hasPassword: true, isSignedIn: true };
    return this.talk('account/account_bind', params, sessionHandler, needs);
  }

  private async enter(path: string, params: SessionAnswer, sessionHandler: SessionHandler, needs?: Needs) {
    const { signIns } = this;
    const result = await this.talk(path, params, sessionHandler, needs);
    if (this.signIns !== signIns) throw new Error('Another sign-in was quicker');
    this.signIns += 1;
    this.beforeSignIn();
    this.tokenStorate.isForSession = params.keep_login_state === false;
    await this.tokenManager.keep(result);
    return result;
  }

  private async talk(
    path: string,
    { host, ...params }: SessionAnswer,
    sessionHandler?: SessionHandler,
    { hasPassword, isSignedIn, isLeaving }: Needs = {},
  ): Promise<unknown> {
    const clientEphemeral = hasPassword ? await generateEphemeral() : undefined;
    const accessToken = isSignedIn ? (await this.getAccessToken()).token : undefined;
    const request = {
      ...params,
      ...(clientEphemeral && { srp_A: params.enable_passkey ? '' : clientEphemeral.public }),
      client_id: this.clientId,
      device_id: this.deviceId,
    };
    const service = typeof host === 'string' && host ? host : this.host;
    try {
      const result = await apiRequest(
        service,
        path,
        request,
        { clientEphemeral },
        sessionHandler,
        accessToken,
      );
      if (sessionHandler?.isGivenUp?.()) throw new Error('The user has given up meanwhile');
      return result;
    } catch (error) {
      if (isSignedIn && !isLeaving && isSignExpired(error)) this.onRefused();
      throw error;
    }
  }
}
