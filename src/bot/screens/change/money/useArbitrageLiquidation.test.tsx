import { renderHook } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useArbitrageLiquidation } from './useArbitrageLiquidation';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

const legs = {
  swap_position: '-1',
  swap_open_price: '1000',
  swap_init_margin: '500',
  liquidated_price: '1450',
};

test.each([
  // The position is worth 1,000 USDT, and its margin rises from 500 to 600: 1,450 × (1,000 + 600) / (1,000 + 500).
  ['more margin moves the liquidation price', legs, 100, /^1[,.]?546/],
  // A long position of 1,000 USDT with a margin of 1,000 USDT.
  ['a position without leverage has none', { ...legs, swap_position: '1' }, 500, /^None$/],
  ['it is unknown without the initial margin', { ...legs, swap_init_margin: undefined }, 100, /^--/],
  ['it is unknown without the position', { ...legs, swap_position: undefined }, 100, /^--/],
])('%s', (_, data, added, expected) => {
  const record = { hm_order_id: '1', hm_order_type: 'fsa', base: 'ETH', quote: 'USDT', status: 'open' };
  const bot = convertToExchangeOrder({
    ...record,
    hm_order_data: { ...data, swap_base: 'ETH.PERP', swap_quote: 'USDT' },
  });
  if (!bot) throw new Error('This is no arbitrage');
  // `true` means that the margin is added; it only selects the title of the second row.
  const { result } = renderHook(() => useArbitrageLiquidation(bot, true, new SafeDecimal(added)));
  // The first row has the current price, the second one the price after the change.
  expect(result.current[1]?.value).toMatch(expected);
});

test('shows the price of a coin-margined position as on its card', () => {
  // Bought 1,000 dollars at 0.00002 BTC each: displayed as a short position at 50,000.
  const position = {
    qty_long: '1000',
    qty_short: '0',
    amount_long: '-0.02',
    amount_short: '0',
    amount_settle: '0',
  };
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'futures_smart_trade',
    base: 'USDT.PERP',
    quote: 'BTC',
    status: 'open',
    hm_order_data: {
      side: 'BUY',
      quote_amount: '0.01',
      portfolio: [{ base: 'USDT.PERP', ...position, maint_price: '0.00001' }],
    },
  });
  if (!bot) throw new Error('This is no smart trade');
  const { result } = renderHook(() => useArbitrageLiquidation(bot, true, new SafeDecimal('0.005')));
  // 0.00001 is the price at which the margin of 0.01 BTC is lost, and 0.000005 with a margin of 0.015 BTC.
  expect(result.current.map(({ value }) => value)).toEqual([
    expect.stringMatching(/^100[,.]?000/),
    expect.stringMatching(/^200[,.]?000/),
  ]);
});
