import { useEffect, useState } from 'react';
import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { needLoginPages } from './loginGate';

/** Milliseconds after which home stands in for a page whose user can't be told. */
const waitLimit = 5000;

const startsAtUsersPage = () => needLoginPages.some((name) => globalThis.location?.pathname === `/${name}`);

/**
 * Whether the pages can open: one that belongs to a user, and is loaded again in a browser, waits until the account is
 * known. Home would show in its place until then.
 */
export const useAddressReady = (): boolean => {
  const isKnown = useAccountInfoInitialized();
  const [isOpen, setOpen] = useState(() => !startsAtUsersPage());
  useEffect(() => {
    const timer = setTimeout(() => setOpen(true), waitLimit);
    return () => clearTimeout(timer);
  }, []);
  return isOpen || isKnown;
};
