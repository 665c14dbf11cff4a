import { apiRequest } from '@/account/protocol/apiRequest';
import { generateEphemeral } from '@/account/protocol/passwordProof';
import type { SessionAnswer, SessionHandler } from '@/account/protocol/SessionStep';
import { HMAccountTokenStorageImpl } from './HMAccountTokenStorageImpl';
import { isSignExpired } from './isSignExpired';
import { TokenManager } from './TokenManager';

interface Settings {
  clientId: string;
  deviceId: string;
  host: string;
}

interface SessionOptions {
  /** The server can require the current password, so the session gets keys to prove it. New passwords need none. */
  canRequirePassword?: boolean;
  /** The request needs the access token of the signed-in user. */
  isSignedIn?: boolean;
  /** An expired sign-in is no error, for example while signing out. */
  canBeExpired?: boolean;
}

/**
 * Runs the sessions of the account service, and stores the tokens of the signed-in user. A session is a request that the service can
 * answer with further steps, such as a code to enter, before it returns the result. `HMAccount` has the operations.
 */
export abstract class SessionClient {
  readonly clientId: string;
  readonly deviceId: string;
  readonly host: string;
  /** Number of sign-ins so far. Operations compare it to detect that another user has signed in meanwhile. */
  signInCount = 0;
  /** Called before the tokens of a new sign-in replace the old ones. */
  beforeSignIn = () => {};
  /** Called when the service rejects an access token that hasn't expired yet. */
  onTokenRejected: () => void = () => {};
  /** The token storage, empty until `AccountManager` has loaded the stored tokens. "Storate" is a misspelling. */
  tokenStorate = new HMAccountTokenStorageImpl();
  readonly tokenManager = new TokenManager(
    () => this.tokenStorate,
    (refresh_token) => this.runSession('account/refresh_token', { refresh_token }),
  );

  constructor({ clientId, deviceId, host }: Settings) {
    this.clientId = clientId;
    this.deviceId = deviceId;
    this.host = host;
  }

  /** Returns a valid access token: the stored one, unless it expires soon or a renewal is forced. */
  getAccessToken(option?: { mustRenew?: boolean }) {
    return this.tokenManager.getAccessToken(option);
  }

  /** Runs a session that signs the user in, and stores the new tokens. */
  protected async signIn(
    path: string,
    params: SessionAnswer,
    sessionHandler: SessionHandler,
    options?: SessionOptions,
  ) {
    const { signInCount } = this;
    const result = await this.runSession(path, params, sessionHandler, options);
    if (this.signInCount !== signInCount) throw new Error('Another sign-in was quicker');
    this.signInCount += 1;
    this.beforeSignIn();
    // If the user doesn't want to stay signed in, the sign-in ends when the browser is closed.
    this.tokenStorate.isForSession = params.keep_login_state === false;
    await this.tokenManager.saveTokens(result);
    return result;
  }

  /** `host` in the parameters replaces the default host of the service. */
  protected async runSession(
    path: string,
    { host, ...params }: SessionAnswer,
    sessionHandler?: SessionHandler,
    { canRequirePassword, isSignedIn, canBeExpired }: SessionOptions = {},
  ): Promise<unknown> {
    const clientEphemeral = canRequirePassword ? await generateEphemeral() : undefined;
    const accessToken = isSignedIn ? (await this.getAccessToken()).token : undefined;
    const request = {
      ...params,
      // The client's public value of the SRP protocol, by which the password is checked. Empty if a passkey replaces the
      // password.
      ...(clientEphemeral && { srp_A: params.enable_passkey ? '' : clientEphemeral.public }),
      client_id: this.clientId,
      device_id: this.deviceId,
    };
    const serviceHost = typeof host === 'string' && host ? host : this.host;
    try {
      const result = await apiRequest(
        serviceHost,
        path,
        request,
        { clientEphemeral },
        sessionHandler,
        accessToken,
      );
      if (sessionHandler?.isSessionCancelled?.()) throw new Error('The user has given up meanwhile');
      return result;
    } catch (error) {
      if (isSignedIn && !canBeExpired && isSignExpired(error)) this.onTokenRejected();
      throw error;
    }
  }
}
