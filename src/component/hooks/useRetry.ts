import { useState } from 'react';
import { untilAnswered } from '@/network/query/untilAnswered';

/** For what is tried again by a tap: tells whether that try is still under way. Those that nobody asked for show no sign. */
export const useRetry = (onRetry?: () => unknown): [isTrying: boolean, tryNow: () => Promise<void>] => {
  const [isTrying, setTrying] = useState(false);
  const tryNow = async () => {
    setTrying(true);
    await untilAnswered(() => onRetry?.());
    setTrying(false);
  };
  return [isTrying, tryNow];
};
