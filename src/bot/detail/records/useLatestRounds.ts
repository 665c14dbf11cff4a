import { forkJoin, map, type Observable, of } from 'rxjs';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { coinsWithoutRound } from '@/bot/detail/openPosition';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { pagesUntil } from '@/network/query/pagesUntil';
import { useQuery } from '@/network/query/useQuery';
import { type Round, rounds } from './rounds';

// Martingale bots, and bots that copy signals, trade in rounds: they open a position, close it, and start again.

type Bot = Pick<ExchangeOrder, 'id' | 'orderType' | 'exchangeMTGOrder' | 'exchangeSCOrder'>;

/** Maximum number of rounds to search for the open positions of copied signals. The search is repeated every few seconds. */
const maxRounds = 200;

/** Running rounds of a bot, and the last finished ones. Tests replace `fetchRounds`. */
export const latestRounds = (bot: Bot, fetchRounds: typeof rounds = rounds): Observable<readonly Round[]> => {
  // Only set for bots that copy signals. Their rounds can't be queried by coin, so load pages until each open position has its
  // round.
  const copy = bot.exchangeSCOrder;
  if (copy)
    return pagesUntil(
      (token) => fetchRounds(bot, token).pipe(map(({ records, next }) => ({ rows: records, next }))),
      (_page, all) => all.length >= maxRounds || !coinsWithoutRound(copy, all).length,
    );
  // Only set for spot martingales. Those with several coins (`isMulti`) have a request for each, as frequent rounds of one coin can
  // fill the first page.
  const { isMulti, coins = [] } = bot.exchangeMTGOrder ?? {};
  // Coins without a balance have no running round.
  const coinsWithBalance = coins.filter(({ currentBaseAmount }) => currentBaseAmount !== 0);
  const requestedCoins = isMulti ? coinsWithBalance.map(({ base }) => base) : [undefined];
  const firstPage = undefined;
  const pages = requestedCoins.map((base) => fetchRounds(bot, firstPage, base));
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
