import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageFocused } from '@/base/activity/usePageActive';
import { refreshKycData, useKycData } from './kycSlice';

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
 * The user's identity verification, reloaded whenever the user opens the page or returns to it, as a review can have ended since.
 * `origin` names the page in logs. Also returns props for `PageLoadingOrError`: only use them while `kycData` is missing, as they
 * aren't updated when it arrives.
 */
export const useCurrentKycData = (origin: string, enabled = true) => {
  const kycData = useKycData();
  const userId = useAccountInfoUserId();
  const isFocused = usePageFocused();
  const [problem, setProblem] = useState<LoadProblem>();
  useEffect(() => {
    if (enabled && isFocused && userId) load(origin, setProblem);
  }, [enabled, isFocused, origin, userId]);
  const isWaiting = enabled && Boolean(userId) && !problem;
  useEffect(() => {
    if (!isWaiting) return undefined;
    // A response doesn't stop this timer: the page then shows `kycData`, and ignores the problem.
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
