import { expect, test } from 'vitest';
import { convertSmartRebalance } from '@/bot/read/portfolioRecord';
import { compareEditInfo, type PortfolioCoin, type RuleRequest } from './compareEditInfo';

const timed = { rebalance_enabled: true, rebalance_trigger_type: 'periodic', rebalance_param: '3600' };
const momentum = (change: object = {}) => ({
  rebalance_enabled: true,
  rebalance_trigger_type: 'momentum',
  rebalance_param: JSON.stringify({
    sub_type: 'momentum_periodic',
    percents: ['0.6', '0.4'],
    interval: '3600',
    check_profit: false,
    ror: '0.05',
    ...change,
  }),
});
const sold = { base: 'SOL', percent: '0.5', is_deleted: true };
const basket = (rule: RuleRequest, weights = ['0.6', '0.4']) => ({
  exchangeSROrder: convertSmartRebalance({
    ...rule,
    portfolio: [{ base: 'BTC', percent: weights[0] }, { base: 'ETH', percent: weights[1] }, sold],
  }),
});
const portfolio = (btc: string, eth: string, other = 'ETH'): PortfolioCoin[] => [
  { base: other, percent: eth },
  { base: 'BTC', percent: btc },
];

test.each<[string, PortfolioCoin[], boolean, boolean]>([
  ['the same in another order and notation', portfolio('0.60', '0.4'), false, false],
  ['other shares', portfolio('0.5', '0.5'), false, true],
  ['other shares, where only the coins count', portfolio('0.5', '0.5'), true, false],
  ['another coin', portfolio('0.6', '0.4', 'BNB'), true, true],
  ['one that was sold long ago', [...portfolio('0.6', '0.4'), { ...sold, isDeleted: true }], false, false],
])('coins: %s', (_what, wanted, ignoresShares, editCoin) => {
  expect(compareEditInfo(basket(timed), wanted, timed, ignoresShares)).toEqual({
    editCoin,
    editParam: false,
  });
  // Weights of older bots make any sum.
  expect(compareEditInfo(basket(timed, ['3', '2']), wanted, timed, ignoresShares).editCoin).toBe(editCoin);
});

const afterGain = { sub_type: 'momentum_threshold' };
test.each<[string, RuleRequest, RuleRequest, boolean]>([
  ['another period', timed, { ...timed, rebalance_param: '7200' }, true],
  ['another mode', timed, { ...timed, rebalance_trigger_type: 'threshold' }, true],
  [
    'a period that is not told',
    { ...timed, rebalance_param: undefined },
    { ...timed, rebalance_param: '' },
    false,
  ],
  ['off', timed, { rebalance_enabled: false }, true],
  ['the same momentum', momentum(), momentum(), false],
  ['a gain that is not waited for', momentum(), momentum({ ror: '0.1' }), false],
  ['a gain that is', momentum({ check_profit: true }), momentum({ check_profit: true, ror: '0.1' }), true],
  ['a gain that decides', momentum(afterGain), momentum({ ...afterGain, ror: '0.1' }), true],
  ['other ranks', momentum(), momentum({ percents: ['0.5', '0.5'] }), true],
])('rules: %s', (_what, before, wanted, editParam) => {
  expect(compareEditInfo(basket(before), portfolio('0.6', '0.4'), wanted)).toEqual({
    editCoin: false,
    editParam,
  });
});
