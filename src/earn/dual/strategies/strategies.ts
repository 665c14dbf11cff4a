import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { DualCoinType } from '@/earn/dual/terms';
import type { Field } from './fields';
import {
  endsWithin,
  isAtLeastAsFar,
  isAtMostAsFar,
  isStrikeAtOrBeyond,
  paysAtLeast,
  paysAtMost,
} from './rules';
import { type DualStrategy, strategyOf } from './strategyOf';

type FieldOptions = Omit<Field, 'name' | 'key' | 'title' | 'unit'>;
/** `name` identifies the field in the form's inputs, `key` in the bot's record and in requests. */
const fieldFactory =
  (unit: Field['unit']) =>
  (name: Field['name'], key: Field['key'], title: Field['title'], options: FieldOptions): Field => ({
    name,
    key,
    title,
    unit,
    ...options,
  });
const [priceField, percentField, daysField] = [
  fieldFactory('price'),
  fieldFactory('percent'),
  fieldFactory('days'),
];

const { base: selling, currency: buying } = DualCoinType;
// For shorthand properties of the fields below. `canChange`: the user can still change the field while the bot is running.
const isRequired = true;
const canChange = true;

const lowestRate = percentField('lowestRate', 'target_min', 'dual_field_lowest_rate', { rule: paysAtLeast });
const longestPeriod = daysField('longestPeriod', 'longest_period', 'dual_auto_longest_period', {
  tip: 'dual_auto_longest_period_tip',
  suggestions: ['7', '30'],
  rule: endsWithin,
});
/** For bots that require a minimum rate and a maximum term. */
const requiredTerms = [lowestRate, longestPeriod].map((field): Field => ({ ...field, isRequired }));
/** Suggested distances from the market price, in percent. */
const suggestions = ['5', '10', '15'];

// Titles by the side of the first investment: the base coin is sold, or bought with the quote coin.
const minTitles = {
  DUAL_BASE: 'dual_strategy_increase_ratio_floor',
  DUAL_CURRENCY: 'dual_strategy_decrease_ratio_floor',
} as const;
const maxTitles = {
  DUAL_BASE: 'dual_strategy_increase_ratio_ceil',
  DUAL_CURRENCY: 'dual_strategy_decrease_ratio_ceil',
} as const;

const distanceTitles = { DUAL_BASE: 'dual_field_above', DUAL_CURRENCY: 'dual_field_below' } as const;

/**
 * Parameters of all kinds of bots, which make one dual investment after another: each buys or sells a coin at a fixed price if the
 * market has reached it at the end. Forms, requests and detail pages are built from this table.
 *
 * Most fields are limits, checked by their `rule`. Those without one are targets: the product that is closest to them is selected.
 * Of two titles for a bot, the first is for selling the base coin, the second for buying it.
 */
export const strategies: Readonly<Record<DCAutoSubOrderType, DualStrategy>> = {
  // Buys at one price and sells at another, in turns.
  cycle_buy: strategyOf(
    'dual_strategy_cycle',
    [
      priceField('buyPrice', 'buy_price', 'dual_field_buy_price', {
        isRequired,
        side: buying,
        rule: isStrikeAtOrBeyond,
      }),
      priceField('sellPrice', 'sell_price', 'dual_field_sell_price', {
        canChange,
        side: selling,
        rule: isStrikeAtOrBeyond,
      }),
      lowestRate,
      longestPeriod,
    ],
    { isCycle: true },
  ),
  // Buys after a fall and sells after a rise, in turns.
  adv_cycle_buy: strategyOf(
    'dual_strategy_cycle_percent',
    [
      percentField('buyDistance', 'buy_bound_min', 'dual_field_buy_distance', {
        isRequired,
        side: buying,
        suggestions,
        rule: isAtLeastAsFar,
      }),
      percentField('sellDistance', 'change_bound_min', 'dual_field_sell_distance', {
        side: selling,
        suggestions,
        rule: isAtLeastAsFar,
      }),
      // Shares its key with the price at which `cycle_buy` buys. Here, it is an optional limit besides the distance.
      priceField('highestPrice', 'buy_price', 'dual_field_highest_price', {
        side: buying,
        rule: isStrikeAtOrBeyond,
      }),
      lowestRate,
      longestPeriod,
    ],
    { isCycle: true },
  ),
  // Invests in products with about the yearly rate that the user has chosen.
  target_return: strategyOf('dual_strategy_rate', [
    percentField('rate', 'target_return', 'dual_field_rate', {
      isRequired,
      canChange,
      suggestions: ['10', '20', '30'],
    }),
    percentField('floor', 'target_min', 'dual_strategy_annualized_ratio_floor', {
      canChange,
      rule: paysAtLeast,
    }),
    percentField('ceiling', 'target_max', 'dual_strategy_annualized_ratio_ceil', {
      canChange,
      rule: paysAtMost,
    }),
    longestPeriod,
  ]),
  // Buys or sells once, at a price.
  price_limit: strategyOf(
    ['dual_strategy_sell_at', 'dual_strategy_buy_at'],
    [
      priceField('price', 'price_limit', 'dual_field_price', {
        isRequired,
        canChange,
        rule: isStrikeAtOrBeyond,
      }),
      ...requiredTerms,
    ],
  ),
  // Buys or sells once, at about a distance from the market price, within a range.
  price_limit_bound: strategyOf(
    ['dual_strategy_sell_within', 'dual_strategy_buy_within'],
    [
      percentField('distance', 'price_limit_bound', distanceTitles, {
        isRequired,
        canChange,
        suggestions: ['8', '10', '12'],
      }),
      percentField('floor', 'bound_min', minTitles, { canChange, rule: isAtLeastAsFar }),
      percentField('ceiling', 'bound_max', maxTitles, { canChange, rule: isAtMostAsFar }),
      longestPeriod,
    ],
  ),
  // Buys once after a fall, or sells once after a rise, by at least a percentage.
  price_limit_market_bound: strategyOf(
    ['dual_strategy_sell_rise', 'dual_strategy_buy_fall'],
    [
      percentField('distance', 'bound_min', distanceTitles, {
        isRequired,
        range: [0.1, 99.9],
        suggestions: ['1', '5', '10'],
        rule: isAtLeastAsFar,
      }),
      // Shares its key with the price of the strategy `price_limit`. Here, it is an optional limit besides the distance.
      priceField('highestPrice', 'price_limit', 'dual_field_highest_price', {
        side: buying,
        rule: isStrikeAtOrBeyond,
      }),
      ...requiredTerms,
    ],
  ),
  unknown: strategyOf('dual_strategy_other', []),
};

/** Parameters of a bot whose first investment is on `side`. Cycle bots have those of both sides, as they buy and sell in turns. */
export const fieldsOf = (kind: DCAutoSubOrderType, side: DualCoinType): readonly Field[] => {
  const { fields, isCycle } = strategies[kind];
  return isCycle ? fields : fields.filter((field) => field.side === undefined || field.side === side);
};
