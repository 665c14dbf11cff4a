import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageFocused } from '@/base/activity/usePageActive';
import { refreshKycData, useKycData } from './kycSlice';

/** Milliseconds without a response before the page offers a retry. */
const waitLimit = 12_000;

interface LoadState {
  isLoading: boolean;
  /** Undefined after a success or a timeout. */
  error?: unknown;
}

const load = (origin: string, setState: Dispatch<SetStateAction<LoadState>>) => {
  setState({ isLoading: true });
  refreshKycData({
    origin,
    onKnown: () => setState({ isLoading: false }),
    onFailed: (error) => setState({ isLoading: false, error }),
  });
};

/**
 * The user's identity verification, reloaded whenever the user opens the page or returns to it, as a review can have ended since.
 * `origin` names the page in logs. Also returns the props for `PageLoadingOrError`, which replaces the page while `kycData` is
 * missing.
 */
export const useCurrentKycData = (origin: string, enabled = true) => {
  const kycData = useKycData();
  const userId = useAccountInfoUserId();
  const isFocused = usePageFocused();
  const [state, setState] = useState<LoadState>({ isLoading: true });
  useEffect(() => {
    if (enabled && isFocused && userId) load(origin, setState);
  }, [enabled, isFocused, origin, userId]);
  const isWaiting = enabled && Boolean(userId) && state.isLoading;
  useEffect(() => {
    if (!isWaiting) return undefined;
    const timer = setTimeout(() => setState({ isLoading: false }), waitLimit);
    return () => clearTimeout(timer);
  }, [isWaiting]);
  return {
    kycData,
    isLoading: state.isLoading,
    error: state.error,
    onRetry: () => load(origin, setState),
  };
};
