import { useEffect, useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorage } from '@/base/store/LocalStorage';
import { currentValueOf } from '@/network/store/currentValueOf';
import type { FullBalanceSnapshot } from './balanceRecords';

/**
 * Whether the user has never had a balance here; `undefined` until the first response. The result is stored, and used until the
 * balances are loaded. Until then `isBalanceLoaded` is false, as the first deposit may have arrived since. After a balance, the
 * result stays false for good. For views that are unmounted when the user changes.
 */
export const useNeedsFirstDeposit = (
  snapshot?: FullBalanceSnapshot,
): { needsDeposit?: boolean; isBalanceLoaded: boolean } => {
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
