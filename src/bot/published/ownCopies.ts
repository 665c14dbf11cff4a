import { useMemo, useSyncExternalStore } from 'react';
import { map } from 'rxjs';
import { presentationOf } from '@/bot/card/presentations';
import { readBot } from '@/bot/change/readBot';
import { toOrderPage } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ServerQuery } from '@/network/query/cache';
import { hosts, sendQuery } from '@/network/request/requests';
import { type BotReference, publishedKey } from './publishedBot';

// The public page of a bot that can be copied also lists the user's own running copies of it, with their total profit.

/** Ids of the user's running copies of a bot. */
export const ownCopies = ({ id, type }: BotReference): ServerQuery<string[]> => ({
  key: [...publishedKey({ id, type }), 'own'],
  queryFn: () =>
    // `storeFrom` also stores the bots, from where `useTotalProfit` reads them.
    botOrders
      .storeFrom(
        sendQuery(`${hosts().kolTApi}/copy_trade_list`, { hm_order_id: id, hm_order_type: type }).pipe(
          map(toOrderPage),
        ),
      )
      .pipe(
        map(({ orders }) =>
          // Manual orders have no presentation.
          orders.filter((copy) => copy.isRunning && presentationOf(copy)).map((copy) => copy.id),
        ),
      ),
});

/**
 * Replaces `ownCopies` for lending bots, which lend the user's coins for interest. Each of them has a public page, where other users
 * can start a copy. If the user opens this page from their own bot, it lists that bot instead of copies. Returns its id while it is
 * running, and otherwise an empty list.
 */
export const ownLendingBot = ({ id, type }: BotReference): ServerQuery<string[]> => ({
  key: [...publishedKey({ id, type }), 'ownLendingBot'],
  queryFn: () => readBot({ id, orderType: type }).pipe(map((bot) => (bot?.isRunning ? [id] : []))),
});

/**
 * Total profit of copies of the same bot, in its coin and at the latest prices. `NaN` if one of them is unknown. Pass the same
 * array at each render, as a new one renews all subscriptions.
 */
export const useTotalProfit = (ids: readonly string[]): number => {
  const { follow, read } = useMemo(() => {
    const bots = ids.map(botWithProfit);
    return {
      follow: (listener: () => void) => {
        const unsubscribes = bots.map((bot) => bot.follow(listener));
        return () => {
          for (const unsubscribe of unsubscribes) unsubscribe();
        };
      },
      read: () =>
        bots.reduce((sum, bot) => {
          const order = bot.read();
          return sum + ((order && totalProfitOf(order)?.profit) ?? NaN);
        }, 0),
    };
  }, [ids]);
  return useSyncExternalStore(follow, read);
};
