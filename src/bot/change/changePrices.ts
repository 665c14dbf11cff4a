import { $st } from '@/base/texts/translate';
import { isWaiting } from '@/bot/card/life';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import type { Fields } from '@/network/request/ask';
import { unlessAlreadySo } from './alreadySo';
import { changeBot, type Tell } from './changeBot';
import { type Judged, judgeNow } from './judgeNow';

const hasBegun = (bot: ExchangeOrder) => bot.isRunning && !isWaiting(bot);

/**
 * Changes the prices at which a futures grid begins and ends: all entries are taken, or none. What only takes a stop off is
 * judged by nothing.
 */
export const changePrices = (
  bot: ExchangeOrder,
  what: string,
  choice: unknown,
  list: () => Fields[],
  judged: Judged | undefined,
  tell?: Tell<Data>,
) =>
  changeBot(
    bot,
    what,
    choice,
    async (_, { check, send }) => {
      if (judged) await check(judgeNow(judged));
      const entries = list();
      const sending = send('trigger_price', { list: entries });
      const isAboutStart = entries.some(({ type }) => type === 'condition');
      return isAboutStart ? unlessAlreadySo(bot, sending, hasBegun, $st('running_start_done')) : sending;
    },
    tell,
  );
