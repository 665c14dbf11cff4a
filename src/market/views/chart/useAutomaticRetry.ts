import { useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useInterval } from '@/component/hooks/timing';

interface RetryOptions {
  /** Identifies the displayed pair and interval. */
  chartKey: string;
  isLoading: boolean;
  hasFailed: boolean;
  onRetry: () => void;
}

/** Milliseconds before a failed request is repeated. */
const retryInterval = 5000;

/**
 * Repeats failed requests regularly. During these attempts (`isRetrying`), the error stays visible, as it would otherwise alternate
 * with the loading animation. Call `hideError` when the user retries: the animation then shows that something happens.
 */
export const useAutomaticRetry = ({ chartKey, isLoading, hasFailed, onRetry }: RetryOptions) => {
  /** `chartKey` of the chart whose request is being repeated. */
  const [retryingKey, setRetryingKey] = useState<string>();
  const isRetrying = isLoading && retryingKey === chartKey;
  // The retry has succeeded, or another chart is displayed. React renders again immediately after this change of state.
  if (retryingKey !== undefined && !isRetrying && !hasFailed) setRetryingKey(undefined);
  const retryAutomatically = () => {
    setRetryingKey(chartKey);
    onRetry();
  };
  const isActive = usePageActive();
  useInterval(retryAutomatically, hasFailed && isActive ? retryInterval : undefined);
  return { isRetrying, hideError: () => setRetryingKey(undefined) };
};
