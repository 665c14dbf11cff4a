/*
 * Checks which requests an edit of a rebalancing bot needs. The bot's side passes through
 * `convertSmartRebalance`, so the comparison sees a converted server record, while the edited side
 * is given as the form would send it. The first table varies the coins under a fixed rule, the
 * second varies the rule with fixed coins, so each flag is tested apart from the other.
 */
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
/** Coins that were removed from a bot stay in its record. */
const sold = { base: 'SOL', percent: '0.5', is_deleted: true };
/**
 * `sold` is part of each record. If it counted, the number of coins would differ and even an
 * unchanged portfolio would need a request.
 */
const basket = (rule: RuleRequest, weights = ['0.6', '0.4']) => ({
  exchangeSROrder: convertSmartRebalance({
    ...rule,
    portfolio: [{ base: 'BTC', percent: weights[0] }, { base: 'ETH', percent: weights[1] }, sold],
  }),
});
/**
 * Lists the coins in the reverse order of `basket`, so that they have to be matched by name and
 * not by position.
 */
const portfolio = (btc: string, eth: string, other = 'ETH'): PortfolioCoin[] => [
  { base: other, percent: eth },
  { base: 'BTC', percent: btc },
];

// `editCoin` and `editParam` are the requests that are needed: one changes the coins and their shares, one the rule.
test.each<[string, PortfolioCoin[], boolean, boolean]>([
  ['the same coins in another order and notation', portfolio('0.60', '0.4'), false, false],
  ['other shares', portfolio('0.5', '0.5'), false, true],
  ['other shares that are ignored', portfolio('0.5', '0.5'), true, false],
  ['another coin', portfolio('0.6', '0.4', 'BNB'), true, true],
  [
    'an additional coin that is already removed',
    [...portfolio('0.6', '0.4'), { ...sold, isDeleted: true }],
    false,
    false,
  ],
])('compares coins: %s', (_what, changed, ignoresShares, editCoin) => {
  // The weights 3 and 2 below are 3 / 5 = 60% and 2 / 5 = 40%, the same shares as 0.6 and 0.4, so
  // the result must not change.
  expect(compareEditInfo(basket(timed), changed, timed, ignoresShares)).toEqual({
    editCoin,
    editParam: false,
  });
  // The weights of older bots can have any sum.
  expect(compareEditInfo(basket(timed, ['3', '2']), changed, timed, ignoresShares).editCoin).toBe(editCoin);
});

// `ror`, the required return, only matters as the trigger, or with `check_profit`.
const triggeredByReturn = { sub_type: 'momentum_threshold' };
// The bot's current rule decides which momentum fields are compared. Changing `ror` from 0.05 to
// 0.1 is therefore ignored for a periodic rule without `check_profit`, but counts for
// `momentum_threshold`.
test.each<[string, RuleRequest, RuleRequest, boolean]>([
  ['another period', timed, { ...timed, rebalance_param: '7200' }, true],
  ['another mode', timed, { ...timed, rebalance_trigger_type: 'threshold' }, true],
  ['an unknown period', { ...timed, rebalance_param: undefined }, { ...timed, rebalance_param: '' }, false],
  ['off', timed, { rebalance_enabled: false }, true],
  ['the same momentum', momentum(), momentum(), false],
  ['another return that is not used', momentum(), momentum({ ror: '0.1' }), false],
  [
    'another required return',
    momentum({ check_profit: true }),
    momentum({ check_profit: true, ror: '0.1' }),
    true,
  ],
  [
    'another return as the trigger',
    momentum(triggeredByReturn),
    momentum({ ...triggeredByReturn, ror: '0.1' }),
    true,
  ],
  ['other shares by rank', momentum(), momentum({ percents: ['0.5', '0.5'] }), true],
])('compares rules: %s', (_what, before, changed, editParam) => {
  expect(compareEditInfo(basket(before), portfolio('0.6', '0.4'), changed)).toEqual({
    editCoin: false,
    editParam,
  });
});
