import { canCopyClosedBot } from '@/bot/copy/orderActions';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { useIsLeader } from '@/bot/published/useIsLeader';
import { useQuery } from '@/network/query/useQuery';

/** Returns whether the user can copy a published bot, or the reason why not. Undefined while loading. */
export const useCopyState = (bot: PublishedBot): 'open' | 'own' | 'ended' | undefined => {
  const { isRunning } = bot.order;
  const isOwn = useIsLeader(bot);
  const needsCheck = !isOwn && !isRunning;
  const { data: isStillOpen, error } = useQuery({ ...canCopyClosedBot(bot), enabled: needsCheck });
  if (isRunning) return isOwn ? 'own' : 'open';
  // Users can't copy their own bots, so the server isn't asked about a closed one.
  if (!needsCheck) return 'ended';
  // If the query fails, copying is offered: the server rejects the copy if the bot can no longer be copied.
  if (error) return 'open';
  if (isStillOpen === undefined) return undefined;
  return isStillOpen ? 'open' : 'ended';
};
