import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfoUserId } from '@/account/state/accountHooks';

/** Milliseconds without a response before the page offers a retry. */
const waitLimit = 12_000;

/** `error` is undefined after a timeout. */
interface Problem {
  error?: unknown;
}

const load = (origin: string, setProblem: Dispatch<SetStateAction<Problem | undefined>>) => {
  setProblem(undefined);
  refreshKycData({ origin, onFailed: (error) => setProblem({ error }) });
  const timer = setTimeout(() => setProblem((known) => known ?? {}), waitLimit);
  return () => clearTimeout(timer);
};

/** The user's identity verification, reloaded whenever the page opens. */
export const useKycPageData = (origin: string) => {
  const receivedData = useKycData();
  // A response without a level is treated as missing.
  const kycData = receivedData && Number.isNaN(receivedData.kycLevel) ? undefined : receivedData;
  const userId = useAccountInfoUserId();
  const [problem, setProblem] = useState<Problem>();
  useEffect(() => (userId ? load(origin, setProblem) : undefined), [origin, userId]);
  return {
    kycData,
    isLate: problem !== undefined && !kycData,
    error: problem?.error,
    askAgain: () => void load(origin, setProblem),
  };
};
