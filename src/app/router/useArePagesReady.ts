import { useEffect, useState } from 'react';
import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { needLoginPages } from './loginGate';

/** Milliseconds to wait for the account before opening the home page. */
const waitLimit = 5000;

const startsAtPrivatePage = () => needLoginPages.some((name) => globalThis.location?.pathname === `/${name}`);

/**
 * Whether pages can be rendered. After a reload on a private page, waits until the account is known, as the home page would
 * otherwise appear first.
 */
export const useArePagesReady = (): boolean => {
  const isKnown = useAccountInfoInitialized();
  const [isReady, setReady] = useState(() => !startsAtPrivatePage());
  useEffect(() => {
    const timer = setTimeout(() => setReady(true), waitLimit);
    return () => clearTimeout(timer);
  }, []);
  return isReady || isKnown;
};
