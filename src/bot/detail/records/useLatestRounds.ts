import { forkJoin, map, type Observable, of } from 'rxjs';
import { recordsKeyOf } from '@/bot/change/changeBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useQuery } from '@/network/query/useQuery';
import { type Round, rounds } from './rounds';

type Bot = Pick<ExchangeOrder, 'id' | 'orderType' | 'exchangeMTGOrder'>;

/**
 * Running rounds of a bot, and the last finished ones. Sends one request per coin, as frequent rounds of one coin can fill the
 * first page.
 */
export const latestRounds = (bot: Bot, ask: typeof rounds = rounds): Observable<Round[]> => {
  const { isMulti, coins = [] } = bot.exchangeMTGOrder ?? {};
  const held = coins.filter(({ currentBaseAmount }) => currentBaseAmount !== 0);
  const pages = (isMulti ? held : [{ base: undefined }]).map(({ base }) => ask(bot, undefined, base));
  return pages.length
    ? forkJoin(pages).pipe(map((answers) => answers.flatMap(({ records }) => records)))
    : of([]);
};

export const useLatestRounds = (bot: Bot, isVisible: boolean) =>
  useQuery({
    key: [...recordsKeyOf(bot.id), 'latestRounds', bot.orderType],
    queryFn: () => latestRounds(bot),
    enabled: isVisible,
    refetchInterval: 5000,
  });
