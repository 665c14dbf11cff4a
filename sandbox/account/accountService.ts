// Simulates the account service.

import type { FastifyInstance } from 'fastify';
import { ok } from '../core/envelope';
import type { Service, World } from '../core/service';
import { type Account, uidOf } from './accounts';
import { rejectWrongAnswer } from './attempts';
import { isAuthenticatorCode } from './authenticator';
import { type ConversationRequest, converse } from './conversations';
import { boundKeysOf, credentialsOf } from './outside/credentials';
import { consumeTransaction } from './passedTransactions';
import { headPathOf } from './profileServices';
import { RejectedRequestError, respondInEnvelope } from './RejectedRequestError';
import {
  bindOtp,
  bindOtpAfterTransaction,
  changeAccount,
  changePassword,
  requireAccount,
  verifyAccount,
} from './securityConversations';
import { forgetPassword, login, register, resetOtp, resetSecurityAccount } from './signInConversations';
import {
  accessExpiryOf,
  renewAccessToken,
  type SignIn,
  signInOf,
  signInOfSignOutOrder,
  signInsOf,
  signOut,
} from './signIns';
import { issueTradingTokens } from './tradingTokens';

/** Requests in several steps, such as a sign-in with codes. */
const conversations = {
  '/account/register_v2': register,
  '/account/login_v3': login,
  '/account/forget_password_v2': forgetPassword,
  '/account/request_reset_otp_v2': resetOtp,
  '/account/reset_security_account': resetSecurityAccount,
  '/account/change_password': changePassword,
  // Also removes addresses and closes accounts, depending on `action`.
  '/account/account_bind': changeAccount,
  '/third_account/verify_v2': verifyAccount,
  '/otp/bind_v2': bindOtp,
  '/otp/bind_v3': bindOtpAfterTransaction,
};

/**
 * Makes an entry of the device list from a sign-in. `token_id` is what
 * `/account/revoke_signed_device` later compares to find the sign-in again. Any platform other
 * than "web" is shown as "Phone".
 */
const toDevice = ({ tokenId, platform, clientId, deviceId, time }: SignIn) => ({
  token_id: tokenId,
  platform,
  client_id: clientId,
  device_id: deviceId,
  hash: tokenId.slice(0, 8),
  device_name: platform === 'web' ? 'Browser' : 'Phone',
  ip: '127.0.0.1',
  location: 'Sandbox',
  login_time: time,
});

/**
 * Picks the fields by name, so the password verifier and the authenticator secret in `Account`
 * don't reach the response. `uid` is the displayed form of the internal id: 20000001 for 10000001.
 */
const toUserInfo = (
  world: World,
  { userId, identities, nickname, createTime, hasFuturesAccount }: Account,
) => ({
  uid: uidOf(userId),
  user_id: userId,
  accounts: identities.map((identity) => ({ ...identity, account_status: 'confirmed' })),
  nickname,
  create_time: createTime,
  head_path: headPathOf(world, userId),
  from_app: 'velkor',
  account_type_opened: hasFuturesAccount ? ['bot', 'trader'] : ['bot'],
});

/** Requests of signed-in users that take a single step. `signedIn` is undefined for the demo account's permanent token. */
const handlers: Record<
  string,
  (world: World, account: Account, body: ConversationRequest, signedIn?: SignIn) => unknown
