import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { botTypeName } from '@/bot/kinds/kinds';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { countBots, toCounts } from './botCounts';
import { idsOf, requestOf } from './botList';
import { botTabs } from './botTabs';
import { listedWhere } from './listings';

test('related bot types share a tab, and types without bots have none', () => {
  const counts = [
    { orderType: 'gridV3', count: 2 },
    { orderType: 'twap', count: 4 },
    { orderType: 'grid_v5', count: 3 },
    { orderType: 'ig', count: 0 },
    { orderType: 'martingale', count: 0 },
  ];
  expect(botTabs(counts).map(({ key, count }) => [key, count])).toEqual([
    ['gridV3', '5'],
    ['twap', '4'],
  ]);
  expect(botTabs([])).toEqual([]);
});

test('all tabs have different names', () => {
  const counts = listedWhere(() => true).map((orderType) => ({ orderType, count: 1 }));
  const names = botTabs(counts).map(({ key }) => $st(botTypeName(key)));
  expect(names.filter((name, i) => names.indexOf(name) !== i)).toEqual([]);
});

const pair = { base: 'BTC', quote: 'USDT' };
test('requests all bots without stop-limit orders, or only certain types', () => {
  const all = { status: 'running', orderType: 'all', orderPairType: 'others', pair } as const;
  expect(requestOf(all)).toMatchObject({
    exclude_order_types: 'stop_limit_pro',
    // The server only lists groups of bots under one name if their type is in this field.
    order_group_sub_types: ['future_grid_v4'],
    pair: undefined,
  });
  // Both filters use the same cached response, so it must contain all bots.
  expect(requestOf({ ...all, orderPairType: 'all' })).toEqual(requestOf(all));
  expect(requestOf({ ...all, orderType: ['stop_limit_pro'], orderPairType: 'current' })).toMatchObject({
    orderTypes: ['stop_limit_pro'],
    exclude_order_types: undefined,
    order_group_sub_types: undefined,
    pair,
  });
});

test('lists a bot once if it moved to the next page, and hides bots without a pair when filtering by pair', () => {
  // Bot 1 trades the pair itself. Bot 4 invests in changing pairs, so it belongs to none.
  const orders = (...ids: string[]) =>
    ids.flatMap(
      (id) =>
        convertToExchangeOrder({
          hm_order_id: id,
          hm_order_type: id === '4' ? 'dual_auto' : 'grid_v5',
          base: id === '1' ? 'BTC' : 'ETH',
          quote: 'USDT',
          // Bots without data are left out. Dual investment bots have their id there.
          hm_order_data: { top: 1, hm_order_id: id },
        }) ?? [],
    );
  const pages = [{ orders: orders('1', '2') }, { orders: orders('2', '3', '4') }];
  expect(idsOf(pages, { orderPairType: 'all' })).toEqual(['1', '2', '3', '4']);
  expect(idsOf(pages, { orderPairType: 'others', pair })).toEqual(['2', '3']);
});

test('does not count filled manual orders as bots', () => {
  const counts = toCounts([
    { hm_order_type: 'spot_lite', num: 2 },
    { hm_order_type: 'grid_v5', num: 1 },
  ]);
  expect(countBots(counts)).toBe(1);
});
