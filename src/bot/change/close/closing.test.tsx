import { expect, test } from 'vitest';
import { gridOf } from '@/bot/futuresGrid/gridsForTests';
import { convertToExchangeOrder } from '@/trade_api/orders/convertToExchangeOrder';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { calcGridOrderProfit } from '@/trade_api/profit/calcGridOrderProfit';
import { closeResult } from './closeResult';
import { closeTermsOf } from './closeTerms';
import { closingOf } from './closings';

const bot = (hm_order_type: string, data: object, quote = 'USDT') =>
  convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type,
    base: 'ETH',
    quote,
    status: 'open',
    hm_order_data: { status: 'running', ...data },
  }) as ExchangeOrder;

const sold = { convert_into_earn_coin: true };
test.each([
  ['both grids of a hedge', bot('future_hedge_grid', { long: {}, short: {} }), { long: sold, short: sold }],
  ['the only grid of a hedge', bot('future_hedge_grid', { short: {} }), { short: sold }],
  ['an arbitrage, not its change of position', bot('fsa', {}), sold],
  [
    'a futures grid within its slippage, at once when it only waits for its limit',
    bot('future_grid_v4', { close_slippage: 0.01, tpsl_close_pending: true }),
    { close_sell_model: 'TO_QUOTE', close_slippage: 0.01, immediate: true },
  ],
])('%s: that is what a close names', (_, order, fields) => {
  expect(closingOf(order.orderType).fields(order)).toEqual(fields);
});

test('what coins bring is only told once their price is known', () => {
  const grid = bot('grid_v5', { base_amount: '2', quote_amount: '1' }, 'BTC');
  const brings = (price: number) =>
    closeTermsOf(calcGridOrderProfit(grid, price), { dollarPrice: 50_000, feeRate: '0' }).ways.map(
      ({ key, text }) => [key, text],
    );
  expect(brings(0).slice(0, 2)).toEqual([
    ['TO_USDT', undefined],
    ['TO_QUOTE', undefined],
  ]);
  expect(brings(0.05).slice(0, 2)).toEqual([
    ['TO_USDT', 'About 55,000.00 USDT'],
    ['TO_QUOTE', 'About 1.1 BTC'],
  ]);
});

test.each([
  ['gridV4', { quote_amount: '110', base_amount: '0', total_cost: '100' }],
  ['grid_v5', { quote_amount: '110', base_amount: '0', total_cost: '100' }],
])("%s: what a copy gives to its leader is not told as its user's", (type, data) => {
  const copy = calcGridOrderProfit(bot(type, { ...data, share_ratio: '0.1' }), 100);
  const total = copy.exchangeGridV5Order?.totalProfit ?? copy.exchangeGridV4Order?.totalProfit ?? 0;
  const { rows } = closeTermsOf(copy);
  expect(rows.map(({ value }) => value)).toContain(`+${(total * 0.9).toFixed(2)}`);
});

test('what a copied futures grid brings comes without the part of its leader', () => {
  const copy = bot('future_grid_v4', { margin_balance: '110', share_ratio: '0.1' });
  const grid = copy.exchangeGridV4FuturesOrder;
  if (!grid) throw new Error('It has no record');
  const won = { ...copy, exchangeGridV4FuturesOrder: { ...grid, totalProfit: 10 } };
  expect(closeTermsOf(won).rows).toContainEqual(
    expect.objectContaining({ title: 'You get about', value: '109.00' }),
  );
});

test('a closed position pays its fee, whichever way it went', () => {
  const grid = gridOf({ margin_balance: 100, position: -2, position_open_price: 50 });
  const result = closeResult(grid, { currentPrice: 40, feeRate: '0.001', shareProfitFee: 1 });
  expect(result.toFixed()).toBe('118.92');
});
