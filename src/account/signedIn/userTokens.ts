import { catchError, defer, from, map, type Observable, of, tap, throwError, timeout } from 'rxjs';
import type { HMAccount } from '@/account/client/HMAccount';
import { isSignExpired, signExpired } from '@/account/client/isSignExpired';
import { favouriteSymbols } from '@/account/favourites/favouriteSymbols';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { changePermissionInfo } from '@/account/state/permissionInfo';
import { GotoSignPage } from '@/account/state/signNavigation';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { keepTextsFor } from '@/component/form/keptTexts';
import { dataOf } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { DataReportTool } from '@/network/report/DataReportTool';
import { ErrorGenerate } from '@/network/request/errors';
import { RuntimeStateManager, State } from '@/network/store/RuntimeStateManager';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord, toText } from '@/network/values';
import { Constants } from '@/platform/build/constants';

/** Milliseconds after which the phone signs out without the server's answer. */
const longestSignOut = 5000;

/** Milliseconds between two renewals of a token that has not expired. */
const renewalPause = 10_000;

const logTokenError = (error: unknown) => {
  const text = isRecord(error) && !(error instanceof Error) ? toText(error) : String(error);
  getTradeDependencyInstance().log(LogLevel.LEVEL_ERROR, 'account get token', `error. ${text}`);
};

/** The id of the device that an access token was made for; nothing when the token doesn't tell. */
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

const requestCodes: Record<string, unknown> = {
  '-99900': 'ERR_NETWORK',
  '-99998': 'ECONNABORTED',
  '-99999': 429,
};
/** Whoever asks for a token knows nothing of the account's protocol: a lost connection is one like any other to them. */
const asRequestError = (error: unknown) => {
  const code = requestCodes[String(dataOf(error).code)];
  return code === undefined ? error : { code, message: String(dataOf(error).message) };
};

const showSignExpired = async (signInAgain: () => void) => {
  const [{ alertWith, tell }, { inDialog }] = await Promise.all([
    import('@/component/alert/ask'),
    import('@/component/alert/places'),
  ]);
  const notice = { title: $st('balance_tip_title'), content: $st('account_sign_expired'), isLocked: true };
  tell(inDialog, alertWith(notice, [{ name: $st('button_ok'), answer: signInAgain }]));
};

/** The signed-in user's tokens, from sign-in until they sign out or are signed out. */
export const createUserTokens = (hmAccount: HMAccount) => {
  let isExpiryShown = false;
  /** The refresh token with which the sign-in was found to be over. */
  let expiredRefreshToken = '';
  let firstTokenTime = 0;
  let isDeviceChecked = false;
  /** The sign-in that the user is ending, by its number. */
  let endedSignIn: number | undefined;

  const getRefreshToken = () => hmAccount.tokenStorate.getToken('refresh')?.token;

  /** Removes the account from this device. `areTokensKept`: the tokens belong to another user. */
  const forgetAccount = ({ areTokensKept = false } = {}) => {
    RuntimeStateManager.shared.put('sign_out', State.DONE);
    // Who hears of the sign-out must find no tokens.
    if (!areTokensKept) void hmAccount.tokenManager.clear();
    dispatch(AccountAction.signOut);
    changePermissionInfo();
    StorageUtils.setObject('KEY_ACCOUNT_LOGIN_KYC_ACTION', {});
    favouriteSymbols.refreshFavoriteSymbols();
  };

  // Who signs in over somebody else must find nothing of them, also when their own account can't be read yet.
  hmAccount.beforeSignIn = () => {
    if (accountInfo.read().userId) forgetAccount();
  };

  /**
   * Sends the user back to sign-in, once. Who is signing out anyway is not troubled. What was theirs is gone before they
   * read of it: the phone may be in other hands.
   */
  const onSignExpired = () => {
    const { signIns } = hmAccount;
    if (isExpiryShown || endedSignIn === signIns) return;
    isExpiryShown = true;
    expiredRefreshToken = getRefreshToken() ?? expiredRefreshToken;
    const { userId = '' } = accountInfo.read();
    keepTextsFor(userId);
    forgetAccount();
    void showSignExpired(() => {
      // A sign-in that was on its way can have ended under the alert: that one is good.
      if (hmAccount.signIns === signIns) GotoSignPage();
    });
  };

  /** A token that was made for another phone has been carried here: once a run, that counts as an expired sign-in. */
  const checkDevice = (token: string) => {
    const { userId } = accountInfo.read();
    if (isDeviceChecked || !userId) return;
    isDeviceChecked = true;
    const device = readTokenDevice(token);
    if (device === undefined || device === Constants.deviceId) return;
    onSignExpired();
    DataReportTool.signOutDeviceIdChanged(userId, device, Constants.deviceId);
  };

  const getAccessToken = (option?: { isRenewed?: boolean }): Observable<string> =>
    defer(() => {
      const current = getRefreshToken() ?? expiredRefreshToken;
      if (expiredRefreshToken && current === expiredRefreshToken)
        return throwError(() => ErrorGenerate.generateError(signExpired, 'sign expired'));
      return from(hmAccount.getAccessToken(option)).pipe(
        map(({ token }) => token),
        tap((token) => {
          firstTokenTime ||= Date.now();
          const refreshToken = getRefreshToken();
          if (refreshToken && refreshToken !== expiredRefreshToken) isExpiryShown = false;
          checkDevice(token);
        }),
        catchError((error: unknown) => {
          if (isSignExpired(error)) onSignExpired();
          if (!firstTokenTime) logTokenError(error);
          return throwError(() => asRequestError(error));
        }),
      );
    });

  /**
   * Signs out on the server and on the phone, also when the server can't be reached. Builds for developers tell the
   * server only when they are forced to, so that the same sign-in can be used again.
   */
  const signOut = (isForced = false): Observable<unknown> => {
    const isLocal = Constants.debugSettingEnabled && !isForced;
    return defer(() => {
      const { signIns } = hmAccount;
      endedSignIn = signIns;
      return from(isLocal ? of({}) : hmAccount.logout()).pipe(
        timeout({ first: longestSignOut, with: () => of({}) }),
        tap(() => {
          // A slow server can answer after the next user has signed in.
          if (hmAccount.signIns === signIns) forgetAccount();
        }),
      );
    });
  };

  /** Gets new tokens, for what the user may do since just now. */
  const refreshToken = () => {
    getAccessToken({ isRenewed: true }).subscribe({ error: () => {} });
  };
  // Whether the sign-in was ended on another device only the refresh token tells.
  hmAccount.onRefused = refreshToken;

  let lastRenewal = 0;
  /** Another service has refused an access token that has not expired. One that does so with every token is not obeyed. */
  const renewRefusedToken = (): Observable<string> =>
    defer(() => {
      const isRenewed = Date.now() - lastRenewal > renewalPause;
      const renewed = getAccessToken({ isRenewed });
      return isRenewed ? renewed.pipe(tap(() => (lastRenewal = Date.now()))) : renewed;
    });

  return {
    getRefreshToken,
    /** A token without a known end may still be good: only the servers can say. */
    isRefreshExpired: () => {
      const refresh = hmAccount.tokenStorate.getToken('refresh');
      return !refresh || (refresh.expireAt > 0 && refresh.expireAt <= now());
    },
    getAccessToken,
    refreshToken,
    renewRefusedToken,
    onSignExpired,
    forgetAccount,
    signOut,
  };
};
