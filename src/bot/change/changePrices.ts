import type { Data } from '@/network/answer/fields';
import type { Fields } from '@/network/request/ask';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { changeBot, type Tell } from './changeBot';

/** Changes the prices at which a futures grid begins and ends: all entries are taken, or none. */
export const changePrices = (
  bot: ExchangeOrder,
  what: string,
  choice: unknown,
  list: () => Fields[],
  tell?: Tell<Data>,
) => changeBot(bot, what, choice, (_, { send }) => send('trigger_price', { list: list() }), tell);
