import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { changeBot } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { invalidFormError } from '@/bot/invalidFormError';
import { judgePriceInTradeRange } from '@/bot/martingale/futuresChecks';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { reportOutcome } from '@/change/reportOutcome';
import { defineRecord, numbersOrZero, toRecordList } from '@/network/answer/fields';

const readLimits = defineRecord(numbersOrZero('stop_scaling_price', 'stop_scaling_price_bottom'));

/** Highest and lowest price at which rounds start. 0 if there is no limit. */
const limitsOf = (bot: ExchangeOrder) => {
  // Futures martingales trade a single coin.
  const [coin = {}] = toRecordList(botData(bot).portfolio);
  return readLimits(coin);
};

/**
 * Starts the next round of a futures martingale. Rejected outside of its price range, as the round would start later without
 * notice.
 */
export const openRound = defineBotChange({
  ifUnchanged: (bot) => ({ range: limitsOf(bot) }),
  run: (bot) =>
    changeBot(
      bot,
      'openRound',
      {},
      async (_, { check, send }) => {
        await check(() => verifyLivePrices([bot]));
        await check(() => {
          const { stop_scaling_price: top, stop_scaling_price_bottom: bottom } = bot.seen.range;
          // The text says that the price is outside the range.
          if (!judgePriceInTradeRange({ price: requireLatestPrice(bot), top, bottom }))
            throw invalidFormError($st('bot.futures.grid.move.check.title'));
        });
        return send('open_round');
      },
      reportOutcome($st('bot_round_opened')),
    ),
});
