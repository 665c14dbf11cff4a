/*
 * Checks what `MoveUSSellCoin` reports when orders are filled fully, partly or not at all, and how
 * `saleFollowUp` words a second order found later. Mocks of `waitUntilFilled` and `send` replace
 * the exchange, so the queued fills alone decide how far a sale gets.
 */
import { expect, test, vi } from 'vitest';
import type { ChangeTools } from '@/change/change';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import * as orders from '@/spot/orders/waitUntilFilled';
import { OrderNotFilledError } from '@/wallet/conversion/findTrade';
import { saleFollowUp } from './saleFollowUp';
import { MoveUSSellCoin } from './sellCoin';

const pairs = new Map(
  ['XRP/USDT', 'DOGE/BTC', 'BTC/USDT'].map((name) => [name, pairForTests(name, { amount: 4 })]),
);

// XRP is sold for USDT in one order. DOGE is sold for BTC first, and that for USDT: if one of these orders isn't filled, the error
// lets `reportSales` find out which one.
test.each([
  ['XRP', [0], 'not', 1],
  ['XRP', [4], 'part', 1],
  ['DOGE', [0], new OrderNotFilledError(), 1],
  ['DOGE', [10, 0], new OrderNotFilledError(), 2],
])('selling 10 %s reports which orders were filled: %j', async (coin, fills, result, sentCount) => {
  const wait = vi.spyOn(orders, 'waitUntilFilled');
  // Queued results are used up one per awaited order, so their sequence matters. For DOGE, `[10,
  // 0]` fills the BTC order and leaves the USDT order unfilled.
  for (const filled_amount of fills)
    wait.mockResolvedValueOnce({
      exchangeCustomOrder: { filled_amount, filled_value: filled_amount },
    } as SpotOrder);
  const send = vi.fn(() => Promise.resolve({ orderId: '1' }));
  // This `check` resolves without running its callback, so no slippage check takes place here.
  const tools = { check: () => Promise.resolve(), send } as unknown as ChangeTools;
  // A rejection becomes a plain value, so one `toEqual` covers both returned results and thrown
  // errors.
  const sold = await MoveUSSellCoin({ coin, amount: '10' }, pairs, tools).catch((error: unknown) => error);
  expect(sold).toEqual(result);
  expect(send).toHaveBeenCalledTimes(sentCount);
});

test.each([
  [false, 'move_sold'],
  [true, 'move_sold_part'],
])(
  'reports a second order that was found later; a part of the coin is left: %s',
  async (isFirstPartial, text) => {
    // Both rows get the same order, filled with 2 of 2, so only `isFirstPartial` can change the
    // text.
    vi.spyOn(orders, 'waitUntilFilled').mockResolvedValue({
      exchangeCustomOrder: { filled_amount: 2 },
    } as unknown as SpotOrder);
    const second = { coin: 'DOGE', pair: { base: 'BTC', quote: 'USDT' }, amount: '2', isFirstPartial };
    // Nothing follows the second order.
    expect(await saleFollowUp.noticeText(second, { reply: { orderId: '1' }, isDue: false })).toBe(text);
  },
);
