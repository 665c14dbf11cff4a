import { useEffect, useEffectEvent } from 'react';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { Log } from '@/network/log/Log';
import { getBotOrderObservable } from '@/bot/live/pushedBots';
import type { BotFilter } from './botFilter';

/** Support reads in the log which bots of the list have changed, and whether they still belonged to what its user wanted. */
export const useLoggedPushes = (orderType: BotFilter['orderType'], ids: readonly string[]) => {
  const log = useEffectEvent(({ id, orderType: type }: ExchangeOrder) => {
    if (!ids.includes(id)) return;
    const isAll = orderType === 'all';
    const isIgnored = !isAll && !orderType.includes(type);
    const filter = isAll ? orderType : JSON.stringify(orderType);
    Log.i(
      'bot',
      `[bot order list] update order: ${id}, ignoreOrderUpdated: ${isIgnored}, currentOrderType: ${filter}`,
    );
  });
  useEffect(() => {
    const pushes = getBotOrderObservable().subscribe((pushed) => log(pushed));
    return () => pushes.unsubscribe();
  }, []);
};
