import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import type { DualAutoBotOrder } from './autoTerms';
import { detailFiguresOfBot, quoteProfitOfBot, totalProfitOfBot, yearlyReturnOfBot } from './cardFigures';
import { toDualBot } from './toDualBot';
import { leaderShareAfterRedemption, payoutOfBot, totalProfitAfterRedemption } from './userPayout';

/** A closed copy of another user's bot that bought and sold in cycles. */
const copy: DualAutoBotOrder = {
  hm_order_id: '1',
  hm_order_type: 'dual_auto',
  sub_order_type: 'adv_cycle_buy',
  base: 'BTC',
  currency: 'USDT',
  strategy_state: 'closed',
  sub_state: 'user_closed',
  create_time: 0,
  close_price: '100000',
  origin_invest_amount: '400',
  auto_static: { investment: '400' },
  copy_from: '7',
  share_ratio: '0.2',
  hold_base_amount: '0',
  hold_currency_amount: '0',
};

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
  expect(payoutOfBot({ ...copy, ...changedFields }).map(({ value, unit }) => `${value} ${unit}`)).toEqual(
    payoutTexts,
  );
});

// Profits after the leader's share of 20%. Losses aren't shared.
test.each([
  ['390', 73, '-12.5%'],
  ['410', 73, '+10%'],
  ['410', 0.5, '--'],
])('returns per year of a copy that made %s of 400 USDT in %f days', (hold_currency_amount, days, text) => {
  const current_invest = { expire_time: days * day } as DualAutoBotOrder['current_invest'];
  const bot = { ...copy, hold_currency_amount, stop_run_time: days * day, current_invest };
  expect(yearlyReturnOfBot(bot, undefined).value).toBe(text);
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
      ...copy,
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
  const bot = { ...copy, ...changedFields, current_invest: settled, hold_currency_amount: '410' };
  expect(quoteProfitOfBot(bot, '100000')).toEqual(profit);
});

/** A bot that sells 0.1 BTC at a profit: 0.0001 BTC from earlier rounds, and as much from the current one. */
const sale: DualAutoBotOrder = {
  ...copy,
  sub_order_type: 'price_limit_market_bound',
  origin_dual_type: 'DUAL_BASE',
  copy_from: undefined,
  // Value of the 0.1 BTC in USDT: this field is in USDT even if BTC were invested.
  origin_invest_amount: '6500',
  hold_base_amount: '0.1002',
  total_base_income: '0.0001',
  current_invest: { base_filled: '0.1001' } as DualAutoBotOrder['current_invest'],
};
// Totals in the bot's record, which some servers report in USDT instead of the sold coin, and the texts for investment, profit
// and payout.
const inCoins = [{ investment: '0.1', income: '0.0002' }, ['0.1 BTC', '+0.0002 BTC', '0.1002 BTC']] as const;
const inDollars = [
  { investment: '6500', income: '13' },
  ['6,500.00 USDT', '+13.00 USDT', '0.1002 BTC'],
] as const;
/** A round that is being placed: nothing is filled yet. */
const placed = { base_filled: '0' } as DualAutoBotOrder['current_invest'];
test.each([
  ['the sold coin', ...inCoins, {}],
  ['the sold coin, between rounds', ...inCoins, { current_invest: undefined }],
  ['dollars', ...inDollars, {}],
  ['USDT, between rounds', ...inDollars, { current_invest: undefined }],
  ['USDT, while a round is being placed', ...inDollars, { current_invest: placed }],
  [
    'USDT, closed without a conversion',
    ...inDollars,
    { current_invest: undefined, sub_state: 'undeal_closed' },
  ],
])('shows a selling bot whose totals are reported in %s', (_, totals, expectedTexts, state) => {
  // `rota`: return as a fraction of the investment.
  const bot = { ...sale, ...state, auto_static: { ...totals, rota: '0.002' } };
  const [invested] = detailFiguresOfBot(bot, '65000');
  const texts = [invested, totalProfitOfBot(bot, '65000')].map(
    (figure) => `${figure?.value} ${figure?.unit}`,
  );
  const [received] = payoutOfBot(bot);
  expect([...texts, `${received?.value} ${received?.unit}`]).toEqual(expectedTexts);
  // 0.0002 BTC are worth 13 USDT.
  expect(quoteProfitOfBot(bot, '65000')).toEqual({ profit: 13, percent: 0.2 });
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
    const bot = { ...copy, sub_order_type, strategy_state: 'running', current_invest: round } as const;
    expect(totalProfitOfBot(bot, '100000').title).toBe(title);
  },
);

test.each([
  ['redeem_closed', 'bot_card_total'],
  ['undeal_closed', 'dual_bot_interest'],
] as const)('the profit of a bot that ended as "%s" is called "%s"', (sub_state, title) => {
  // Early redemption can cost more than the interest, so the result isn't interest.
  const ended = { ...copy, sub_order_type: 'price_limit', sub_state } as const;
  expect(totalProfitOfBot(ended, '100000').title).toBe(title);
});

test('shows the interest of a round once all of its money is invested', () => {
  const countFigures = (investment_state: 'SUBMITTED' | 'FILLED') => {
    const round = {
      investment_state,
      settlement_state: 'UNSETTLED',
      dual_type: 'DUAL_BASE',
      base: 'BTC',
      base_filled: '0.05',
    };
    const current_invest = round as DualAutoBotOrder['current_invest'];
    return detailFiguresOfBot({ ...sale, strategy_state: 'running', current_invest }, '70000').length;
  };
  expect(countFigures('FILLED')).toBe(countFigures('SUBMITTED') + 1);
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
    ...copy,
    strategy_state: 'running',
    origin_invest_amount: '500',
    auto_static: { investment: '500' },
    hold_currency_amount: '500',
    current_invest: round as DualAutoBotOrder['current_invest'],
  };
  expect(quoteProfitOfBot(bot, '60000')?.profit.toFixed()).toBe(profit);
});

test('totals of a sale are in USDT if they equal the invested USDT and the amount of coins is missing', () => {
  const unreportedHolding = { ...sale, hold_base_amount: undefined, current_invest: placed };
  const [invested] = detailFiguresOfBot(
    { ...unreportedHolding, auto_static: { investment: '6500.00' } },
    '65000',
  );
  expect(invested).toMatchObject({ value: '6,500.00', unit: 'USDT' });
});

test('parses amounts and their numbers of decimals, whether they are sent as numbers or as texts', () => {
  const exchangeFinancialOrder = {
    ...copy,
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
