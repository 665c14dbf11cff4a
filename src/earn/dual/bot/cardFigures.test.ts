import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import type { DualAutoBotOrder } from './autoTerms';
import { quoteProfitOfBot, totalProfitOfBot, yearlyReturnOfBot } from './cardFigures';
import { copiedBot } from './copiedBotForTests';
import { toDualBot } from './toDualBot';

// Profits after the leader's share of 20%. Losses aren't shared.
test.each([
  // 73 days are a fifth of a year.
  ['390', 73, '-12.5%'],
  ['410', 73, '+10%'],
  // Too short to be extrapolated.
  ['410', 0.5, '--'],
])('returns per year of a copy that made %s of 400 USDT in %f days', (hold_currency_amount, days, text) => {
  const current_invest = { expire_time: days * day } as DualAutoBotOrder['current_invest'];
  const bot = { ...copiedBot, hold_currency_amount, stop_run_time: days * day, current_invest };
  expect(yearlyReturnOfBot(bot, undefined).value).toBe(text);
});

/** A closed copy of another user's bot: 400 USDT have become 410, and the leader gets 20% of the profit. */
const copyWithProfit: DualAutoBotOrder = {
  ...copiedBot,
  origin_invest_amount: '400',
  hold_currency_amount: '410',
  share_ratio: '0.2',
  // The round is settled, so the bot's coins already include its interest.
  current_invest: { settlement_state: 'PAID' } as DualAutoBotOrder['current_invest'],
  // The server's totals, which aren't needed here.
  auto_static: undefined,
};
test.each<[string, Partial<DualAutoBotOrder>, { profit: number; percent: number } | undefined]>([
  ['a closed copy, without the leader’s share', {}, { profit: 8, percent: 2 }],
  ['a bot that isn’t a copy', { copy_from: undefined }, { profit: 10, percent: 2.5 }],
  [
    'a running copy, whose leader is only paid at the end',
    { strategy_state: 'running' },
    { profit: 10, percent: 2.5 },
  ],
  ['a copy with an unknown leader’s share', { share_ratio: undefined }, undefined],
  ['a bot with an unknown investment', { origin_invest_amount: undefined }, undefined],
  ['a bot with an unknown amount of BTC', { hold_base_amount: undefined }, undefined],
])('calculates the profit of %s', (_, changedFields, profit) => {
  expect(quoteProfitOfBot({ ...copyWithProfit, ...changedFields }, '100000')).toEqual(profit);
});

test.each([
  ['the expected total while a cycle bot sells', 'cycle_buy', 'DUAL_BASE', 'dual_bot_expected'],
  // If the price falls, the bot buys above the market price. The profit doesn't include that loss, so it isn't called a total.
  [
    'the expected profit of the rounds while it buys',
    'cycle_buy',
    'DUAL_CURRENCY',
    'dual_bot_rounds_expected',
  ],
  ['the expected interest of a one-time bot', 'price_limit', 'DUAL_CURRENCY', 'earn_expected_interest'],
] as const)('calls the profit of a running bot %s', (_, sub_order_type, type, title) => {
  const round = { dual_type: type, settlement_state: 'UNSETTLED' } as DualAutoBotOrder['current_invest'];
  const bot = { ...copiedBot, sub_order_type, strategy_state: 'running', current_invest: round } as const;
  expect(totalProfitOfBot(bot, '100000').title).toBe(title);
});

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
    origin_invest_amount: '400',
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
