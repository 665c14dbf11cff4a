/*
 * Writes a log line for each push message about a listed bot, noting whether the current type
 * filter leaves that bot out.
 */
import { useEffect, useEffectEvent } from 'react';
import { botOrders } from '@/bot/live/botOrders';
import { botIdOfPush, botPushes } from '@/bot/live/pushedBots';
import type { Data } from '@/network/answer/fields';
import { Log } from '@/network/log/Log';
import type { BotFilter } from './botFilter';

/** Logs updates of listed bots, with the current filter, for support. */
export const useLoggedPushes = (orderType: BotFilter['orderType'], ids: readonly string[]) => {
  const log = useEffectEvent((push: Data) => {
    const id = botIdOfPush(push);
    // Some push messages omit the type.
    const type = id !== undefined && ids.includes(id) && botOrders.get(id)?.orderType;
    // Skips messages without an id, for bots outside the list, and for bots that the store doesn't
    // know.
    if (!type) return;
    const isAll = orderType === 'all';
    const isIgnored = !isAll && !orderType.includes(type);
    const filter = isAll ? orderType : JSON.stringify(orderType);
    Log.i(
      'bot',
      `[bot order list] update order: ${id}, ignoreOrderUpdated: ${isIgnored}, currentOrderType: ${filter}`,
    );
  });
  // Subscribes once per mount. As an effect event, `log` still sees the latest filter and ids.
  useEffect(() => {
    const pushes = botPushes().subscribe((push) => log(push));
    return () => pushes.unsubscribe();
  }, []);
};
