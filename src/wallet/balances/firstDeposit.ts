import { useEffect, useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import type { FullBalanceSnapshot } from './balanceRecords';

/**
 * Whether the user has never had anything here; nothing until that is known. The phone keeps the answer, for the moment
 * before the balances are there: a first deposit may have come in since, until which it isn't sure. Once there was money,
 * it is no for good. For a view that lives as long as its user.
 */
export const useAwaitsDeposit = (
  snapshot?: FullBalanceSnapshot,
): { isAwaited?: boolean; isSure: boolean } => {
  const key = `user_have_deposited_${useAccountInfoUserId()}`;
  const [seen, see] = useState(() => currentValueOf(LocalStorage.get(key)));
  const total = snapshot?.total_in_usdt;
  // While one of the accounts answers late, a total of nothing means little.
  const isKnown = total !== undefined && (Number(total) > 0 || !snapshot?.circuit_breaker_tag?.length);
  const now = isKnown && seen !== 'true' ? String(Number(total) > 0) : seen;
  if (now !== seen) see(now);
  useEffect(() => {
    if (now !== undefined) LocalStorage.set(key, now);
  }, [key, now]);
  return {
    isAwaited: now === undefined ? undefined : now === 'false',
    isSure: isKnown && !snapshot?.isStored,
  };
};
