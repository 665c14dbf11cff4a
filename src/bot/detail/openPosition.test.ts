/*
 * Passes small records of copies and rounds to `copiedPosition` and checks the result. The first
 * table covers amount and average price, which come from different sources for spot and
 * perpetuals. The second covers the profit, which is either the total of the record or calculated
 * from trades.
 */
import { expect, test } from 'vitest';
import { botOf } from './botForTests';
import { copiedPosition } from './openPosition';
import { emptyRound, filledTrade } from './records/roundForTests';

/** A bot that copies signals. */
const copyOf = (data: object) => {
  const copy = botOf('smart_copy', data);
  // Also narrows the type: `copiedPosition` needs a bot whose `exchangeSCOrder` is set.
  if (!copy.exchangeSCOrder) throw new Error('This is no copied signal');
  return copy;
};

test.each([
  [
    'keeps its average price after a partial sale',
    { market: 'spot', coin: { current_base_amount: '0.5' } },
    { amount: 0.5, average: 100 },
  ],
  [
    'is empty without coins',
    { market: 'spot', coin: { current_base_amount: '0' } },
    { amount: 0, average: 0 },
  ],
  [
    'uses the costs of its perpetual, without earlier results',
    // One coin was bought at 120, and half of it sold at 160: -120 + 80 = -40. `amount_settle` removes the profit of 20.
    { market: 'perpFutures', coin: { qty_long: '0.5', amount_long: '-40', amount_settle: '-20' } },
    { amount: 0.5, average: 120 },
  ],
  [
    'is empty without a perpetual quantity',
    { market: 'perpFutures', coin: { qty_long: '0', amount_long: '5' } },
    { amount: 0, average: 0 },
  ],
])('the position of a signal %s', (_, { market, coin }, position) => {
  // All cases share these trades, but only the spot case with coins takes its average from them.
  // The perpetual uses its cash flow instead: -40 - 20 = -60, and 60 ÷ 0.5 = 120.
  const round = { ...emptyRound, trades: [filledTrade('buy', 100, 1), filledTrade('sell', 150, 0.5)] };
  const copy = copyOf({ market, quote_original_investment: '500', coins: [{ base: 'BTC', ...coin }] });
  expect(copiedPosition(copy, round)).toMatchObject(position);
  // The end of the round decides, even if the record still has an amount of the coin.
  expect(copiedPosition(copy, { ...round, isFinished: true })).toBeUndefined();
});

test.each([
  ['is the total if the copy has no other position', '0', 70],
  // One BTC was bought at 100, and is worth 120.
  ['is calculated from its trades if the copy has several positions', '2', 120 - 100],
])('the profit of a position %s', (_, ethAmount, profit) => {
  // Only the amount of ETH differs between the cases. Above 0, it is a second position, and the 70
  // of the record would include its profit, too.
  const coins = [
    { base: 'BTC', current_base_amount: '1' },
    { base: 'ETH', current_base_amount: ethAmount },
  ];
  const copy = copyOf({ market: 'spot', unrealized_profit: '70', coins });
  const round = { ...emptyRound, trades: [filledTrade('buy', 100, 1)] };
  expect(copiedPosition(copy, round, '120')?.profit).toBe(profit);
});
