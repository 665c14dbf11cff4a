import { expect, test } from 'vitest';
import type { DualAutoBotOrder } from './autoTerms';
import { copiedBot } from './copiedBotForTests';
import { leaderShareAfterRedemption, payoutOfBot, totalProfitAfterRedemption } from './userPayout';

// 400 USDT were invested. The leader gets 20% of the profit, from the USDT first.
test.each<[string, Partial<DualAutoBotOrder>, string[]]>([
  ['450 USDT', { hold_currency_amount: '450' }, ['440 USDT']],
  ['BTC worth 450 USDT', { hold_base_amount: '0.0045' }, ['0.0044 BTC']],
  ['both', { hold_currency_amount: '5', hold_base_amount: '0.00445' }, ['0 USDT', '0.0044 BTC']],
  ['a loss', { hold_currency_amount: '390' }, ['390 USDT']],
  ['450 USDT with an unknown leader share', { hold_currency_amount: '450', share_ratio: undefined }, []],
  [
    '450 USDT of a bot that isn’t a copy',
    { hold_currency_amount: '450', copy_from: undefined },
    ['450 USDT'],
  ],
  ['450 USDT and an unknown amount of BTC', { hold_currency_amount: '450', hold_base_amount: undefined }, []],
])('deducts the leader’s profit share from the payout: %s', (_, changedFields, payoutTexts) => {
  expect(
    payoutOfBot({ ...copiedBot, ...changedFields }).map(({ value, unit }) => `${value} ${unit}`),
  ).toEqual(payoutTexts);
});

// The leader gets 20% of the profit, which is the amount above the invested 400 USDT.
test.each([
  ['450', 10, '+40.00'],
  ['390', 0, '-10.00'],
  ['402.5', 0.5, '+2.00'],
])(
  'if a copied bot is redeemed early for %s USDT, the leader gets %f USDT, and the user has earned %s USDT',
  (redeem_currency_amount, leaderShare, total) => {
    const round = {
      dual_type: 'DUAL_CURRENCY',
      currency_filled: '400',
    } as DualAutoBotOrder['current_invest'];
    const running: DualAutoBotOrder = {
      ...copiedBot,
      strategy_state: 'running',
      // The profit is in USDT, so it isn't rounded to the decimals of the invested coin.
      origin_dual_type: 'DUAL_BASE',
      base_precision: 0,
      hold_currency_amount: '400',
      current_invest: round,
    };
    const redemption = {
      dual_type: 'DUAL_CURRENCY',
      currency_amount: '400',
      redeem_currency_amount,
    } as const;
    expect(leaderShareAfterRedemption('USDT', running, redemption, '100000')).toBe(leaderShare);
    expect(totalProfitAfterRedemption(running, redemption, '100000').value).toBe(total);
  },
);
