import { forkJoin, map, type Observable, of } from 'rxjs';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { coinsWithoutRound } from '@/bot/detail/openPosition';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { pagesUntil } from '@/network/query/pagesUntil';
import { useQuery } from '@/network/query/useQuery';
import { type Round, rounds } from './rounds';

type Bot = Pick<ExchangeOrder, 'id' | 'orderType' | 'exchangeMTGOrder' | 'exchangeSCOrder'>;

/** Maximum number of rounds to search for the open positions of copied signals. The search is repeated every few seconds. */
const maxRounds = 200;

/**
 * Running rounds of a bot, and the last finished ones. Frequent rounds of one coin can fill the first page, so each coin of a
 * martingale has a request of its own. Copied signals can't be queried by coin: their pages are loaded until each open position
 * has its round. Tests replace `fetchRounds`.
 */
export const latestRounds = (bot: Bot, fetchRounds: typeof rounds = rounds): Observable<readonly Round[]> => {
  const copy = bot.exchangeSCOrder;
  if (copy)
    return pagesUntil(
      (token) => fetchRounds(bot, token).pipe(map(({ records, next }) => ({ rows: records, next }))),
      (_page, all) => all.length >= maxRounds || !coinsWithoutRound(copy, all).length,
    );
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
