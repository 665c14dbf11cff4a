import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { PresentationOf } from '@/bot/card/BotPresentation';
import { botData } from '@/bot/card/botState';
import { amountFigure, priceFigure, textFigure } from '@/bot/card/figureTexts';
import { nextPlanPurchase, nextTwapPurchase } from '@/bot/card/nextPurchase';
import { investedFigure } from '@/bot/card/totalFigures';
import { intervalText, intervalWithCoin } from '@/bot/orders/intervals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { coinName } from '@/market/pair/coinName';
import { defineRecord, list, numbersOrNaN, text } from '@/network/answer/fields';

/** `trx_history`: number of purchases. For each coin, `per_volume` is spent in the quote coin every `interval` seconds. */
const readPurchases = defineRecord({
  ...numbersOrNaN('trx_history'),
  coins: list(defineRecord({ base: { read: String }, ...numbersOrNaN('interval', 'per_volume') })),
});

/** Recurring purchases of one or several coins. */
export const purchases: PresentationOf<'aip' | 'enhanced_aip'> = {
  figures: (bot) => {
    const { trx_history, coins } = readPurchases(botData(bot));
    return [
      investedFigure(bot),
      textFigure($st('bot_card_purchases'), $num(trx_history)),
      // Plans can have more coins, of which only two are shown.
      ...coins
        .slice(0, 2)
        .map(({ base, per_volume, interval }) =>
          amountFigure(intervalWithCoin(coinName(base), interval), per_volume, bot.quote),
        ),
    ];
  },
  tags: undefined,
  listFigures: undefined,
  tips: undefined,
  hasChart: false,
  next: nextPlanPurchase,
};

/** `filled_amount` is in the base coin, `filled_value` in the quote coin. `interval` is in seconds. */
const readParts = defineRecord({
  side: text(),
  ...numbersOrNaN(
    'interval',
    'total_times',
    'total_volume',
    'finished_times',
    'filled_amount',
    'filled_value',
  ),
});
/** Purchases are counted in the quote coin, sales in the base coin. */
const coinOf = (bot: ExchangeOrder, side?: string) => (side === 'sell' ? bot.base : bot.quote);

/** Splits a large order into many small ones. It has no profit of its own. */
export const twapOrder: PresentationOf<'twap'> = {
  tags: (bot) => {
    const { side } = readParts(botData(bot));
    return [{ text: $st(side === 'sell' ? 'bot_card_sell' : 'bot_card_buy') }];
  },
  figures: (bot) => {
    const parts = readParts(botData(bot));
    const { filled_amount: filledAmount, filled_value: filledValue } = parts;
    return [
      amountFigure($st('bot_card_whole'), parts.total_volume, coinOf(bot, parts.side)),
      textFigure(
        $st('bot_card_parts'),
        $st('bot_card_of', { done: $num(parts.finished_times), all: $num(parts.total_times) }),
      ),
      textFigure($st('bot_card_interval'), intervalText(parts.interval)),
      amountFigure($st('word_filled'), filledAmount, bot.base),
      // Without a filled part the price is 0, which is displayed as "--".
      priceFigure($st('word_average_price'), filledAmount && filledValue / filledAmount, bot),
    ];
  },
  listFigures: undefined,
  tips: undefined,
  hasChart: false,
  next: nextTwapPurchase,
};
