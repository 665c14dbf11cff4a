import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { amountFigure, priceText } from '@/bot/card/figureTexts';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { stopTextsOf } from '@/bot/futuresGrid/stopTexts';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';

/**
 * Formats a value of a bot for the message that it has changed elsewhere. Undefined for values with several parts, such as the
 * coins of a portfolio.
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
  if (name === 'stopLoss' || name === 'takeProfit') return stopTextsOf(bot)[name] || $st('not_set');
  if (name === 'leverage') return `${$num(grid.leverage)}x`;
  if (name !== 'range' || areRangesHidden(bot)) return undefined;
  const [low, high] = futuresGrid ? [futuresGrid.lowForUI, futuresGrid.highForUI] : [grid.low, grid.high];
  return [low, high].map((price) => priceText(price, futuresGrid?.symbolForUI ?? bot)).join(' – ');
};
