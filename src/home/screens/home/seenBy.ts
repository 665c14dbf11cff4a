import { useEffect } from 'react';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';

const key = 'home_seen_by';

/**
 * Whether a user saw the page last: until it is known who has come now, most likely the same. At the very first it is a guest.
 */
export const wasSeenByUser = () => currentValueOf(LocalStorage.get(key)) === 'user';

export const useKeepSeenBy = () => {
  const { isInitialized, userId } = useInitializedAccountInfoUserId();
  const seenBy = userId ? 'user' : 'guest';
  useEffect(() => {
    if (isInitialized) LocalStorage.set(key, seenBy);
  }, [isInitialized, seenBy]);
};
