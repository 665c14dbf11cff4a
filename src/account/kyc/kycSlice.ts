import { EMPTY, filter, mergeMap, tap } from 'rxjs';
import { getKycData } from '@/account/client/AccountService';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { takeRefreshed } from '@/account/state/takeRefreshed';
import { actionName, defineSlice, dispatch, isAction, runEffect } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';
import { Log } from '@/network/log/Log';
import type { KycData } from './KycData';
import { hasKyc } from './kycRules';

const KYC_DATA_LOADED = actionName<KycData>('TYPE_KYC_DATA_LOADED');

/** What the exchange has verified of the signed-in user; nothing until it is known. */
export const kycData = defineSlice<KycData | null>('kycData', null, (state, action) => {
  if (isAction(action, AccountAction.signOut)) return null;
  return isAction(action, KYC_DATA_LOADED) ? action.data : state;
});

export const useKycData = (): KycData | undefined => useSlice(kycData) ?? undefined;
/** Whether the user may use what takes an identity level. */
export const useKycSupport = () => hasKyc(useKycData());
/** Whether the user has passed a check. */
export const useHasKyc = () => Number(useKycData()?.kycLevel) >= 1;

interface Refresh {
  /** The page that wants to know. */
  origin: string;
  onKnown?: (data: KycData) => void;
  onFailed?: (error: unknown) => void;
}

/** Asks again what is verified. */
export const refreshKycData = ({ origin, onKnown, onFailed }: Refresh) => {
  if (!accountInfo.read().userId) return;
  const fail = (error: unknown) => {
    Log.w('kyc', `${origin}: the identity levels cannot be read`, error);
    onFailed?.(error);
  };
  takeRefreshed(getKycData().pipe(tap({ error: fail })), (data) => {
    dispatch(KYC_DATA_LOADED, data);
    onKnown?.(data);
  });
};

/** Knows the identity levels of whoever signs in. */
export const followKycData = () =>
  runEffect((actions) =>
    actions.pipe(
      filter((action) => isAction(action, AccountAction.init, AccountAction.signIn)),
      mergeMap(({ data }) => {
        if (data.userId) refreshKycData({ origin: 'account' });
        return EMPTY;
      }),
    ),
  );
