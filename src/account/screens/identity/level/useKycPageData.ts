import { useEffect, useState } from 'react';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfoUserId } from '@/account/state/accountHooks';

/** After this long without an answer, the page offers to ask again. */
const patience = 12_000;

const ask = (origin: string, setLate: (isLate: boolean) => void) => {
  setLate(false);
  refreshKycData({ origin, onFailed: () => setLate(true) });
  const timer = setTimeout(() => setLate(true), patience);
  return () => clearTimeout(timer);
};

/** The user's identity levels, read anew whenever the page is opened. */
export const useKycPageData = (origin: string) => {
  const told = useKycData();
  // Without its level, an answer says nothing of where the user stands.
  const kycData = told && Number.isNaN(told.kycLevel) ? undefined : told;
  const userId = useAccountInfoUserId();
  const [isLate, setLate] = useState(false);
  useEffect(() => (userId ? ask(origin, setLate) : undefined), [origin, userId]);
  return { kycData, isLate: isLate && !kycData, askAgain: () => void ask(origin, setLate) };
};
