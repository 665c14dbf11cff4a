import { expect, test } from 'vitest';
import type { DualAutoBotOrder } from './autoTerms';
import { quoteProfitOfBot, totalProfitOfBot } from './cardFigures';
import { copiedBot } from './copiedBotForTests';
import { detailFiguresOfBot } from './detailFigures';
import { payoutOfBot } from './userPayout';

/**
 * A bot that has invested 0.1 BTC to sell them at a higher price. Earlier rounds have earned 0.0001 BTC, and the current one earns as
 * much. One BTC is worth 65,000 USDT.
 */
const sale: DualAutoBotOrder = {
  ...copiedBot,
  sub_order_type: 'price_limit_market_bound',
  origin_dual_type: 'DUAL_BASE',
  copy_from: undefined,
  // The 0.1 BTC in USDT: the server always reports this field in the quote coin.
  origin_invest_amount: '6500',
  hold_base_amount: '0.1002',
  total_base_income: '0.0001',
  current_invest: { base_filled: '0.1001' } as DualAutoBotOrder['current_invest'],
};
// The server's totals of this bot, and the texts for its investment, profit and payout. The totals should be in BTC, but some
// servers report them in USDT.
const inBtc = [{ investment: '0.1', income: '0.0002' }, ['0.1 BTC', '+0.0002 BTC', '0.1002 BTC']] as const;
const inUsdt = [
  { investment: '6500', income: '13' },
  ['6,500.00 USDT', '+13.00 USDT', '0.1002 BTC'],
] as const;
/** A round that is being placed: nothing is filled yet. */
const placed = { base_filled: '0' } as DualAutoBotOrder['current_invest'];
test.each([
  ['BTC', ...inBtc, {}],
  ['BTC, between rounds', ...inBtc, { current_invest: undefined }],
  ['USDT', ...inUsdt, {}],
  ['USDT, between rounds', ...inUsdt, { current_invest: undefined }],
  ['USDT, while a round is being placed', ...inUsdt, { current_invest: placed }],
  ['USDT, closed without a conversion', ...inUsdt, { current_invest: undefined, sub_state: 'undeal_closed' }],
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

test('totals of a sale are in USDT if they equal the invested USDT and the amount of coins is missing', () => {
  const unreportedHolding = { ...sale, hold_base_amount: undefined, current_invest: placed };
  const [invested] = detailFiguresOfBot(
    { ...unreportedHolding, auto_static: { investment: '6500.00' } },
    '65000',
  );
  expect(invested).toMatchObject({ value: '6,500.00', unit: 'USDT' });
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
