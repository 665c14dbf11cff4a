import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure, PresentationOf, Tag } from '@/bot/card/BotPresentation';
import { botData } from '@/bot/card/botState';
import { amountFigure, priceFigure, textFigure } from '@/bot/card/figureTexts';
import { defineRecord, numberOrNaN, numbersOrNaN, text } from '@/network/answer/fields';

// What cards show about orders that buy or sell once, after the price has reached a trigger price.

const readStopOrder = defineRecord({
  side: text(),
  /** Trigger price. */
  stop: numberOrNaN(),
  limit: numberOrNaN(),
  /**
   * Size of the order, in `amount` or `quantity`. Purchases at the market price have a `quantity` in the quote coin ("buy for 100
   * USDT"). All other sizes are in the base coin.
   */
  ...numbersOrNaN('amount', 'quantity'),
  /** Always in the quote coin. */
  filled_value: numberOrNaN(),
});

/** Trigger price of an order, or its fill price if it has none. */
export const stopPriceOf = (order: Record<'stop' | 'filled_value' | 'amount', number>) => {
  const { stop, filled_value: filledValue, amount } = order;
  const hasFillPrice = !(stop > 0) && Boolean(amount);
  return hasFillPrice ? filledValue / amount : stop;
};

const sideTags = (side?: string): Tag[] => {
  if (!side) return [];
  return [{ text: $st(side.toLowerCase() === 'sell' ? 'bot_card_sell' : 'bot_card_buy') }];
};

/** Stop and stop-limit orders. */
export const stopOrder: PresentationOf<'stopLimit' | 'stop_limit_pro'> = {
  tags: (bot) => sideTags(readStopOrder(botData(bot)).side),
  figures: (bot) => {
    const order = readStopOrder(botData(bot));
    const isMarketBuy = bot.exchangeSLProOrder?.type === 'market' && order.side === 'buy';
    return [
      textFigure($st('word_trigger_price'), $num(stopPriceOf(order), { precision: 8 })),
      textFigure($st('bot_card_limit'), order.limit > 0 ? $num(order.limit) : $st('word_market')),
      isMarketBuy
        ? amountFigure($st('bot_card_amount'), order.quantity, bot.quote)
        : amountFigure($st('bot_card_amount'), order.amount || order.quantity, bot.base),
    ];
  },
  listFigures: undefined,
  tips: undefined,
  hasChart: false,
  next: undefined,
};

const readTrailingOrder = defineRecord({
  ...numbersOrNaN('trigger', 'amount'),
  reversal: numberOrNaN('trailing_percentage'),
});

/** How far the price must reverse before the order is filled. `reversal` is a fraction: 0.01 is 1%. */
export const reversalFigure = (reversal: number): Figure =>
  textFigure($st('bot_card_turns_by'), $num(reversal, { style: 'percent' }));

/** Buys or sells when the price reverses after reaching the trigger price. */
export const trailingOrder: PresentationOf<'trailingBuy' | 'trailingSell'> = {
  figures: (bot) => {
    const { trigger, reversal, amount } = readTrailingOrder(botData(bot));
    return [
      priceFigure($st('word_trigger_price'), trigger, bot),
      reversalFigure(reversal),
      amountFigure($st('bot_card_amount'), amount, bot.base),
    ];
  },
  tags: undefined,
  listFigures: undefined,
  tips: undefined,
  hasChart: false,
  next: undefined,
};
