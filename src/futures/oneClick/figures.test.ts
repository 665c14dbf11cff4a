import { expect, test } from 'vitest';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getClosePositionAVGPrice } from './figures';
import { order, short } from './oneClickOrderForTests';
import { getTotalProfit, payoutAtBalance, profitAfterLeaderShare, profitsByCoin } from './profits';

test('a position that was liquidated after a part was closed has no closing price', () => {
  const closedPart = order({ status: 'closed', qty_short: '-0.5', amount_short: '300' });
  expect(getClosePositionAVGPrice(closedPart)).toBe('600');
  expect(getClosePositionAVGPrice({ ...closedPart, reason_by: 'TAKEOVER' })).toBeUndefined();
});

test('limits the loss of an ended position to the investment', () => {
  // Without the limit, the loss would be 120. The price of 1 makes no difference.
  expect(getTotalProfit(order({ status: 'closed', quote_amount: '-20' }), 1).toNumber()).toBe(-100);
});

// The price falls by 10. `position_qty` has no sign, so the side decides whether that is a profit.
test.each([
  ['BUY', false, -10],
  ['SELL', false, 10],
  ['BUY', true, Number.NaN],
] as const)(
  'without separate quantities, a %s position (unknown: %s) earns %d',
  (side, isSideUnknown, profit) => {
    const quantities = { qty_long: undefined, qty_short: undefined, position_qty: '1' };
    const position = order({ ...quantities, side, isSideUnknown });
    expect(getTotalProfit(position, 490).toNumber()).toBe(profit);
  },
);

test('sums profits per coin, and returns undefined if a price is missing', () => {
  const orders = [
    // At a price of 510, the long position has a profit of 10, the short one a loss of 10.
    order(),
    order({ ...short }),
    // The demo currency, which is added up separately.
    order({ quote: 'VAVERU' }),
    // A loss of the bonus doesn't affect the user.
    order({ is_bonus: true, active_position_avg_price: '530' }),
    order({ quote: 'BTC' }),
    // Has no price, so the sum in BTC is unknown.
    order({ base: 'ETH.PERP', quote: 'BTC' }),
  ];
  const profits = profitsByCoin(orders, ({ base }) => (base === 'ETH.PERP' ? undefined : 510));
  expect(profits.map(({ coin, profit }) => [coin, profit?.toFixed()])).toEqual([
    ['USDT', '0'],
    ['VAVERU', '10'],
    ['BTC', undefined],
  ]);
});

const copied = { copy_type: 'copy_trade', share_ratio: '0.1' };
const paidByBonus = { is_bonus: true };
// All positions have an investment of 100, which belongs to the exchange if it is a bonus.
test.each([
  ['with own money', {}, 20, 20, 120],
  ['with own money', {}, -20, -20, 80],
  ['that copies', copied, 20, 18, 118],
  ['that copies', copied, -20, -20, 80],
  // The share paid for an earlier profit isn't refunded.
  ['that copies, after a gain', { ...copied, given_share_profit: '3' }, 20, 17, 117],
  ['of a bonus', paidByBonus, 20, 20, 20],
  ['of a bonus', paidByBonus, -20, 0, 0],
  ['of a bonus, with margin of its own', { ...paidByBonus, transfer_in: '15' }, -10, -10, 5],
  ['of a bonus, with margin of its own', { ...paidByBonus, transfer_in: '15' }, -40, -15, 0],
])(
  'a position %s (%o) that ends with %d: the user keeps %d and receives %d',
  (_, more, profit, userProfit, payout) => {
    const position = order(more);
    expect(profitAfterLeaderShare(position, new SafeDecimal(profit)).toNumber()).toBe(userProfit);
    const amount = 100 + Number(position.transfer_in) + profit;
    expect(payoutAtBalance(position, amount).toNumber()).toBe(payout);
    expect(
      getTotalProfit(order({ ...more, status: 'closed', quote_amount: String(amount) }), 0).toNumber(),
    ).toBe(userProfit);
  },
);
