import { createElement, useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { hasFieldDrafts } from '@/component/form/fieldDrafts';
import type { LazyPage } from './lazyPage';

/** Counts how often the page had to be reset: after each sign-out or change of the user. */
const useResetCount = () => {
  const userId = useAccountInfoUserId();
  const [lastState, setLastState] = useState({ userId, resetCount: 0 });
  if (lastState.userId !== userId) {
    // A guest who signs in continues with the page. If there are drafts, the sign-in had expired while the user was typing: fields
    // restore them only when they are mounted.
    const mustReset = Boolean(lastState.userId) || hasFieldDrafts();
    setLastState({ userId, resetCount: lastState.resetCount + (mustReset ? 1 : 0) });
  }
  return lastState.resetCount;
};

/** Mounts the page anew when its user has signed out, which clears all input. */
export const resetOnSignOut = ({ Page, preload }: LazyPage): LazyPage => {
  const OfUser = () => createElement(Page, { key: useResetCount() });
  return { Page: OfUser, preload };
};
