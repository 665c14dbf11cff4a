import { useEffect, useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorage } from '@/base/store/LocalStorage';
import { currentValueOf } from '@/network/store/currentValueOf';
import type { FullBalanceSnapshot } from './balanceRecords';

interface FirstDeposit {
  /** The user has never had a balance. `undefined` if this isn't known yet. */
  needsDeposit?: boolean;
  /** While false, `needsDeposit` is the stored result of an earlier start: the first deposit may have arrived since. */
  isBalanceLoaded: boolean;
}

/**
 * Whether to suggest a first deposit to the user. Once there was a balance, the result stays false for good, even if the user
 * spends everything. Only for views that are unmounted when the user changes, as the stored result is read once.
 */
export const useNeedsFirstDeposit = (snapshot?: FullBalanceSnapshot): FirstDeposit => {
  const key = `user_have_deposited_${useAccountInfoUserId()}`;
  // "true" after the first balance, "false" before, undefined if unknown.
  const [storedFlag, setStored] = useState(() => currentValueOf(LocalStorage.get(key)));
  const total = snapshot?.total_in_usdt;
  const hasBalance = Number(total) > 0;
  // A total of 0 doesn't count while `circuit_breaker_tag` lists accounts that the server couldn't load.
  const isTotalKnown = total !== undefined && (hasBalance || !snapshot?.circuit_breaker_tag?.length);
  const isFlagFinal = storedFlag === 'true';
  const currentFlag = isTotalKnown && !isFlagFinal ? String(hasBalance) : storedFlag;
  if (currentFlag !== storedFlag) setStored(currentFlag);
  useEffect(() => {
    if (currentFlag !== undefined) LocalStorage.set(key, currentFlag);
  }, [key, currentFlag]);
  return {
    needsDeposit: currentFlag === undefined ? undefined : currentFlag === 'false',
    isBalanceLoaded: isTotalKnown && !snapshot?.isStored,
  };
};
