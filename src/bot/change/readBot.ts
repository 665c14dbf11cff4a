import { filter, map, type Observable } from 'rxjs';
import { queryGridOrderBasicByIdWithRestApi, queryGroupOrderDetail } from '@/trade_api/bots/botLists';
import { kindOf } from '@/trade_api/kinds/kinds';
import { botOrders } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

/** A bot as it stands at the servers now. Whoever shows it gets it, too. */
export const readBot = ({
  id,
  orderType,
}: {
  id: string;
  orderType: string;
}): Observable<ExchangeOrder | undefined> =>
  botOrders
    .ask(
      kindOf(orderType)?.service.isGroup
        ? queryGroupOrderDetail(id, orderType).pipe(map((group) => ({ orders: group ? [group] : [] })))
        : queryGridOrderBasicByIdWithRestApi(id, orderType).pipe(
            map(({ gridOrder }) => ({ orders: [gridOrder] })),
          ),
    )
    .pipe(map(({ orders: [bot] }) => bot));

/** Answers only once a bot is as it was wanted: that tells what became of a change whose answer was lost. */
export const whenBotIs = (
  bot: Parameters<typeof readBot>[0],
  isSo: (latest: ExchangeOrder) => boolean | undefined,
): Observable<true> =>
  readBot(bot).pipe(
    filter((latest) => latest !== undefined && isSo(latest) === true),
    map(() => true as const),
  );
