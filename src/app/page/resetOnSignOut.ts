import { createElement, useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { hasFieldDrafts } from '@/component/form/fieldDrafts';
import type { LazyPage } from './lazyPage';

/**
 * Counts sign-outs and changes of the user, but not a guest's sign-in, after which the page continues. If the user had to sign in
 * again, it starts anew with their drafts.
 */
const useSignOutCount = () => {
  const userId = useAccountInfoUserId();
  const [lastState, setLastState] = useState({ userId, signOutCount: 0 });
  if (lastState.userId !== userId)
    setLastState({
      userId,
      signOutCount: lastState.signOutCount + (lastState.userId || hasFieldDrafts() ? 1 : 0),
    });
  return lastState.signOutCount;
};

/** Mounts the page anew when its user has signed out, which clears all input. */
export const resetOnSignOut = ({ Page, preload }: LazyPage): LazyPage => {
  const OfUser = () => createElement(Page, { key: useSignOutCount() });
  return { Page: OfUser, preload };
};
