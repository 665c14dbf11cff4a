import { useAccountInfoUserId } from '@/account/state/accountHooks';
import type { PublishedBot } from './publishedBot';

/** Whether the user owns a published bot, and can't copy it. */
export const useIsLeader = ({ owner }: Pick<PublishedBot, 'owner'>): boolean => {
  const userId = useAccountInfoUserId();
  return userId !== undefined && owner === userId;
};
