import { useEffect } from 'react';
import { Log } from '@/network/log/Log';
import { accountWebSocket } from '@/trade_api/live/accountWebSocket';
import type { BotFilter } from './botFilter';

/** Support reads in the log whether a bot that has changed belonged to the list that its user saw. */
export const useLoggedPushes = (orderType: BotFilter['orderType']) => {
  const filter = typeof orderType === 'string' ? orderType : JSON.stringify(orderType);
  useEffect(() => {
    const pushes = accountWebSocket.getBotOrderObservable().subscribe(({ id, orderType: type }) => {
      const isIgnored = filter !== 'all' && !filter.includes(JSON.stringify(type));
      Log.i(
        'bot',
        `[bot order list] update order: ${id}, ignoreOrderUpdated: ${isIgnored}, currentOrderType: ${filter}`,
      );
    });
    return () => pushes.unsubscribe();
  }, [filter]);
};
