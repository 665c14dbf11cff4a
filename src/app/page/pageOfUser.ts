import { createElement, useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import type { LazyPage } from './lazyPage';

/** Counts the users who have left: what they typed goes with them. A guest's order outlives the sign-in. */
const useLeavings = () => {
  const userId = useAccountInfoUserId();
  const [known, setKnown] = useState({ userId, leavings: 0 });
  if (known.userId !== userId) setKnown({ userId, leavings: known.leavings + (known.userId ? 1 : 0) });
  return known.leavings;
};

/** A page that begins anew once its user has left. */
export const pageOfUser = ({ Page, preload }: LazyPage): LazyPage => {
  const OfUser = () => createElement(Page, { key: useLeavings() });
  return { Page: OfUser, preload };
};
