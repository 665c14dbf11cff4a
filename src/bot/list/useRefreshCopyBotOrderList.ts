import { catchError, forkJoin, of } from 'rxjs';
import { readBot } from '@/bot/change/readBot';
import { botOrders, botQuestions } from '@/bot/live/botOrders';
import { useQuery } from '@/network/query/useQuery';
import { listingOf } from './listings';

const period = 30_000;

/** The stream doesn't tell all that the bots inside a copy bot do: those that run are read again while the list is shown. */
export const useRefreshCopyBotOrderList = (ids: readonly string[]) => {
  const copies = ids.flatMap((id) => {
    const bot = botOrders.get(id);
    return bot?.isRunning && listingOf(bot.orderType)?.isReadAgain ? bot : [];
  });
  useQuery({
    key: [...botQuestions, 'copies', ...copies.map(({ id }) => id)],
    ask: () => forkJoin(copies.map((bot) => readBot(bot).pipe(catchError(() => of(undefined))))),
    enabled: copies.length > 0,
    pollEvery: period,
  });
};
