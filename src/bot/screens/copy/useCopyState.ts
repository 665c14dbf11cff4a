import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { canCopyEnded } from '@/bot/copy/copyTerms';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { useQuery } from '@/network/query/useQuery';

/** Whether the user can copy a published bot, or why not; nothing while only its server knows. */
export const useCopyState = (bot: PublishedBot): 'open' | 'own' | 'ended' | undefined => {
  const { isRunning } = bot.order;
  const userId = useAccountInfoUserId();
  const isOwn = userId !== undefined && bot.owner === userId;
  const mayBeLate = !isOwn && !isRunning;
  const { data: isStillOpen, error } = useQuery({ ...canCopyEnded(bot), enabled: mayBeLate });
  if (isRunning) return isOwn ? 'own' : 'open';
  if (!mayBeLate) return 'ended';
  // While nobody knows, copying may be tried: the servers refuse a bot that has ended.
  if (error) return 'open';
  return isStillOpen === undefined ? undefined : isStillOpen ? 'open' : 'ended';
};
