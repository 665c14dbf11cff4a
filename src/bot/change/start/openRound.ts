import { $st } from '@/base/texts/translate';
import { arePricesLive } from '@/bot/arePricesLive';
import { botData } from '@/bot/card/life';
import { changeBot } from '@/bot/change/changeBot';
import { invalidForm } from '@/bot/invalidForm';
import { openPriceOf } from '@/bot/latestPrice';
import { judgePriceInTradeRange } from '@/bot/martingale/futuresChecks';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { reportOutcome } from '@/change/reportOutcome';
import { amounts, defineRecord, recordsOf } from '@/network/answer/fields';

const readRange = defineRecord(amounts('stop_scaling_price', 'stop_scaling_price_bottom'));

/**
 * Begins the next round of a futures martingale that waits for its user. Outside of its range, it would begin unannounced, later.
 */
export const openRound = (bot: ExchangeOrder) =>
  changeBot(
    bot,
    'openRound',
    {},
    async (_, { check, send }) => {
      await check(() => arePricesLive([bot]));
      await check(() => {
        const [coin] = recordsOf(botData(bot).portfolio);
        const { stop_scaling_price: top, stop_scaling_price_bottom: bottom } = readRange(coin ?? {});
        if (!judgePriceInTradeRange({ price: openPriceOf(bot), top, bottom }))
          throw invalidForm($st('bot.futures.grid.move.check.title'));
      });
      return send('open_round');
    },
    reportOutcome($st('bot_round_opened')),
  );
