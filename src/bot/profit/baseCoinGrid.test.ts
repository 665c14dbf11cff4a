import { expect, test } from 'vitest';
import { closingSheetOf } from '@/bot/change/close/closingSheet';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { chartFundsOf } from '@/bot/detail/chartFunds';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { calcGridOrderProfit } from './calcGridOrderProfit';
import { remainingValueOf, totalsOf } from './totals';

test('a grid that counts in its base coin pays out profit in its quote coin, and never mixes up the two', () => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'gridV3',
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    // The grid holds 5 BTC and 500 USDT, and has paid out 100 USDT. Only `latest_quote_amount` includes this payout.
    hm_order_data: {
      earn_coin: 'BTC',
      total_cost: 8,
      open_price: 90,
      latest_base_amount: 5,
      latest_quote_amount: 600,
      base_amount: 5,
      quote_amount: 500,
      grid_profit: 200,
      profit_withdrawn: 100,
    },
  });
  if (!order) throw new Error('no order');
  const bot = calcGridOrderProfit(order, 100);
  // At a price of 100, 600 USDT are 6 BTC: the profit is 5 + 6 − 8 = 3 BTC.
  expect(totalsOf(bot)).toMatchObject({ coin: 'BTC', invested: 8, profit: 3, withdrawnProfit: 1 });
  expect(remainingValueOf(totalsOf(bot))).toBe(10);
  // A new price doesn't load the profit chart again.
  expect(chartFundsOf(calcGridOrderProfit(order, 120))).toBe(chartFundsOf(bot));

  expect(closingSheetOf(bot).rows).toContainEqual(
    expect.objectContaining({ title: 'bot_close_taken_out', value: '100.00', unit: 'USDT' }),
  );
  // The sheet for adding USDT would show the investment of 8 BTC as "8 USDT".
  expect(transferableFundsOf(bot)?.invested).toBeUndefined();
});
