import { catchError, defer, from, map, type Observable, of, tap, throwError, timeout } from 'rxjs';
import type { HMAccount } from '@/account/client/HMAccount';
import { isSignExpired, signExpired } from '@/account/client/isSignExpired';
import { favouriteSymbols } from '@/account/favourites/favouriteSymbols';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { changePermissionInfo } from '@/account/state/permissionInfo';
import { GotoSignPage } from '@/account/state/signNavigation';
import { DataReportTool } from '@/base/report/DataReportTool';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { saveFieldDraftsFor } from '@/component/form/fieldDrafts';
import { now } from '@/network/clock/now';
import { ErrorGenerate } from '@/network/request/errors';
import { RuntimeStateManager, State } from '@/network/store/RuntimeStateManager';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import { createSignInExpiry } from './signInExpiry';
import { asRequestError, logTokenError } from './tokenErrors';

/** Milliseconds before signing out locally if the server doesn't respond. */
const signOutTimeout = 5000;

/** Minimum milliseconds between renewals of tokens that haven't expired. */
const minRenewalInterval = 10_000;

/** The device id in an access token. Undefined if the token has none. */
const readTokenDevice = (token: string): string | undefined => {
  try {
    const [, payload = ''] = token.split('.');
    const content: unknown = JSON.parse(atob(payload.replaceAll('-', '+').replaceAll('_', '/')));
    const data = isRecord(content) && isRecord(content.data) ? content.data : {};
    return typeof data.device_id === 'string' ? data.device_id : undefined;
  } catch {
    return undefined;
  }
};

const showSignExpired = async (signInAgain: () => void) => {
  const [{ alertWithChoices: createAlert, showDialog: openDialog }, { presentInDialog: inDialog }] =
    await Promise.all([import('@/component/alert/showQuestion'), import('@/component/alert/presenters')]);
  const notice = { title: $st('balance_tip_title'), content: $st('account_sign_expired'), isLocked: true };
  openDialog(inDialog, createAlert(notice, [{ name: $st('button_ok'), answer: signInAgain }]));
};

/**
 * Manages the tokens of the signed-in user. Requests contain an access token, which is valid for a short time. The refresh token is
 * used to get the next one. When it expires as well, the sign-in has ended: the app removes the user's data and asks the user to
 * sign in again.
 */
