import { catchError, forkJoin, of } from 'rxjs';
import { readBot } from '@/bot/change/readBot';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import { useQuery } from '@/network/query/useQuery';
import { listingOf } from './listings';

const pollInterval = 30_000;

/**
 * Reloads running copy bots and groups regularly while the list is visible, as there are no push messages for the bots inside.
 */
export const useRefreshCopyBotOrderList = (ids: readonly string[]) => {
  const copies = ids.flatMap((id) => {
    const bot = botOrders.get(id);
    return bot?.isRunning && listingOf(bot.orderType)?.needsPolling ? bot : [];
  });
  // Pauses while the page is hidden. The result isn't used: `readBot` updates all views that show the bot.
  useQuery({
    key: [...botQueryKey, 'copies', ...copies.map(({ id }) => id)],
    queryFn: () => forkJoin(copies.map((bot) => readBot(bot).pipe(catchError(() => of(undefined))))),
    enabled: copies.length > 0,
    refetchInterval: pollInterval,
  });
};
