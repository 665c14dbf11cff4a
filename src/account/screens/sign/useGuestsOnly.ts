import { useEffect, useEffectEvent, useRef } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import { leaveSignPages } from '@/account/state/signPages';

/** A bookmark or a browser's "back" brings signed-in users here, too: they are led back to where they were, or home. */
export const useGuestsOnly = () => {
  const { isInitialized, userId } = useAccountInfo();
  /** Whoever signs in from here is led on at the end of that. */
  const isKnown = useRef(false);
  const check = useEffectEvent(() => {
    if (isKnown.current) return;
    isKnown.current = true;
    if (userId) leaveSignPages();
  });
  useEffect(() => {
    if (isInitialized) check();
  }, [isInitialized]);
};
