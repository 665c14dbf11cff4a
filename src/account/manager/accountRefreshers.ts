/*
 * Provides the requests that fill the account state piece by piece. Most follow one path: an
 * observable goes through `takeRefreshed`, whose callback dispatches the answer into the store.
 * `requestAccountInfo` differs in that it returns its observable and leaves the dispatch to the
 * caller, and `getMembership` returns a promise as well as dispatching. The user's id in
 * `accountInfo` decides whether several of these answers may be applied.
 */
import { catchError, defer, filter, firstValueFrom, forkJoin, map, of } from 'rxjs';
import { dispatch } from '@/base/store/store';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { getOtpState } from '../client/AccountService';
import type { HMAccount } from '../client/HMAccount';
import {
  AccountAction,
  accountInfo,
  AccountRiskLevel,
  type Membership,
  TYPE_ACCOUNT_RECOMMENDER_CODE,
} from '../state/accountInfo';
import { takeRefreshed } from '../state/takeRefreshed';
import { toAccountRecord } from './accountRecord';
import { getApiKey } from './getApiKey';
import { defaultMembership, requestMembership } from './membership';
import { defaultRebateLevel, requestRebateLevel } from './rebateLevel';
import { requestRebate } from './rebateRequest';
import { requestExpertFlag } from './requestExpertFlag';

/**
 * Dispatches just the fields given, so each refresher can update its own part.
 */
const merge = (fields: object) => dispatch(AccountAction.refreshInfo, fields);

/**
 * The parts of the account, each asked for by itself: a failure of one leaves the others. `onStranger` runs when the
 * tokens turn out to be of somebody else than the known user.
 */
export const createAccountRefreshers = (hmAccount: HMAccount, onStranger: () => void) => ({
  /** The whole account, for the end of a sign-in; nothing when another sign-in has come after it. */
  requestAccountInfo: (signIns = hmAccount.signIns) =>
    forkJoin([defer(() => hmAccount.getUserInfo()), getApiKey()]).pipe(
      filter(() => hmAccount.signIns === signIns),
      map(([user, apiKey]) => ({ ...toAccountRecord(user), apiKey, riskLevel: AccountRiskLevel.low })),
    ),

  refreshUserInfo: () =>
    takeRefreshed(
      defer(() => hmAccount.getUserInfo()),
      (user) => {
        // The id is read when the answer arrives, not when the request starts. Merging a different
        // user's record would mix two people's data in one account.
        if (user.user_id === accountInfo.read().userId) merge(toAccountRecord(user));
        else onStranger();
      },
    ),
  refreshApiKey: () => takeRefreshed(getApiKey(), (apiKey) => merge({ apiKey })),
  refreshOtpState: () => takeRefreshed(getOtpState(), (otpState) => merge({ otpState })),
  refreshExpertFlag: () => takeRefreshed(requestExpertFlag(), (isKol) => merge({ isKol })),

  refreshReferralCode: () =>
    takeRefreshed(requestRebate<{ share_code: string }>('/v2/velkor_link'), ({ share_code }) =>
      dispatch(AccountAction.refreshReferralCode, { referralCode: share_code }),
    ),

  refreshProfitModel: () => {
    const { userId } = accountInfo.read();
    if (!userId) return;
    // The storage key ends with the user id, so accounts on the same phone keep separate models.
    const stored = LocalStorage.getObject(LocalStorageKey.KEY_USER_PROFIT_MODEL + userId);
    takeRefreshed(stored, (profitModel) => {
      if (profitModel) dispatch(AccountAction.profitModel, { profitModel });
    });
  },

  getMembership: async ({ useDefaultDataOnError = true } = {}): Promise<Membership | undefined> => {
    const { userId } = accountInfo.read();
    // With `useDefaultDataOnError` set to false, a failed request resolves to `undefined` and the
    // state keeps its current membership.
    const instead = useDefaultDataOnError ? defaultMembership() : undefined;
    const membership = await firstValueFrom(requestMembership().pipe(catchError(() => of(instead))));
    // If the user changed during the request, the state is left alone, yet the caller still gets
    // the membership it asked for.
    if (membership && accountInfo.read().userId === userId)
      dispatch(AccountAction.membership, { membership });
    return membership;
  },

  // A failure is turned into the default level before the callback, so it is dispatched like a
  // real answer and replaces the level in the state.
  getRebateLevelInfo: () =>
    takeRefreshed(requestRebateLevel().pipe(catchError(() => of(defaultRebateLevel))), (rebateLevel) =>
      dispatch(AccountAction.rebateLevel, { rebateLevel }),
    ),

  updateMyInviter: () => {
    const retry = { name: 'share_grid/my_inviter', maxRetryCount: 2 };
    const request = requestRebate<{ share_code?: string; user_id?: string }>('/v2/my_inviter', retry);
    // Missing fields become empty strings, so an answer without an inviter still dispatches both
    // values.
    takeRefreshed(request, ({ share_code = '', user_id = '' }) =>
      dispatch(TYPE_ACCOUNT_RECOMMENDER_CODE, { recommender_code: share_code, recommender_uid: user_id }),
    );
  },
});
