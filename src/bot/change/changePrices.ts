import { $st } from '@/base/texts/translate';
import { isWaiting } from '@/bot/card/life';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Basis } from '@/change/basis';
import type { Data } from '@/network/answer/fields';
import type { Fields } from '@/network/request/ask';
import { unlessAlreadySo } from './alreadySo';
import { type BotChangeKind, changeBot, type Tell } from './changeBot';
import { type Judged, judgeNow } from './judgeNow';

const hasStarted = (bot: ExchangeOrder) => bot.isRunning && !isWaiting(bot);

/**
 * Changes the prices at which a futures grid starts and ends. The server accepts all entries or none. `judged` is undefined if
 * the change only removes a stop, which is possible at any price.
 */
export const changePrices = <Choice>(
  bot: ExchangeOrder,
  what: BotChangeKind,
  choice: Choice,
  basis: Basis<Choice>,
  list: (choice: Choice) => Fields[],
  judged: Judged | undefined,
  tell?: Tell<Data>,
) =>
  changeBot(
    bot,
    what,
    choice,
    basis,
    async (chosen, { check, send }) => {
      if (judged) await check(judgeNow(judged));
      const entries = list(chosen);
      const request = send('trigger_price', { list: entries });
      const changesStart = entries.some(({ type }) => type === 'condition');
      return changesStart ? unlessAlreadySo(bot, request, hasStarted, $st('running_start_done')) : request;
    },
    tell,
  );
