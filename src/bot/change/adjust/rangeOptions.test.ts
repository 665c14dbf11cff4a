import { beforeEach, expect, test } from 'vitest';
import { botOf } from '@/bot/futuresGrid/gridsForTests';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type AdjustOption, getAdjustParamsOptions, paramsOfOption } from './rangeOptions';

// Options for a new price range of a running futures grid:
//
// - The grid has a profit: `ProfitWithInvestment` reinvests it, and `ProfitDirect` pays it out.
// - The grid has a loss: `Direct` deducts it from the investment, and `NoResetDirect` keeps the original investment.
// - The new range needs more funds: `WithInvestment` adds investment, and `WithInvestmentAndMargin` adds margin.

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

interface Situation {
  totalProfit: number;
  /** The server's response to the new range. */
  preview: Data;
  balance?: string;
  noResetInvestment?: boolean;
}

const optionsOf = ({ totalProfit, preview, balance = '100', noResetInvestment = false }: Situation) => {
  const bot = botOf({});
  const { optionInfos, errorMsg } = getAdjustParamsOptions({
    bot: { ...bot, exchangeGridV4FuturesOrder: { ...bot.exchangeGridV4FuturesOrder, totalProfit } },
    checkInfo: { check_result: false, ...preview },
    balance,
    noResetInvestment,
  });
  return {
    options: optionInfos.map(({ actionType, investment, extraMargin }) => ({
      actionType,
      investment,
      extraMargin,
    })),
    /** Of the whole change, or of its first option. */
    error: errorMsg ?? optionInfos[0]?.errorMsg,
  };
};

const noFunds = { investment: '0', extraMargin: '0' };
const profitOptions = [
  { actionType: 'ProfitDirect', ...noFunds },
  { actionType: 'ProfitWithInvestment', ...noFunds },
];

test('a profit can be paid out or reinvested, and a loss is deducted', () => {
  const preview = { check_result: true };
  expect(optionsOf({ totalProfit: 5, preview })).toEqual({ options: profitOptions, error: undefined });
  expect(optionsOf({ totalProfit: -5, preview })).toEqual({
    options: [{ actionType: 'Direct', ...noFunds }],
    error: undefined,
  });
});

test.each([
  ['100', undefined],
  ['50', 'gf_adjust_error_less_than_min_investment'],
])('adds missing investment, with a reserve of 1%%, from a balance of %s', (balance, error) => {
  const preview = { reason: 'LESS_THAN_MIN_INVESTMENT', min_investment: '50' };
  expect(optionsOf({ totalProfit: -5, preview, balance })).toEqual({
    options: [{ actionType: 'WithInvestment', investment: '50.5', extraMargin: '0' }],
    error,
  });
});

// More investment would enlarge the position, which then needs even more margin.
test('adds only margin to a position that lacks it', () => {
  const preview = { reason: 'MARGIN_NOT_ENOUGH', additional_investment: '50' };
  expect(optionsOf({ totalProfit: -5, preview, balance: '50' })).toEqual({
    options: [{ actionType: 'WithInvestmentAndMargin', investment: '0', extraMargin: '50.5' }],
    error: 'trade_error_balance_not_enough',
  });
  expect(optionsOf({ totalProfit: -5, preview, noResetInvestment: true })).toEqual({
    options: [{ actionType: 'NoResetDirect', investment: '0', extraMargin: '50.5' }],
    error: undefined,
  });
});

test('a rejected range has no options, unless it is possible without reinvesting the profit', () => {
  expect(optionsOf({ totalProfit: -5, preview: { reason: 'PRICE_RANGE_INVAILD' } })).toEqual({
    options: [],
    error: 'grid_futures_adjust_params_price_range_invalid',
  });
  const tooMuch = { reason: 'GREATE_THAN_MAX_INVESTMENT' };
  expect(optionsOf({ totalProfit: -5, preview: tooMuch })).toEqual({
    options: [],
    error: 'gf_adjust_error_greater_than_max_investment',
  });
  // Only the second option, which reinvests the profit, has this error.
  expect(optionsOf({ totalProfit: 5, preview: tooMuch })).toEqual({
    options: profitOptions,
    error: undefined,
  });
});

test.each<[AdjustOption['actionType'], Data]>([
  ['ProfitDirect', { is_reinvest: false }],
  ['ProfitWithInvestment', { is_reinvest: true }],
  ['Direct', { is_reinvest: true }],
  [
    'NoResetDirect',
    { is_reinvest: true, quote_investment: '7', extra_margin_amount: '3', no_reset_investment: true },
  ],
  ['WithInvestment', { is_reinvest: true, quote_investment: '7' }],
  ['WithInvestmentAndMargin', { is_reinvest: true, quote_investment: '7', extra_margin_amount: '3' }],
])('sends the right parameters for the option %s', (actionType, sent) => {
  const range = { top: '2', bottom: '1', row: '5' };
  const option = { actionType, investment: '7', extraMargin: '3', totalProfit: '0', leaderProfitShare: '0' };
  expect(paramsOfOption(option, range)).toEqual({ type: 'adjust_params', ...range, ...sent });
});
