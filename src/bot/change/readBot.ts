import { filter, map, type Observable } from 'rxjs';
import { kindOf } from '@/bot/kinds/kinds';
import {
  queryGridOrderBasicByIdWithRestApi as queryBotById,
  queryGroupOrderDetail,
} from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { fetchDualBot } from './fetchDualBot';

const fetchBot = (id: string, type: string): Observable<ExchangeOrder | undefined> => {
  if (type === 'dual_auto') return fetchDualBot(id);
  return kindOf(type)?.service.isGroup
    ? queryGroupOrderDetail(id, type)
    : queryBotById(id, type).pipe(map(({ gridOrder }) => gridOrder));
};

/** Loads the current record of a bot and updates all views that show it. */
export const readBot = ({
  id,
  orderType,
}: {
  id: string;
  orderType: string;
}): Observable<ExchangeOrder | undefined> =>
  botOrders
    .storeFrom(fetchBot(id, orderType).pipe(map((bot) => ({ orders: bot ? [bot] : [] }))))
    .pipe(map(({ orders: [bot] }) => bot));

/**
 * Emits `true` if the bot has the expected state, which proves a change whose response was lost. Otherwise completes without a
 * value.
 */
export const ifBotHasState = (
  bot: Parameters<typeof readBot>[0],
  isAlreadyApplied: (latest: ExchangeOrder) => boolean | undefined,
): Observable<true> =>
  readBot(bot).pipe(
    filter((latest) => latest !== undefined && isAlreadyApplied(latest) === true),
    map(() => true as const),
  );
