import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { longTermGridPoints } from './longTermGridPoints';

// "desc" is about the leader's profit share, the other texts are about the trend. Neutral grids show the share first.
test.each([
  ['long', ['desc_1', 'desc']],
  ['no_trend', ['desc', 'desc_3']],
])('returns the selling points of a long-term grid: %s', (trend, points) => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_grid_v4',
    hm_order_data: { cate_type: 'FUTURES_MOON', trend },
  });
  if (!order) throw new Error('This is no bot');
  const ids = points.map((point) => `bot.futures.grid.moon.create.${point}`);
  expect(longTermGridPoints({ order, leaderShare: 0.1 }).map(({ text }) => text)).toEqual(ids);
});
