import { expect, test } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { convertToExchangeOrder } from '@/trade_api/orders/convertToExchangeOrder';
import { calcGridOrderProfit } from '@/trade_api/profit/calcGridOrderProfit';
import { botPoster } from './botPoster';

lendForTests('http://localhost');

const grid = () => {
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_grid_v4',
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    create_time: 1,
    hm_order_data: {
      status: 'running',
      top: '110.5',
      bottom: '90.5',
      trend: 'long',
      leverage: 2,
      trx_history: 12,
      quote_investment: '100',
      total_cost: '100',
      margin_balance: '100',
      position: '1',
      position_open_price: '95',
    },
  });
  if (!bot) throw new Error('no bot');
  return calcGridOrderProfit(bot, 100);
};

test('a bot is told by its return: no price of its range, and money only where it can be hidden', () => {
  const { main, rows, tags } = botPoster(grid(), { isSecret: false });
  expect(main?.value).toMatch(/^[+-].*%$/);
  expect(tags).toEqual(['Futures grid', 'Long', '2x']);
  const open = rows.filter(({ isAmount }) => !isAmount);
  expect(open.map(({ title }) => title)).toEqual(['Running for', 'Trades']);
  expect(rows).toHaveLength(3);
  expect(JSON.stringify(rows)).not.toMatch(/110\.5|90\.5/);
});

test('with hidden settings, its kind alone is told', () => {
  expect(botPoster(grid(), { isSecret: true }).tags).toEqual(['Futures grid']);
});
