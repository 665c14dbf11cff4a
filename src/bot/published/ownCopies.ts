import { useMemo, useSyncExternalStore } from 'react';
import { map } from 'rxjs';
import { faceOf } from '@/bot/card/faces';
import { gainOf } from '@/bot/detail/profits';
import { toPage } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { valuedBot } from '@/bot/live/valuedBots';
import type { Question } from '@/network/query/cache';
import { hosts, question } from '@/network/request/ask';
import { type Named, publishedKey } from './publishedBot';

/** Ids of the user's running copies of a bot. */
export const ownCopies = ({ id, type }: Named): Question<string[]> => ({
  key: [...publishedKey({ id, type }), 'own'],
  ask: () =>
    botOrders
      .ask(
        question(`${hosts().kolTApi}/copy_trade_list`, { hm_order_id: id, hm_order_type: type }).pipe(
          map(toPage),
        ),
      )
      .pipe(
        map(({ orders }) => orders.filter((copy) => copy.isRunning && faceOf(copy)).map((copy) => copy.id)),
      ),
});

/** Total profit of several bots at the latest prices. `NaN` if one of them is unknown. */
export const useGainOfAll = (ids: readonly string[]): number => {
  const { follow, read } = useMemo(() => {
    const bots = ids.map(valuedBot);
    return {
      follow: (listener: () => void) => {
        const stops = bots.map((bot) => bot.follow(listener));
        return () => {
          for (const stop of stops) stop();
        };
      },
      read: () =>
        bots.reduce((sum, bot) => {
          const order = bot.read();
          return sum + ((order && gainOf(order)?.profit) ?? NaN);
        }, 0),
    };
  }, [ids]);
  return useSyncExternalStore(follow, read);
};
