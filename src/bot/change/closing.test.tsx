/*
 * Checks which fields a close request contains for several types of bots, and which options a grid
 * offers for its coins. The orders are made from minimal server records, so a case lists only the
 * data that matters to it.
 */
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/trade_api/orders/convertToExchangeOrder';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { calcGridOrderProfit } from '@/trade_api/profit/calcGridOrderProfit';
import { closeFields } from './closeRequest';
import { closeTermsOf } from './closeTerms';

const bot = (hm_order_type: string, data: object, quote = 'USDT') =>
  convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type,
    base: 'ETH',
    quote,
    status: 'open',
    hm_order_data: { status: 'running', ...data },
  }) as ExchangeOrder;

/**
 * A hedge has this inside the sides that it really has, an arbitrage at the top level.
 */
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
  // `toEqual` also fails on additional fields, unless they are undefined.
  expect(closeFields(order)).toEqual(fields);
});

test('what coins bring is only told once their price is known', () => {
  // With BTC as the quote coin, a USDT option comes first. The slices below leave out the option
  // of keeping the coins.
  const grid = bot('grid_v5', { base_amount: '2', quote_amount: '1' }, 'BTC');
  const brings = (price: number) =>
    closeTermsOf(calcGridOrderProfit(grid, price), { dollarPrice: 50_000, feeRate: '0' }).ways.map(
      ({ key, text }) => [key, text],
    );
  expect(brings(0).slice(0, 2)).toEqual([
    ['TO_USDT', undefined],
    ['TO_QUOTE', undefined],
  ]);
  // Expected: 2 ETH at 0.05 BTC plus 1 BTC make 1.1 BTC, and 50,000 times that is 55,000.
  expect(brings(0.05).slice(0, 2)).toEqual([
    ['TO_USDT', 'About 55,000.00 USDT'],
    ['TO_QUOTE', 'About 1.1 BTC'],
  ]);
});
