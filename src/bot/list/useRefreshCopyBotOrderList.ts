import { catchError, forkJoin, of } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { readBot } from '@/bot/change/readBot';
import { useQuery } from '@/network/query/useQuery';
import { botOrders, botQuestions } from '@/trade_api/live/botOrders';

const period = 30_000;

const read = (id: string) =>
  readBot({ id, orderType: ExchangeOrderType.copy_bot }).pipe(catchError(() => of(undefined)));

/** The stream doesn't tell all that the bots inside a copy bot do: those that run are read again while the list is shown. */
export const useRefreshCopyBotOrderList = (ids: readonly string[]) => {
  const copies = ids.filter((id) => {
    const bot = botOrders.get(id);
    return bot?.isRunning && bot.orderType === ExchangeOrderType.copy_bot;
  });
  useQuery({
    key: [...botQuestions, 'copies', ...copies],
    ask: () => forkJoin(copies.map(read)),
    enabled: copies.length > 0,
    pollEvery: period,
  });
};
