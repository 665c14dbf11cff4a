import { EMPTY, filter, interval, mergeMap, startWith, switchMap, tap } from 'rxjs';
import { getKycData } from '@/account/client/AccountService';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { applyIfSameUser } from '@/account/state/applyIfSameUser';
import { actionName, defineSlice, dispatch, isAction, runEffect } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { Log } from '@/network/log/Log';
import type { KycData } from './KycData';
import { enableDW_Trade, isVerifiedOrExempt } from './kycRules';
import { KycState, kycStateOf } from './kycState';

const KYC_DATA_LOADED = actionName<KycData>('TYPE_KYC_DATA_LOADED');

/** Identity verification of the signed-in user. Null for guests, while loading, and if it can't be loaded. */
export const kycData = defineSlice<KycData | null>('kycData', null, (state, action) => {
  if (isAction(action, AccountAction.signOut)) return null;
  return isAction(action, KYC_DATA_LOADED) ? action.data : state;
});

export const useKycData = (): KycData | undefined => useSlice(kycData) ?? undefined;
/** Whether the user has verified their identity, at any level, or is exempt. */
export const useKycSupport = () => isVerifiedOrExempt(useKycData());
/** Whether the user may deposit, withdraw and trade. Some users need level 2 for that. False while loading. */
export const useHasKyc = () => {
  const account = useSlice(accountInfo);
  const data = useKycData();
  return data !== undefined && enableDW_Trade(account, data);
};

interface RefreshOptions {
  /** The calling page, for the log. */
  origin: string;
  onKnown?: (data: KycData) => void;
  onFailed?: (error: unknown) => void;
}

/** Reloads the identity verification of the signed-in user. */
export const refreshKycData = ({ origin, onKnown, onFailed }: RefreshOptions) => {
  if (!accountInfo.read().userId) return;
  const handleError = (error: unknown) => {
    Log.w('kyc', `${origin}: the identity levels cannot be read`, error);
    onFailed?.(error);
  };
  applyIfSameUser(getKycData().pipe(tap({ error: handleError })), (data) => {
    dispatch(KYC_DATA_LOADED, data);
    onKnown?.(data);
  });
};

/** Milliseconds between requests during a review, as no push reports its end. */
const reviewPollInterval = 30_000;
const isUnderReview = () => {
  const data = kycData.read();
  return data !== null && kycStateOf(data) === KycState.review;
};

/** Loads the identity verification at the start of the app, after each sign-in, and repeatedly during a review. */
export const keepKycDataLoaded = () => {
  runEffect((actions) =>
    actions.pipe(
      filter((action) => isAction(action, AccountAction.init, AccountAction.signIn)),
      mergeMap(({ data }) => {
        if (data.userId) refreshKycData({ origin: 'account' });
        // `refreshKycData` dispatches the result itself.
        return EMPTY;
      }),
    ),
  );
  getTradeDependencyInstance()
    .appState.pipe(
      startWith(AppState.enterToForeground),
      switchMap((state) => (state === AppState.enterToForeground ? interval(reviewPollInterval) : EMPTY)),
      filter(isUnderReview),
    )
    .subscribe(() => refreshKycData({ origin: 'review' }));
};
