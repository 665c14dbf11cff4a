import { useState } from 'react';
import { waitForQueries } from '@/network/query/waitForQueries';

/** Returns whether a retry by the user is in progress, and a function that starts one. Automatic retries are not included. */
export const useRetry = (onRetry?: () => unknown): [isRetrying: boolean, retry: () => Promise<void>] => {
  const [isRetrying, setRetrying] = useState(false);
  const retry = async () => {
    setRetrying(true);
    await waitForQueries(() => onRetry?.());
    setRetrying(false);
  };
  return [isRetrying, retry];
};
