import { readBot } from '@/bot/change/readBot';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Query for one of the user's bots. The response updates the stored bot, which `useBotOrder` returns. */
export const ownBotQuery = ({ id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>) => ({
  key: [...botQueryKey, 'one', orderType, id],
  queryFn: () => readBot({ id, orderType }),
});
