import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { amountFigure, priceText } from '@/bot/card/figureTexts';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { stopTextsOfBot } from '@/bot/futuresGrid/stopTexts';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';

/**
 * Text of a bot's current setting, for the message that another device has changed it while the user was editing the bot. `name`:
 * the changed setting, such as "leverage". Undefined for settings without a short text, such as the coins of a portfolio: the
 * message then only names them.
 */
export const changedFigure = (bot: ExchangeOrder, name: string): string | undefined => {
  if (name === 'investment') {
    const totals = totalsOf(bot);
    if (!totals) return undefined;
    const { value, unit } = amountFigure('', totals.invested, totals.coin);
    return `${value} ${unit}`;
  }
  const futuresGrid = bot.exchangeGridV4FuturesOrder;
  const grid = futuresGrid ?? gridOf(bot);
  if (!grid) return undefined;
  if (name === 'stopLoss' || name === 'takeProfit') return stopTextsOfBot(bot)[name] || $st('not_set');
  if (name === 'leverage') return `${$num(grid.leverage)}x`;
  if (name !== 'range') return undefined;
  // The leader of a copied bot can hide its range from followers.
  if (areRangesHidden(bot)) return undefined;
  // Some futures are traded at 1 ÷ the price that users see. Fields ending in `ForUI` contain what users see.
  const [low, high] = futuresGrid ? [futuresGrid.lowForUI, futuresGrid.highForUI] : [grid.low, grid.high];
  const displayedPair = futuresGrid?.symbolForUI ?? bot;
  return [low, high].map((price) => priceText(price, displayedPair)).join(' – ');
};
