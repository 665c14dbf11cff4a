import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfoUserId } from '@/account/state/accountHooks';

/** After this long without an answer, the page offers to ask again. */
const waitLimit = 12_000;

/** Why there is no answer, as far as that was told. */
interface Problem {
  error?: unknown;
}

const ask = (origin: string, setProblem: Dispatch<SetStateAction<Problem | undefined>>) => {
  setProblem(undefined);
  refreshKycData({ origin, onFailed: (error) => setProblem({ error }) });
  const timer = setTimeout(() => setProblem((known) => known ?? {}), waitLimit);
  return () => clearTimeout(timer);
};

/** The user's identity levels, read anew whenever the page is opened. */
export const useKycPageData = (origin: string) => {
  const told = useKycData();
  // Without its level, an answer says nothing of where the user stands.
  const kycData = told && Number.isNaN(told.kycLevel) ? undefined : told;
  const userId = useAccountInfoUserId();
  const [problem, setProblem] = useState<Problem>();
  useEffect(() => (userId ? ask(origin, setProblem) : undefined), [origin, userId]);
  return {
    kycData,
    isLate: problem !== undefined && !kycData,
    error: problem?.error,
    askAgain: () => void ask(origin, setProblem),
  };
};
