import { isClosing } from '@/bot/card/botState';
import { endsWithTerm } from '@/bot/card/presentations/earn';
import { botOrders } from '@/bot/live/botOrders';
import { publishedOrder } from '@/bot/published/publishedBot';
import { displayedPairText } from '@/bot/read/displayedPair';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { useQuery } from '@/network/query/useQuery';
import { pollInterval } from './leaderNotices';
import { listingOf } from './listings';

// A copy follows the bot of another user, the leader. If that bot closes, most copies continue, and the user gets a warning.

/** Whether a bot is a copy that continues after the leader's bot has closed. */
const canOutliveLeader = (bot: ExchangeOrder): boolean => {
  if (!bot.isRunning || isClosing(bot) || !isFollow(bot)) return false;
  // Copies of a trader, who leads several bots at once, close with the leader.
  if (listingOf(bot.orderType)?.copySource === 'trader') return false;
  // Earn products that aren't renewed end soon by themselves.
  return !endsWithTerm(bot);
};

/**
 * Name of the copied bot if it has closed while its copy still runs. For views that already render again when the copy changes, as
 * this hook doesn't listen to such changes.
 */
export const useClosedLeaderName = (copyId: string): string | undefined => {
  const bot = botOrders.get(copyId);
  const copy = bot && canOutliveLeader(bot) ? bot : undefined;
  const { data: leader } = useQuery({
    ...publishedOrder({ id: bot?.copyFrom ?? '', type: bot?.orderType ?? '' }),
    enabled: copy !== undefined,
    refetchInterval: pollInterval,
  });
  if (!copy || !leader || leader.isRunning) return undefined;
  // A copy that started later was deliberately created from a closed bot: no warning.
  const wasCopiedWhileRunning = copy.timestamp < (leader.closeTimestamp || Infinity);
  return wasCopiedWhileRunning ? (leader.botName ?? displayedPairText(copy)) : undefined;
};
