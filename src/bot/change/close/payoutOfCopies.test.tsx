/*
 * Opens copies of a leader's futures grid in a simulated exchange, moves the prices, closes the
 * copies, and compares the promised payout with the change of the user's balance. The promise has
 * to be calculated from the record of the running copy, so it is read before `cancel`. The balance
 * is the reference in each test, and the amounts reported after closing and the displayed profit
 * are checked against it where a test covers them.
 */
import { expect, test } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { totalProfitOf } from '@/bot/profit/totals';
import { openWithLoan } from '../../../../sandbox/exchange/futures/loan';
import { money } from '../../../../sandbox/exchange/money';
import { openLeaderBot } from './copiesForTests';
import { finalPayout } from './finalPayout';
import { futuresGridRequest, lockedGrid, perpetual } from './payoutsForTests';

const { TO_QUOTE } = BotOrderCloseModel;
const longGrid = { ...futuresGridRequest, trend: 'long' };

/**
 * Records of the same copy from different servers. Some omit the share of the profit that the leader has received so far
 * (`given_share_profit`). The app then has to calculate it, and must promise the same payout.
 */
const recordsFromAllServers = <Wire extends { hm_order_data: object }>(wire: Wire) => [
  wire,
  { ...wire, hm_order_data: { ...wire.hm_order_data, given_share_profit: undefined } },
];

// The second case counts in BTC, so the pair has to be passed on to `promisedPayout` and
// `availableBalance`, which the USDT tests below call without it.
test.each([
  ['grid', perpetual, longGrid],
  ['locked grid', { base: 'USDT.PERP', quote: 'BTC' }, lockedGrid],
])('a copied %s with withdrawn profit pays out what the sheet promised', (_, pair, request) => {
  const { exchange, advanceMarket, toDisplayedBot, copyRequest, availableBalance, promisedPayout } =
    openLeaderBot('future_grid_v4', request);
  const { holdings } = exchange;
  const copy = holdings.create('1', 'future_grid_v4', copyRequest);
  for (const factor of [1.05, 0.96, 1.15]) advanceMarket(factor);
  // Prices move before the withdrawal, so that there is profit to take out, and again after it, so
  // that the closing has a result of its own.
  holdings.act('1', copy.id, 'take_profit', {});
  advanceMarket(1.1);

  // Both variants come from one record of the copy, so a difference between the two promises can
  // only result from the omitted field.
  const promised = recordsFromAllServers(holdings.toWire(copy)).flatMap((record) =>
    promisedPayout(toDisplayedBot(record), pair),
  );
  // Read after the withdrawal, so that profit already taken out doesn't count as payout of the
  // closing.
  const balanceBefore = availableBalance(pair.quote);
  holdings.act('1', copy.id, 'cancel', { close_sell_model: TO_QUOTE });
  // `closeTo` with 7 digits allows a difference of 0.00000005 BTC, with 1 digit 0.05 USDT. The
  // coarse tolerance would accept nearly any amount in BTC.
  const payout = {
    coin: pair.quote,
    amount: expect.closeTo(availableBalance(pair.quote) - balanceBefore, pair.quote === 'BTC' ? 7 : 1),
  };
  expect(promised).toEqual([payout, payout]);
});

// Price factors and actions before the reduction, then the price factor between it and the closing.
test.each([
  ['at a loss, and closed at a loss', [0.9], 0.97],
  ['at a loss, and closed with a gain', [0.9], 1.4],
  ['with a gain, and closed with more', [1.15], 1.1],
  ['with a gain, and closed at a loss', [1.15], 0.7],
  ['at a loss, after profit was taken out', [1.05, 0.96, 1.15, 'take_profit', 0.8], 1.5],
] as const)(
  'a copied grid that was reduced %s pays out what the sheet promised',
  (_, stepsBeforeReduction, factorAfterReduction) => {
    const { exchange, advanceMarket, toDisplayedBot, copyRequest, availableBalance, promisedPayout } =
      openLeaderBot('future_grid_v4', longGrid);
    const { holdings } = exchange;
    const copy = holdings.create('1', 'future_grid_v4', copyRequest);
    // Numbers are price factors relative to the previous price, texts are actions on the copy. The
    // last case reaches 1.05 × 0.96 × 1.15 × 0.8 ≈ 0.93 of the first price before the reduction.
    for (const step of stepsBeforeReduction) {
      if (typeof step === 'number') advanceMarket(step);
      else holdings.act('1', copy.id, step, {});
    }
    holdings.act('1', copy.id, 'reduce', { amount: '0.003', skip_loss_check: true });
    advanceMarket(factorAfterReduction);

    // Kept in their state before the closing, as `finalPayout` needs the running bot in addition
    // to the ended one.
    const runningBots = recordsFromAllServers(holdings.toWire(copy)).map(toDisplayedBot);
    const promised = runningBots.flatMap((bot) => promisedPayout(bot)).map(({ amount }) => amount);
    const balanceBefore = availableBalance();
    holdings.act('1', copy.id, 'cancel', { close_sell_model: TO_QUOTE });
    // The ended record keeps all its fields. Only the running records differ in the leader's
    // share.
    const endedBot = toDisplayedBot(holdings.toWire(copy));
    const reported = runningBots.map((bot) => finalPayout(endedBot, bot)?.amount);

    const payout = expect.closeTo(availableBalance() - balanceBefore, 1);
    expect(promised).toEqual([payout, payout]);
    expect(reported).toEqual([payout, payout]);
  },
);

test.each([
  ['a gain', 1.1],
  ['a loss', 0.9],
])(
  'a copied grid that a bonus has paid for pays out its profit, shared with the leader, after %s',
  (_, factor) => {
    const { exchange, advanceMarket, toDisplayedBot, copyRequest, availableBalance, promisedPayout } =
      openLeaderBot('future_grid_v4', longGrid);
    const { holdings } = exchange;
    // Read before the bonus is granted, unlike in the tests above. The difference at the end is
    // then what the user keeps from the whole life of the copy, which is its profit.
    const balanceBefore = availableBalance();
    const copy = openWithLoan(exchange, '1', { coin: 'USDT', amount: money(1000), allowed: [] }, () =>
      holdings.create('1', 'future_grid_v4', { ...copyRequest, investment_from: 'FUTURE_GRID_BONUS' }),
    );
    advanceMarket(factor);
    const [promised] = promisedPayout(toDisplayedBot(holdings.toWire(copy)));
    holdings.act('1', copy.id, 'cancel', { close_sell_model: TO_QUOTE });
    const payout = availableBalance() - balanceBefore;
    // The promise may differ by up to 0.05, as prices and fees are estimated, but the displayed
    // profit below has to match the balance to six digits.
    expect(promised?.amount).toBeCloseTo(payout, 1);
    const profit = totalProfitOf(toDisplayedBot(holdings.toWire(copy)))?.profit ?? Number.NaN;
    // The exchange covers losses.
    expect(profit).toBeCloseTo(payout, 6);
  },
);
