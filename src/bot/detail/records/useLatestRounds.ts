import { forkJoin, map, type Observable, of } from 'rxjs';
import { recordsKeyOf } from '@/bot/change/changeBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useQuery } from '@/network/query/useQuery';
import { type Round, rounds } from './rounds';

type Bot = Pick<ExchangeOrder, 'id' | 'orderType' | 'exchangeMTGOrder'>;

/**
 * Running rounds of a bot, and the last finished ones. Sends one request per coin, as frequent rounds of one coin can fill the
 * first page. Tests replace `fetchRounds`.
 */
export const latestRounds = (bot: Bot, fetchRounds: typeof rounds = rounds): Observable<Round[]> => {
  const { isMulti, coins = [] } = bot.exchangeMTGOrder ?? {};
  // Coins without a balance have no running round.
  const coinsWithBalance = coins.filter(({ currentBaseAmount }) => currentBaseAmount !== 0);
  const pages = (isMulti ? coinsWithBalance : [{ base: undefined }]).map(({ base }) =>
    // `undefined` requests the first page.
    fetchRounds(bot, undefined, base),
  );
  return pages.length
    ? forkJoin(pages).pipe(map((responses) => responses.flatMap(({ records }) => records)))
    : of([]);
};

export const useLatestRounds = (bot: Bot, isVisible: boolean) =>
  useQuery({
    key: [...recordsKeyOf(bot.id), 'latestRounds', bot.orderType],
    queryFn: () => latestRounds(bot),
    enabled: isVisible,
    refetchInterval: 5000,
  });
