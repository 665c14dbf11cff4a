import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfoUserId } from '@/account/state/accountHooks';

/** Milliseconds without a response before the page offers a retry. */
const waitLimit = 12_000;

/** `error` is undefined after a timeout. */
interface LoadProblem {
  error?: unknown;
}

const load = (origin: string, setProblem: Dispatch<SetStateAction<LoadProblem | undefined>>) => {
  setProblem(undefined);
  refreshKycData({ origin, onFailed: (error) => setProblem({ error }) });
};

/**
 * The user's identity verification, reloaded whenever the page opens, and the props of `PageLoadingOrError` for a page without
 * it. `origin` names the page in logs.
 */
export const useKycPageData = (origin: string) => {
  const receivedData = useKycData();
  // A response without a level is treated as missing.
  const kycData = receivedData && Number.isNaN(receivedData.kycLevel) ? undefined : receivedData;
  const userId = useAccountInfoUserId();
  const [problem, setProblem] = useState<LoadProblem>();
  useEffect(() => {
    if (userId) load(origin, setProblem);
  }, [origin, userId]);
  const isWaiting = Boolean(userId) && !problem;
  useEffect(() => {
    if (!isWaiting) return undefined;
    // Runs out after a response, too, when `kycData` is already shown.
    const timer = setTimeout(() => setProblem({}), waitLimit);
    return () => clearTimeout(timer);
  }, [isWaiting]);
  return {
    kycData,
    isLoading: problem === undefined,
    error: problem?.error,
    onRetry: () => load(origin, setProblem),
  };
};
