import { catchError, forkJoin, map, of } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useQuery } from '@/network/query/useQuery';
import { queryGridOrderBasicByIdWithRestApi } from '@/trade_api/bots/botLists';
import { botOrders, botQuestions } from '@/trade_api/live/botOrders';

const period = 30_000;

const read = (id: string) =>
  queryGridOrderBasicByIdWithRestApi(id, ExchangeOrderType.copy_bot).pipe(
    map(({ gridOrder }) => [gridOrder]),
    catchError(() => of([])),
  );

/** The stream doesn't tell all that the bots inside a copy bot do: those that run are read again while the list is shown. */
export const useRefreshCopyBotOrderList = (ids: readonly string[]) => {
  const copies = ids.filter((id) => {
    const bot = botOrders.get(id);
    return bot?.isRunning && bot.orderType === ExchangeOrderType.copy_bot;
  });
  useQuery({
    key: [...botQuestions, 'copies', ...copies],
    ask: () => botOrders.ask(forkJoin(copies.map(read)).pipe(map((found) => ({ orders: found.flat() })))),
    enabled: copies.length > 0,
    pollEvery: period,
  });
};
