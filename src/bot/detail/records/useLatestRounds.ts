import { forkJoin, map, type Observable, of } from 'rxjs';
import { recordsKeyOf } from '@/bot/change/changeBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useQuery } from '@/network/query/useQuery';
import { type Round, rounds } from './rounds';

type Bot = Pick<ExchangeOrder, 'id' | 'orderType' | 'exchangeMTGOrder'>;

/**
 * The rounds in which a bot trades now, and the last ones before. One of several coins is asked for each that it holds: while
 * some of them turn over often, the running rounds of others are on no first page.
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
    ask: () => latestRounds(bot),
    enabled: isVisible,
    pollEvery: 5000,
  });