> = {
  '/account/user_info': (world, account) => toUserInfo(world, account),
  '/account/signed_devices': (world, account, _body, signedIn) => ({
    current_device: signedIn ? [toDevice(signedIn)] : [],
    logged_device: signInsOf(world, account)
      .filter((other) => other !== signedIn)
      .map(toDevice),
  }),
  '/account/revoke_signed_device': (world, account, { revoke_all, token_id }) => {
    // Searches only among this account's sign-ins. `revoke_all` takes precedence over `token_id`,
    // and includes the sign-in that sends the request.
    const signInsToEnd = signInsOf(world, account).filter(
      ({ tokenId }) => revoke_all || tokenId === token_id,
    );
    // An empty result is refused with `revoke_all`, too.
    if (!signInsToEnd.length) throw new RejectedRequestError(-101501, 'no such device');
    signOut(world, signInsToEnd);
    return {};
  },
  '/account/logout': (world, _account, _body, signedIn) => {
    // With the demo account's permanent token there is no sign-in to end, and the request still
    // succeeds.
    if (signedIn) signOut(world, [signedIn]);
    return {};
  },
  '/account/logout_all': (world, account) => {
    signOut(world, signInsOf(world, account));
    return {};
  },
  '/account/bound_biometric_keys': (world, account, { biometric_key_md5 }) => ({
    has_biometric_keys: boundKeysOf(world, account, biometric_key_md5),
  }),
  '/account/set_anti_phishing_code': (world, account, { txn_id, code }) => {
    // Has to come before the change: if it throws, the account keeps its former code.
    consumeTransaction(world, txn_id, account, 'set_anti_phishing_code');
    account.antiPhishingCode = String(code);
    return {};
  },
  '/otp/unbind': (world, account, { verify_otp }) => {
    // An account without an authenticator is refused in the same way as a wrong code. The time
    // comes from the sandbox's clock, which the codes have to match. `rejectWrongAnswer` must
    // throw, as the secret is removed right after it.
    if (!account.otpSecret || !isAuthenticatorCode(account.otpSecret, verify_otp, world.clock.now()))
      rejectWrongAnswer(world, account.userId, -4212);
    account.otpSecret = undefined;
    return {};
  },
};

/**
 * Adds the routes that take one step. `respondInEnvelope` turns a `RejectedRequestError` into an
 * error response only if it is thrown inside its callback, so `requireAccount` and other checks
 * belong in there. Other errors pass through to Fastify.
 */
const registerRoutes = (app: FastifyInstance, world: World) => {
  // Each key of `handlers` becomes a POST route, so another request of this kind needs just an
  // entry there.
  for (const [path, handler] of Object.entries(handlers))
    app.post<{ Body: ConversationRequest }>(path, ({ body, headers: { authorization } }) =>
      respondInEnvelope(() => {
        // Runs before the handler, which can therefore rely on having an account.
        const account = requireAccount(world, authorization);
        // The app sends these like conversations, and reads the result as their last step: hence `done`.
        return { done: true, data: handler(world, account, body, signInOf(world, authorization)) };
      }),
    );
  // Reads the refresh token from the body and ignores the authorization header, so it doesn't
  // depend on an access token that is still valid.
  app.post<{ Body: ConversationRequest }>('/account/refresh_token', ({ body }) =>
    respondInEnvelope(() => ({ done: true, data: renewAccessToken(world, body.refresh_token) })),
  );

  // If a sign-out gets no response, the app may have lost its tokens when it tries again. So it has stored a "sign-out order" before,
  // which can only end this sign-in.
  app.post<{ Body: ConversationRequest }>('/account/end_sign_in', ({ body }) =>
    respondInEnvelope(() => {
      // An order without a matching sign-in gets the same response as one that ends a sign-in. The
      // app can therefore repeat the request after a lost response.
      const signInToEnd = signInOfSignOutOrder(world, body);
      if (signInToEnd) signOut(world, [signInToEnd]);
      return { done: true, data: {} };
    }),
  );

  // The app reads the responses below without `done`.
  app.post('/account/trading_tokens', ({ headers: { authorization } }) =>
    respondInEnvelope(() => {
      const account = requireAccount(world, authorization);
      // Hands over the expiry of the access token in the header, so that the trading tokens can be
      // issued in line with it.
      return issueTradingTokens(world, account, accessExpiryOf(world, authorization));
    }),
  );
  app.post('/account/passkey_list', ({ headers }) =>
    respondInEnvelope(() => ({ list: credentialsOf(world, requireAccount(world, headers.authorization)) })),
  );
  // JSON leaves out undefined values, so the fallback keeps `data` in the response for accounts
  // without a code.
  app.post('/account/get_anti_phishing_code', ({ headers }) =>
    respondInEnvelope(() => ({ data: requireAccount(world, headers.authorization).antiPhishingCode ?? '' })),
  );
  // Accepts every assessment without reading it, and needs no signed-in user.
  app.post('/account/recaptcha_assessment', () => ok({}));
};

/** Registration, sign-in and account security. */
export const accountService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    // `converse` supplies the request and the caller, and the callback adds the world that each
    // conversation takes first.
    for (const [path, conversation] of Object.entries(conversations))
      converse(app, world, path, (request, caller) => conversation(world, request, caller));
    registerRoutes(app, world);
  },
};
