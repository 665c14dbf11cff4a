import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { DualCoinType } from '@/earn/dual/terms';
import type { Field } from './fields';
import { endsWithin, isAtLeastAsFar, isAtMostAsFar, isStrikeReached, paysAtLeast, paysAtMost } from './rules';
import { type DualStrategy, strategyOf } from './strategyOf';

type FieldOptions = Omit<Field, 'name' | 'key' | 'title' | 'unit'>;
const fieldFactory =
  (unit: Field['unit']) =>
  (name: Field['name'], key: Field['key'], title: Field['title'], options: FieldOptions): Field => ({
    name,
    key,
    title,
    unit,
    ...options,
  });
const [price, percent, days] = [fieldFactory('price'), fieldFactory('percent'), fieldFactory('days')];

const { base: selling, currency: buying } = DualCoinType;
const isNeeded = true;
const canChange = true;

const lowestRate = percent('lowestRate', 'target_min', 'dual_field_lowest_rate', { rule: paysAtLeast });
const longestPeriod = days('longestPeriod', 'longest_period', 'dual_auto_longest_period', {
  tip: 'dual_auto_longest_period_tip',
  picks: ['7', '30'],
  rule: endsWithin,
});
/** For bots that require a minimum rate and a maximum term. */
const terms = [lowestRate, longestPeriod].map((field): Field => ({ ...field, isNeeded }));
const picks = ['5', '10', '15'];

const minTitles = {
  DUAL_BASE: 'dual_strategy_increase_ratio_floor',
  DUAL_CURRENCY: 'dual_strategy_decrease_ratio_floor',
} as const;
const maxTitles = {
  DUAL_BASE: 'dual_strategy_increase_ratio_ceil',
  DUAL_CURRENCY: 'dual_strategy_decrease_ratio_ceil',
} as const;

const distanceTitles = { DUAL_BASE: 'dual_field_above', DUAL_CURRENCY: 'dual_field_below' } as const;

/** Parameters of all kinds of bots. Forms, requests and detail pages are built from this table. */
export const strategies: Readonly<Record<DCAutoSubOrderType, DualStrategy>> = {
  cycle_buy: strategyOf(
    'dual_strategy_cycle',
    [
      price('buyPrice', 'buy_price', 'dual_field_buy_price', {
        isNeeded,
        side: buying,
        rule: isStrikeReached,
      }),
      price('sellPrice', 'sell_price', 'dual_field_sell_price', { side: selling, rule: isStrikeReached }),
      lowestRate,
      longestPeriod,
    ],
    true,
  ),
  adv_cycle_buy: strategyOf(
    'dual_strategy_cycle_percent',
    [
      percent('buyDistance', 'buy_bound_min', 'dual_field_buy_distance', {
        isNeeded,
        side: buying,
        picks,
        rule: isAtLeastAsFar,
      }),
      percent('sellDistance', 'change_bound_min', 'dual_field_sell_distance', {
        side: selling,
        picks,
        rule: isAtLeastAsFar,
      }),
      price('highestPrice', 'buy_price', 'dual_field_highest_price', {
        side: buying,
        rule: isStrikeReached,
      }),
      lowestRate,
      longestPeriod,
    ],
    true,
  ),
  target_return: strategyOf('dual_strategy_rate', [
    percent('rate', 'target_return', 'dual_field_rate', {
      isNeeded,
      canChange,
      picks: ['10', '20', '30'],
    }),
    percent('floor', 'target_min', 'dual_strategy_annualized_ratio_floor', { canChange, rule: paysAtLeast }),
    percent('ceiling', 'target_max', 'dual_strategy_annualized_ratio_ceil', { canChange, rule: paysAtMost }),
    longestPeriod,
  ]),
  price_limit: strategyOf(
    ['dual_strategy_sell_at', 'dual_strategy_buy_at'],
    [
      price('price', 'price_limit', 'dual_field_price', { isNeeded, canChange, rule: isStrikeReached }),
      ...terms,
    ],
  ),
  price_limit_bound: strategyOf(
    ['dual_strategy_sell_within', 'dual_strategy_buy_within'],
    [
      percent('distance', 'price_limit_bound', distanceTitles, {
        isNeeded,
        canChange,
        picks: ['8', '10', '12'],
      }),
      percent('floor', 'bound_min', minTitles, { canChange, rule: isAtLeastAsFar }),
      percent('ceiling', 'bound_max', maxTitles, { canChange, rule: isAtMostAsFar }),
      longestPeriod,
    ],
  ),
  price_limit_market_bound: strategyOf(
    ['dual_strategy_sell_rise', 'dual_strategy_buy_fall'],
    [
      percent('distance', 'bound_min', distanceTitles, {
        isNeeded,
        range: [0.1, 99.9],
        picks: ['1', '5', '10'],
        rule: isAtLeastAsFar,
      }),
      price('highestPrice', 'price_limit', 'dual_field_highest_price', {
        side: buying,
        rule: isStrikeReached,
      }),
      ...terms,
    ],
  ),
  unknown: strategyOf('dual_strategy_other', []),
};

/** Parameters of a bot whose first investment is on `side`. */
export const fieldsOf = (kind: DCAutoSubOrderType, side: DualCoinType): readonly Field[] => {
  const { fields, isCycle } = strategies[kind];
  return isCycle ? fields : fields.filter((field) => field.side === undefined || field.side === side);
};
