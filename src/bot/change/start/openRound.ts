import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { changeBot } from '@/bot/change/changeBot';
import { expectBotUnchanged, type InitialBot } from '@/bot/change/readBot';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { invalidFormError } from '@/bot/invalidFormError';
import { judgePriceInTradeRange } from '@/bot/martingale/futuresChecks';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { reportOutcome } from '@/change/reportOutcome';
import { defineRecord, numbersOrZero, toRecordList } from '@/network/answer/fields';

/** Highest and lowest price at which rounds start. 0 if there is no limit. */
const readRange = defineRecord(numbersOrZero('stop_scaling_price', 'stop_scaling_price_bottom'));

/**
 * Starts the next round of a futures martingale. Rejected outside of its price range, as the round would start later without
 * notice.
 */
export const openRound = (bot: InitialBot) =>
  changeBot(
    bot,
    'openRound',
    {},
    expectBotUnchanged(bot),
    async (_, { check, send }) => {
      await check(() => verifyLivePrices([bot]));
      await check(() => {
        // Futures martingales trade a single coin.
        const [coin] = toRecordList(botData(bot).portfolio);
        const { stop_scaling_price: top, stop_scaling_price_bottom: bottom } = readRange(coin ?? {});
        // The text says that the price is outside the range.
        if (!judgePriceInTradeRange({ price: requireLatestPrice(bot), top, bottom }))
          throw invalidFormError($st('bot.futures.grid.move.check.title'));
      });
      return send('open_round');
    },
    reportOutcome($st('bot_round_opened')),
  );
