import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { CateType } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const { long, short, no_trend } = GridFuturesTrend;

const texts: Partial<Record<string, PlainMessageId>> = {
  [long]: 'bot.futures.grid.moon.create.desc_1',
  [short]: 'bot.futures.grid.moon.create.desc_2',
  [no_trend]: 'bot.futures.grid.moon.create.desc_3',
};

interface Point {
  text: string;
  /** The text is about the leader's profit share. */
  isShare?: boolean;
}

/** Selling points of a long-term futures grid, which has the category `FUTURES_MOON`. Empty for other bots. */
export const longTermGridPoints = ({
  order,
  leaderShare,
}: Pick<PublishedBot, 'order' | 'leaderShare'>): Point[] => {
  const grid = order.exchangeGridV4FuturesOrder;
  if (grid?.cate_type !== CateType.FUTURES_MOON) return [];
  // The trend as displayed: coin-margined pairs are traded inverted.
  const trend = texts[grid.trendForUI];
  const percent = $num(new SafeDecimal(leaderShare).times(100));
  const points = [
    ...(trend ? [{ text: $st(trend) }] : []),
    ...(leaderShare > 0
      ? [{ text: $st('bot.futures.grid.moon.create.desc', { percent }), isShare: true }]
      : []),
  ];
  // Neutral grids have no direction to recommend, so the profit share comes first.
  return grid.trend === no_trend ? points.toReversed() : points;
};
