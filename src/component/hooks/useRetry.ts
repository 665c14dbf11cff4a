import { useState } from 'react';
import { untilAnswered } from '@/network/query/untilAnswered';

/** Returns whether a retry by the user is in progress, and a function that starts one. Automatic retries are not included. */
export const useRetry = (onRetry?: () => unknown): [isRetrying: boolean, retry: () => Promise<void>] => {
  const [isRetrying, setRetrying] = useState(false);
  const retry = async () => {
    setRetrying(true);
    await untilAnswered(() => onRetry?.());
    setRetrying(false);
  };
  return [isRetrying, retry];
};
