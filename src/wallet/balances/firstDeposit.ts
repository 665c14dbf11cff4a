import { useEffect, useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import type { FullBalanceSnapshot } from './balanceRecords';

/**
 * Whether the user has never had a balance here; `undefined` until the first response. The result is stored, and used until the
 * balances are loaded. Then `isSure` is false, as the first deposit may have arrived since. After a balance, it stays false for
 * good. For views that are unmounted when the user changes.
 */
export const useNeedsFirstDeposit = (
  snapshot?: FullBalanceSnapshot,
): { isAwaited?: boolean; isSure: boolean } => {
  const key = `user_have_deposited_${useAccountInfoUserId()}`;
  const [stored, setStored] = useState(() => currentValueOf(LocalStorage.get(key)));
  const total = snapshot?.total_in_usdt;
  // A total of 0 doesn't count while the response lacks an account.
  const isKnown = total !== undefined && (Number(total) > 0 || !snapshot?.circuit_breaker_tag?.length);
  const current = isKnown && stored !== 'true' ? String(Number(total) > 0) : stored;
  if (current !== stored) setStored(current);
  useEffect(() => {
    if (current !== undefined) LocalStorage.set(key, current);
  }, [key, current]);
  return {
    isAwaited: current === undefined ? undefined : current === 'false',
    isSure: isKnown && !snapshot?.isStored,
  };
};
