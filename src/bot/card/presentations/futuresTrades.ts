/*
 * Builds the card of a futures position from the `displayed` values of its order: tags, figures,
 * and a hint while it waits for its trigger. Each function reads the bot anew and keeps no state.
 * Whether the bot still runs decides between the full list of figures and a short one that starts
 * with the same investments.
 */
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { PresentationOf } from '@/bot/card/BotPresentation';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { amountFigure, priceFigure, priceText, profitFigure } from '@/bot/card/figureTexts';
import { investedFigure } from '@/bot/card/totalFigures';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { totalsOf } from '@/bot/profit/totals';
import { waitingHint } from './singleTrades';

/** A futures position with take-profit and stop-loss. */
export const futuresTrade: PresentationOf<'futures_smart_trade' | 'futures_lite'> = {
  tags: (bot) => {
    const { isShort, leverage } = bot.exchangeFSTOrder.displayed;
    // A leverage of 0 or none adds no tag, while 5 gives "5x".
    return [
      { text: $st(isShort ? 'bot_card_short' : 'bot_card_long'), tone: isShort ? 'fall' : 'rise' },
      ...(leverage ? [{ text: `${$num(leverage)}x` }] : []),
      ...(isPaidByBonus(bot) ? [{ text: $st('bot_card_bonus') }] : []),
    ];
  },
  figures: (bot) => {
    const order = bot.exchangeFSTOrder;
    const { pair, positionSize, averagePrice, liquidation } = order.displayed;
    // Missing totals count as 0, and 0 leaves the figure for added margin out below.
    const addedMargin = totalsOf(bot)?.addedMargin ?? 0;
    const investments = [
      // All percentages refer to this amount, which excludes margin that was added later.
      investedFigure(bot),
      ...(addedMargin ? [amountFigure($st('grid_futures_dynamic_margin'), addedMargin, bot.quote)] : []),
    ];
    // Closed positions are empty: only their margin and entry price are shown.
    if (!bot.isRunning) return [...investments, priceFigure($st('bot_card_entry'), averagePrice, pair)];
    // The size is in the base coin of the displayed pair, the profit in the quote coin of the bot.
    return [
      ...investments,
      amountFigure($st('word_position'), positionSize, pair.base),
      priceFigure($st('bot_card_entry'), averagePrice, pair),
      priceFigure($st('bot_card_liquidation'), liquidation, pair),
      profitFigure($st('bot_card_floating'), order.unRealizedProfit, bot.quote),
    ];
  },
  listFigures: undefined,
  tips: (bot) => {
    const { openingPrice, pair } = bot.exchangeFSTOrder.displayed;
    return isAwaitingTrigger(bot) ? [waitingHint(priceText(openingPrice, pair))] : [];
  },
  hasChart: false,
  next: undefined,
};
