import { firstValueFrom } from 'rxjs';
import { apiRequest } from '@/account/protocol/apiRequest';
import type { SessionAnswer, SessionHandler } from '@/account/protocol/SessionStep';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { BASIC } from '@/network/request/riskData';
import { isSignExpired } from './isSignExpired';
import { SessionClient } from './SessionClient';
import { HMAccountTokenUsage, readToken } from './TokenRecord';
import { sendUntilResponse, unconfirmedSignOuts } from './unconfirmedSignOuts';
import { readUserInfo, type UserInfo } from './UserInfo';

/**
 * Client of the account service. Each operation runs a session of several steps, which `sessionHandler` answers, and resolves with
 * its result. `SessionClient` contains the protocol. Operations that sign the user in also store the tokens.
 */
export class HMAccount extends SessionClient {
  register(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.signIn('account/register_v2', params, sessionHandler);
  }
  login(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.signIn('account/login_v3', params, sessionHandler, { canRequirePassword: true });
  }
  // "third": with an account of another provider, such as Google. `thirdBind` links it to an existing account before the sign-in.
  thirdRegister(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.signIn('third_account/register', params, sessionHandler);
  }
  thirdBind(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.signIn('third_account/bind', params, sessionHandler, { canRequirePassword: true });
  }
  thirdAuth(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.signIn('third_account/auth', params, sessionHandler, { canRequirePassword: true });
  }
  /** Removes a lost authenticator. Returns new tokens but isn't a sign-in: a signed-in user keeps the stored account. */
  async resetOtpV2(params: SessionAnswer, sessionHandler: SessionHandler) {
    // Always sent to the default host.
    const request = { ...params, host: undefined };
    const options = { canRequirePassword: true };
    const result = await this.runSession('account/request_reset_otp_v2', request, sessionHandler, options);
    await this.tokenManager.saveTokens(result);
    return result;
  }