export const createUserTokens = (hmAccount: HMAccount) => {
  // `tokenStorate` is the token storage.
  const getRefreshToken = () => hmAccount.tokenStorate.getToken('refresh')?.token;
  const expiry = createSignInExpiry(getRefreshToken);
  /** The sign-in that the user has ended last. Sign-ins are identified by `hmAccount.signInCount`, which counts them. */
  let endedSignIn: number | undefined;

  /** Removes the account from this device. `areTokensKept`: the tokens belong to another user. */
  const forgetAccount = ({ areTokensKept = false } = {}) => {
    // Only for the developer page.
    RuntimeStateManager.shared.put('sign_out', State.DONE);
    // Clear the tokens first, as listeners of the sign-out may request one.
    if (!areTokensKept) void hmAccount.tokenManager.clear();
    dispatch(AccountAction.signOut);
    // Restores the default permissions.
    changePermissionInfo();
    // Ends the reminders to verify the identity, which start with a sign-in.
    StorageUtils.setObject('KEY_ACCOUNT_LOGIN_KYC_ACTION', {});
    favouriteSymbols.refreshFavoriteSymbols();
  };

  // Remove the previous user's data immediately, as loading the new account may fail.
  hmAccount.beforeSignIn = () => {
    if (accountInfo.read().userId) forgetAccount();
  };

  /**
   * Signs the user out and asks to sign in again, once. Data is removed before the alert appears, as someone else may hold the
   * device.
   */
  const onSignExpired = () => {
    const { signInCount } = hmAccount;
    // During a sign-out, the tokens expire, too.
    const hasSignedOut = endedSignIn === signInCount;
    if (expiry.isReported() || hasSignedOut) return;
    expiry.markReported();
    const { userId = '' } = accountInfo.read();
    // The same user gets the drafts back after signing in again.
    saveFieldDraftsFor(userId);
    forgetAccount();
    void showSignExpired(() => {
      // Another sign-in may have been completed while the alert was open.
      if (hmAccount.signInCount === signInCount) GotoSignPage();
    });
  };

  let isDeviceChecked = false;
  /** Ends the sign-in if its token was issued for another device, and copied here. Checked once per run. */
  const checkDevice = (token: string) => {
    const { userId } = accountInfo.read();
    if (isDeviceChecked || !userId) return;
    isDeviceChecked = true;
    const device = readTokenDevice(token);
    if (device === undefined || device === Constants.deviceId) return;
    onSignExpired();
    DataReportTool.signOutDeviceIdChanged(userId, device, Constants.deviceId);
  };

  /** Only errors before the first token are logged. */
  let hasReceivedToken = false;
  /** `mustRenew` requests a new token even if the current one is valid. */
  const getAccessToken = (option?: { mustRenew?: boolean }): Observable<string> =>
    defer(() => {
      // Fails at once, as the server would reject the request.
      if (expiry.areRequestsBlocked())
        return throwError(() => ErrorGenerate.generateError(signExpired, 'sign expired'));
      return from(hmAccount.getAccessToken(option)).pipe(
        map(({ token }) => token),
        tap((token) => {
          hasReceivedToken = true;
          expiry.onAccessToken();
          checkDevice(token);
        }),
        catchError((error: unknown) => {
          if (isSignExpired(error)) onSignExpired();
          if (!hasReceivedToken) logTokenError(error);
          return throwError(() => asRequestError(error));
        }),
      );
    });

  /**
   * Signs out on the server, and on the device even if the server can't be reached. Developer builds sign out only locally
   * unless `isForced`, so that the same sign-in can be used again.
   */
  const signOut = (isForced = false): Observable<unknown> => {
    const isLocal = Constants.debugSettingEnabled && !isForced;
    return defer(() => {
      const { signInCount } = hmAccount;
      endedSignIn = signInCount;
      // `logout` also succeeds if the server can't be reached.
      return from(isLocal ? of({}) : hmAccount.logout()).pipe(
        timeout({ first: signOutTimeout, with: () => of({}) }),
        tap(() => {
          // Another user may have signed in while the server was slow.
          if (hmAccount.signInCount === signInCount) forgetAccount();
        }),
      );
    });
  };

  /** Requests new tokens, for example after the user's permissions have changed. `getAccessToken` handles the errors. */
  const renewTokens = () => {
    getAccessToken({ mustRenew: true }).subscribe({ error: () => {} });
  };
  // The account service has rejected an access token before its expiry. The renewal only shows whether the sign-in was ended on
  // another device: the rejected request isn't repeated.
  hmAccount.onTokenRejected = renewTokens;

  let lastRenewal = 0;
  /**
   * Returns another access token after a service other than the account service has rejected the current one. `Network` then repeats
   * the request. Renewals are limited, as a faulty service may reject every token.
   */
  const replaceRejectedToken = (): Observable<string> =>
    defer(() => {
      const canRenew = Date.now() - lastRenewal > minRenewalInterval;
      const accessToken$ = getAccessToken({ mustRenew: canRenew });
      return canRenew ? accessToken$.pipe(tap(() => (lastRenewal = Date.now()))) : accessToken$;
    });

  return {
    getRefreshToken,
    /** Tokens without an expiry time may still be valid, which only the server can check. */
    isRefreshExpired: () => {
      const refresh = hmAccount.tokenStorate.getToken('refresh');
      return !refresh || (refresh.expireAt > 0 && refresh.expireAt <= now());
    },
    getAccessToken,
    /** "Refresh" is a verb here: this requests new tokens. */
    refreshToken: renewTokens,
    replaceRejectedToken,
    onSignExpired,
    forgetAccount,
    signOut,
  };
};
