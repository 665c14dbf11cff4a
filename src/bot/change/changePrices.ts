import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import type { Fields } from '@/network/request/ask';
import { arePricesLive } from '@/bot/arePricesLive';
import { changeBot, type Tell } from './changeBot';

/**
 * Changes the prices at which a futures grid begins and ends: all entries are taken, or none. What only takes a stop off needs no
 * price.
 */
export const changePrices = (
  bot: ExchangeOrder,
  what: string,
  choice: unknown,
  list: () => Fields[],
  isJudged: boolean,
  tell?: Tell<Data>,
) =>
  changeBot(
    bot,
    what,
    choice,
    async (_, { check, send }) => {
      if (isJudged) await check(() => arePricesLive([bot]));
      return send('trigger_price', { list: list() });
    },
    tell,
  );
