import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { isClosing, isTrading } from '@/bot/card/botState';
import { priceFigure } from '@/bot/card/figureTexts';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';

// The range of a moving futures grid follows the price, within two limits. With limits of 90 and 150, the lower end of a long grid's
// range starts at 90, and rises with the price. The upper end of a short grid's range starts at 150, and falls with it.

/** Fields that end in `ForUI` contain prices as displayed. Coin-margined grids trade at 1 ÷ the displayed price. */
const displayedRangeOf = (grid: FuturesGridOrder) => ({
  low: grid.lowForUI,
  high: grid.highForUI,
  // Limits of the movement, 0 if the grid has none.
  minPrice: grid.movingBottomForUI,
  maxPrice: grid.movingTopForUI,
});

/** Explains how the range follows the price, or how far it has moved. Undefined if there is nothing to explain. */
const movementText = (bot: ExchangeOrder, grid: FuturesGridOrder): string | undefined => {
  const { low, high, minPrice, maxPrice } = displayedRangeOf(grid);
  // The texts name both limits, but a grid can have only one.
  if (!(minPrice > 0 && maxPrice > 0)) return undefined;
  const limits = { movingLowerLimit: $num(minPrice), movingHigherLimit: $num(maxPrice) };
  // Once a stop was reached, the grid only waits to close.
  const canStillMove = isTrading(bot) && !isClosing(bot) && !grid.tpsl_close_pending;
  if (grid.trendForUI === 'long') {
    const hasRisen = Number(low) !== minPrice;
    if (hasRisen)
      return $st('bot.futures.grid.moon.arbitrage.content.raised', { ...limits, lowerLimit: $num(low) });
    return canStillMove ? $st('bot.futures.grid.moon.arbitrage.content.init', limits) : undefined;
  }
  const hasFallen = Number(high) !== maxPrice;
  if (hasFallen)
    return $st('bot.futures.grid.moon.arbitrage.content.lowered', { ...limits, higherLimit: $num(high) });
  return canStillMove ? $st('bot.futures.grid.moon.arbitrage.content.init_short', limits) : undefined;
};

/** The price up to which the range of a long grid can rise, or down to which that of a short grid can fall. Empty for other grids. */
export const movingLimitFigure = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => {
  const { minPrice, maxPrice } = displayedRangeOf(grid);
  const pair = grid.symbolForUI ?? bot;
  if (grid.trendForUI === 'long' && maxPrice > 0)
    return [
      { ...priceFigure($st('bot_card_moves_up_to'), maxPrice, pair), meaning: movementText(bot, grid) },
    ];
  if (grid.trendForUI === 'short' && minPrice > 0)
    return [
      { ...priceFigure($st('bot_card_moves_down_to'), minPrice, pair), meaning: movementText(bot, grid) },
    ];
  return [];
};
