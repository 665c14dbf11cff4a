import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { Tag } from '@/bot/card/BotPresentation';
import { unknownText } from '@/bot/card/figureTexts';

export const trendNames: Record<GridFuturesTrend, PlainMessageId> = {
  long: 'bot_card_long',
  short: 'bot_card_short',
  no_trend: 'bot_card_neutral',
};
const tones = { long: 'rise', short: 'fall', no_trend: 'plain' } as const;

/** `isLive`: false for the closed grid of a running hedge, whose tag isn't coloured. */
export const trendTag = (trend: GridFuturesTrend, isLive = true): Tag => ({
  text: $st(trendNames[trend]),
  tone: isLive ? tones[trend] : 'plain',
});
/** For single grids. A hedged one has no direction, as its coins and debts are balanced. */
export const gridTag = (trend: GridFuturesTrend, customType?: string): Tag =>
  customType === 'hedging' ? { text: $st('bot_card_hedged'), tone: 'plain' } : trendTag(trend);
export const leverageTag = (leverage = 0): Tag => ({ text: `${leverage ? $num(leverage) : unknownText}x` });
