import { useEffect } from 'react';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorage } from '@/base/store/LocalStorage';
import { currentValueOf } from '@/network/store/currentValueOf';

const key = 'home_seen_by';

/** Whether the last visitor was signed in: the expected state until the sign-in status is known. False at the first start. */
export const wasLastVisitorSignedIn = () => currentValueOf(LocalStorage.get(key)) === 'user';

export const useSaveLastVisitor = () => {
  const { isInitialized, userId } = useInitializedAccountInfoUserId();
  const visitor = userId ? 'user' : 'guest';
  useEffect(() => {
    if (isInitialized) LocalStorage.set(key, visitor);
  }, [isInitialized, visitor]);
};
