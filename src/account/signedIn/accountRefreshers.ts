import {
  catchError,
  defer,
  EMPTY,
  filter,
  firstValueFrom,
  forkJoin,
  map,
  type Observable,
  of,
  retry,
  takeUntil,
  throwError,
  timer,
} from 'rxjs';
import { getOtpState } from '@/account/client/AccountService';
import type { HMAccount } from '@/account/client/HMAccount';
import { isSignExpired } from '@/account/client/isSignExpired';
import type { UserInfo } from '@/account/client/UserInfo';
import { isLostRequest, isRateLimited } from '@/account/protocol/retryableFailures';
import { defaultRebateLevel, requestRebateLevel } from '@/account/referral/rebateLevel';
import { readInviter, requestRebate } from '@/account/referral/rebateRequest';
import {
  AccountAction,
  accountInfo,
  AccountRiskLevel,
  type Membership,
  TYPE_ACCOUNT_RECOMMENDER_CODE,
} from '@/account/state/accountInfo';
import { applyIfSameUser } from '@/account/state/applyIfSameUser';
import { defaultMembership, requestMembership } from '@/account/vip/membership';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch } from '@/base/store/store';
import { toBoolean, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { AccountTradeType } from '@/network/edition/edition';
import { avatarOrDefault } from '@/network/host/avatarAddress';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { isRejection } from '@/network/request/isRejection';
import { Network } from '@/network/request/Network';
import { userChange$ } from '@/network/user/userChange';
import { getApiKey } from './getApiKey';

/** Converts the server's user to the app's state. */
const toAccountRecord = (user: UserInfo) => ({
  isInitialized: true,
  uid: user.uid,
  userId: user.user_id,
  accounts: user.accounts,
  nickname: user.nickname,
  createTime: user.create_time || undefined,
  avatar: avatarOrDefault(user.head_path),
  fromApp: user.from_app,
  isEnableManualAccount: (user.account_type_opened ?? []).includes(AccountTradeType.trader),
});

/** Whether the community lists the signed-in user as an expert. */
const requestExpertFlag = (): Observable<boolean> =>
  Network.get({
    url: `${getHostConfig().kolApiHost}/expert/state/`,
    data: { user_id: accountInfo.read().userId },
    authType: AuthType.Access,
  }).pipe(map((response) => toBoolean(toRecordOrEmpty(response).is_kol)));

/** The sign-in fails after this many rejections in a row. A single one may come from a busy server. */
const maxRejections = 3;

const updateAccount = (fields: object) => dispatch(AccountAction.refreshInfo, fields);

/**
 * Loads each part of the account separately, so that errors don't affect the others. `onOtherUser` is called if the tokens belong
 * to another user than the stored account.
 */
export const createAccountRefreshers = (hmAccount: HMAccount, onOtherUser: () => void) => ({
  /**
   * Loads the account at the end of a sign-in. Retries lost requests without limit, and rejected ones a few times. Completes
   * without a value if the user has signed out or another user has signed in.
   */
  requestAccountInfo: (signInCount = hmAccount.signInCount) => {
    const hasSignInEnded = () =>
      hmAccount.signInCount !== signInCount || !hmAccount.tokenStorate.getToken('refresh');
    const loadAccount = () => (hasSignInEnded() ? EMPTY : forkJoin([hmAccount.getUserInfo(), getApiKey()]));
    let rejections = 0;
    return defer(loadAccount).pipe(
      retry({
        delay: (error: unknown, count) => {
          // A rate limit is no rejection by the service.
          const isRejected = isRejection(error) && !isRateLimited(error) && !isLostRequest(error);
          rejections = isRejected ? rejections + 1 : 0;
          // Retries after one second, then two, and so on up to ten.
          return isSignExpired(error) || rejections === maxRejections
            ? throwError(() => error)
            : timer(Math.min(count, 10) * 1000);
        },
      }),
      filter(() => !hasSignInEnded()),
      // The service sends no risk level. With a low one, identity level 1 is enough to deposit, withdraw and trade.
      map(([user, apiKey]) => ({ ...toAccountRecord(user), apiKey, riskLevel: AccountRiskLevel.low })),
    );
  },

  refreshUserInfo: () =>
    applyIfSameUser(
      defer(() => hmAccount.getUserInfo()),
      (user) => {
        if (user.user_id === accountInfo.read().userId) updateAccount(toAccountRecord(user));
        else onOtherUser();
      },
    ),
  refreshApiKey: () =>
    applyIfSameUser(getApiKey(), (apiKey) => {
      // An incomplete response must not replace the id: `getUserSecret` depends on it.
      if (apiKey.key_id) updateAccount({ apiKey });
    }),
  refreshOtpState: () => applyIfSameUser(getOtpState(), (otpState) => updateAccount({ otpState })),
  refreshExpertFlag: () => applyIfSameUser(requestExpertFlag(), (isKol) => updateAccount({ isKol })),

  refreshReferralCode: () =>
    applyIfSameUser(requestRebate('/v2/velkor_link'), (response) => {
      const referralCode = toOptionalText(toRecordOrEmpty(response).share_code);
      if (referralCode) dispatch(AccountAction.refreshReferralCode, { referralCode });
    }),

  /** Reads the profit model stored on the device. No page uses it at present. */
  refreshProfitModel: () => {
    const { userId } = accountInfo.read();
    if (!userId) return;
    const stored = LocalStorage.getObject(LocalStorageKey.KEY_USER_PROFIT_MODEL + userId);
    applyIfSameUser(stored, (profitModel) => {
      if (profitModel) dispatch(AccountAction.profitModel, { profitModel });
    });
  },

  /**
   * Loads and stores the membership. After an error, returns the stored or default one, or undefined if `useDefaultDataOnError`
   * is false.
   */
  getMembership: async ({ useDefaultDataOnError = true } = {}): Promise<Membership | undefined> => {
    const fallback = useDefaultDataOnError
      ? (accountInfo.read().membership ?? defaultMembership())
      : undefined;
    const request = requestMembership().pipe(catchError(() => of(fallback)));
    const membership = await firstValueFrom(request.pipe(takeUntil(userChange$)), {
      defaultValue: undefined,
    });
    if (membership) dispatch(AccountAction.membership, { membership });
    return membership;
  },

  getRebateLevelInfo: () =>
    applyIfSameUser(requestRebateLevel().pipe(catchError(() => of(defaultRebateLevel))), (rebateLevel) =>
      dispatch(AccountAction.rebateLevel, { rebateLevel }),
    ),

  updateMyInviter: () => {
    // `name` only appears in the log.
    const request = requestRebate('/v2/my_inviter', { name: 'share_grid/my_inviter', maxRetryCount: 2 });
    applyIfSameUser(request.pipe(map(readInviter)), ({ share_code, user_id }) =>
      dispatch(TYPE_ACCOUNT_RECOMMENDER_CODE, {
        recommender_code: share_code ?? '',
        recommender_uid: user_id,
      }),
    );
  },
});
