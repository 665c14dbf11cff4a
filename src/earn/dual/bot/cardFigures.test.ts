import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import type { DualAutoBotOrder } from './autoTerms';
import { quoteProfitOfBot, totalProfitOfBot, yearlyReturnOfBot } from './cardFigures';
import { copiedBot } from './copiedBotForTests';
import { toDualBot } from './toDualBot';

// Profits after the leader's share of 20%. Losses aren't shared.
test.each([
  ['390', 73, '-12.5%'],
  ['410', 73, '+10%'],
  ['410', 0.5, '--'],
])('returns per year of a copy that made %s of 400 USDT in %f days', (hold_currency_amount, days, text) => {
  const current_invest = { expire_time: days * day } as DualAutoBotOrder['current_invest'];
  const bot = { ...copiedBot, hold_currency_amount, stop_run_time: days * day, current_invest };
  expect(yearlyReturnOfBot(bot, undefined).value).toBe(text);
});

// The first object of each row replaces fields of the bot. The leader gets 20% of the profit at the end.
test.each([
  [{ auto_static: undefined }, { profit: 8, percent: 2 }],
  [
    { auto_static: undefined, copy_from: undefined },
    { profit: 10, percent: 2.5 },
  ],
  [
    { auto_static: undefined, strategy_state: 'running' as const },
    { profit: 10, percent: 2.5 },
  ],
  [{ auto_static: undefined, share_ratio: undefined }, undefined],
  [{ auto_static: undefined, origin_invest_amount: undefined }, undefined],
  [{ hold_base_amount: undefined }, undefined],
])('profit of a bot with 410 USDT and %o is %o', (changedFields, profit) => {
  // The round is settled, so the bot's coins already include its interest.
  const settled = { settlement_state: 'PAID' } as DualAutoBotOrder['current_invest'];
  const bot = { ...copiedBot, ...changedFields, current_invest: settled, hold_currency_amount: '410' };
  expect(quoteProfitOfBot(bot, '100000')).toEqual(profit);
});

// Above the price, a purchase ends with coins that are worth less than they cost, so no profit can be promised.
test.each([
  ['cycle_buy', 'DUAL_BASE', 'dual_bot_expected'],
  ['cycle_buy', 'DUAL_CURRENCY', 'dual_bot_rounds_expected'],
  ['price_limit', 'DUAL_CURRENCY', 'earn_expected_interest'],
] as const)(
  'the profit of a running %s bot in a round of type %s is called "%s"',
  (sub_order_type, type, title) => {
    const round = { dual_type: type, settlement_state: 'UNSETTLED' } as DualAutoBotOrder['current_invest'];
    const bot = { ...copiedBot, sub_order_type, strategy_state: 'running', current_invest: round } as const;
    expect(totalProfitOfBot(bot, '100000').title).toBe(title);
  },
);

test.each([
  ['redeem_closed', 'bot_card_total'],
  ['undeal_closed', 'dual_bot_interest'],
] as const)('the profit of a bot that ended as "%s" is called "%s"', (sub_state, title) => {
  // Early redemption can cost more than the interest, so the result isn't interest.
  const ended = { ...copiedBot, sub_order_type: 'price_limit', sub_state } as const;
  expect(totalProfitOfBot(ended, '100000').title).toBe(title);
});

test.each([
  ['SUBMITTED', '250', undefined],
  ['FILLED', '500', '30'],
])('if a round of 500 USDT is %s with %s USDT, the expected profit is %s', (state, filled, profit) => {
  const round = {
    investment_state: state,
    settlement_state: 'UNSETTLED',
    dual_type: 'DUAL_CURRENCY',
    currency: 'USDT',
    strike: '50000',
    dual_filled: String(Number(filled) / 50_000),
    currency_filled: filled,
    currency_settle_ratio: '0.06',
  };
  const bot: DualAutoBotOrder = {
    ...copiedBot,
    strategy_state: 'running',
    origin_invest_amount: '500',
    auto_static: { investment: '500' },
    hold_currency_amount: '500',
    current_invest: round as DualAutoBotOrder['current_invest'],
  };
  expect(quoteProfitOfBot(bot, '60000')?.profit.toFixed()).toBe(profit);
});

test('parses amounts and their numbers of decimals, whether they are sent as numbers or as texts', () => {
  const exchangeFinancialOrder = {
    ...copiedBot,
    copy_from: null,
    origin_dual_type: 'DUAL_CURRENCY',
    base_precision: '4',
    currency_precision: '2',
    hold_currency_amount: 450,
    hold_base_amount: '0',
  };
  const bot = toDualBot({ orderType: 'dual_auto', exchangeFinancialOrder });
  // 450 USDT, of which 400 were invested.
  expect(bot && totalProfitOfBot(bot, undefined).value).toBe('+50.00');
});