  async changePassword(sessionHandler: SessionHandler) {
    // Unlike the other requests, this one has the token in its body.
    const { token } = await this.getAccessToken();
    const request = { access_token: token };
    return await this.runSession('account/change_password', request, sessionHandler, {
      canRequirePassword: true,
    });
  }
  forgetPassword(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.runSession('account/forget_password_v2', params, sessionHandler);
  }
  /** Removes a phone number or e-mail address that the user has lost. */
  resetSecurityAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.runSession('account/reset_security_account', params, sessionHandler, {
      canRequirePassword: true,
    });
  }

  // These three send the same request, in which `params.action` selects the operation.
  accountBind(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.changeAccount(params, sessionHandler);
  }
  unbindAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.changeAccount(params, sessionHandler);
  }
  safeCloseAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.changeAccount(params, sessionHandler);
  }

  /** Verifies a phone number or e-mail address for the identity verification. */
  verifyAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.runSession('third_account/verify_v2', params, sessionHandler, { isSignedIn: true });
  }
  bindOTPV2(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.runSession('otp/bind_v2', params, sessionHandler, { isSignedIn: true });
  }
  /** Like `bindOTPV2`, for a transaction that the user has verified before. */
  bindOTPV3(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.runSession('otp/bind_v3', params, sessionHandler, { isSignedIn: true });
  }
  async unbindOTP(params: SessionAnswer) {
    const { calcEnvData, calcEnvSign } = getTradeDependencyInstance();
    const bzdata = await firstValueFrom(calcEnvData(BASIC));
    // The signing function isn't sent: `postStep` takes it out of the request and signs the rest with it.
    const request = { ...params, bzdata, calcEnvSign };
    return await this.runSession('otp/unbind', request, undefined, { isSignedIn: true });
  }
  bindBiometricsAuth(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.runSession('account/bind_biometric_keys', params, sessionHandler, { isSignedIn: true });
  }
  bindPasskey(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.runSession('account/bind_passkey', params, sessionHandler, { isSignedIn: true });
  }
  removePasskey(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.runSession('account/unbind_passkey', params, sessionHandler, { isSignedIn: true });
  }
  setAntiPhishingCode(params: SessionAnswer, sessionHandler: SessionHandler) {
    return this.runSession('account/set_anti_phishing_code', params, sessionHandler, { isSignedIn: true });
  }

  async getUserInfo(): Promise<UserInfo> {
    const user = readUserInfo(
      await this.runSession('account/user_info', {}, undefined, { isSignedIn: true }),
    );
    if (!user.user_id) throw new Error('The response of the account service has no user_id');
    return user;
  }
  /** Whether the service still accepts the sign-in. Doesn't call `onTokenRejected`. */
  async isSignedIn(): Promise<boolean> {
    try {
      await this.runSession('account/user_info', {}, undefined, { isSignedIn: true, canBeExpired: true });
      return true;
    } catch (error) {
      if (isSignExpired(error)) return false;
      throw error;
    }
  }
  /** Returns `current_device` and `logged_device`. */
  getSignedDevices() {
    return this.runSession('account/signed_devices', {}, undefined, { isSignedIn: true });
  }
  /** Signs out one device, or all. */
  revokeSignedDevice(request: SessionAnswer) {
    return this.runSession('account/revoke_signed_device', request, undefined, { isSignedIn: true });
  }
  /** Which of this device's biometric keys are bound to the account. Keys are identified by their MD5. */
  getBoundBiometrics(biometric_key_md5: string[]) {
    return this.runSession('account/bound_biometric_keys', { biometric_key_md5 }, undefined, {
      isSignedIn: true,
    });
  }

  /**
   * Signs out on this device in any case. If the server can't be reached, repeats the request in the background until the app is
   * closed. `repeatEarlierLogouts` continues at the next start.
   */
  async logout(): Promise<unknown> {
    const refreshToken = this.tokenManager.getRefreshToken();
    // A "sign-out order" is a hash that can only end this sign-in. It is stored before the request, as the app can be closed before the
    // response arrives.
    const storing = refreshToken
      ? unconfirmedSignOuts.add(this.deviceId, refreshToken).catch(() => undefined)
      : undefined;
    const isConfirmed = await this.logoutAndClearTokens('account/logout').then(
      () => true,
      () => false,
    );
    const signOutOrder = await storing;
    if (!isConfirmed && refreshToken) void this.repeatLogout(refreshToken, signOutOrder);
    else if (signOutOrder) unconfirmedSignOuts.remove(signOutOrder);
    return {};
  }
  /** Signs out all devices. Fails if the server does, as the other devices are then still signed in. */
  logout_all(): Promise<unknown> {
    return this.logoutAndClearTokens('account/logout_all');
  }

  /** Clears the tokens on this device even if the request fails, but not those of a newer sign-in. */
  private async logoutAndClearTokens(path: string) {
    const { signInCount } = this;
    try {
      return await this.runSession(path, {}, undefined, { isSignedIn: true, canBeExpired: true });
    } finally {
      if (this.signInCount === signInCount) await this.tokenManager.clear();
    }
  }
  /** Repeats a failed `logout` in the same run of the app, which still has the refresh token in memory. */
  private async repeatLogout(refresh_token: string, signOutOrder?: string) {
    await sendUntilResponse(async () => {
      const renewal = await this.runSession('account/refresh_token', { refresh_token });
      const access = readToken(renewal, HMAccountTokenUsage.access);
      const { clientId: client_id, deviceId: device_id } = this;
      await apiRequest(this.host, 'account/logout', { client_id, device_id }, {}, undefined, access?.token);
    });
    if (signOutOrder) unconfirmedSignOuts.remove(signOutOrder);
  }
  /** Repeats the failed logouts of earlier runs. Their tokens are gone, so this sends the stored sign-out orders. */
  async repeatEarlierLogouts() {
    await Promise.all(
      unconfirmedSignOuts.read().map(async (signOutOrder) => {
        await sendUntilResponse(() => this.runSession('account/end_sign_in', { order: signOutOrder }));
        unconfirmedSignOuts.remove(signOutOrder);
      }),
    );
  }

  /** Binds or unbinds an address, or closes the account. */
  private changeAccount(params: SessionAnswer, sessionHandler: SessionHandler) {
    const options = { canRequirePassword: true, isSignedIn: true };
    return this.runSession('account/account_bind', params, sessionHandler, options);
  }
}
