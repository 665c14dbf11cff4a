import type { PlainMessageId } from '@/base/texts/translate';
import type { DualAutoConf } from '@/earn/dual/bot/autoTerms';
import type { DualCoinType } from '@/earn/dual/terms';
import type { Rule } from './rules';

// Form fields of dual bots. These make one dual investment after another: each buys or sells a coin at a fixed price (the strike)
// if the market has reached it at the end, and pays interest. The fields determine which investments the bot selects.

/**
 * Bots that buy and sell in turns have separate fields for both, such as `buyPrice` and `sellPrice`. Bots that only buy or only
 * sell have a single one, such as `price`. Distances are percentages between the market price and the strike. `rate` is the yearly
 * rate to aim for, `lowestRate` the minimum. `floor` and `ceiling` limit the rate or the distance, depending on the strategy.
 */
type FieldName =
  | 'buyPrice'
  | 'sellPrice'
  | 'price'
  | 'buyDistance'
  | 'sellDistance'
  | 'distance'
  | 'highestPrice'
  | 'rate'
  | 'floor'
  | 'ceiling'
  | 'lowestRate'
  | 'longestPeriod';

/** Bot parameters as typed: prices, percentages and days. Missing and empty values aren't set; "0" is a value. */
export type Inputs = { readonly [Name in FieldName]?: string };

export interface Field {
  name: FieldName;
  /** Field of the bot's record. */
  key: Exclude<keyof DualAutoConf, 'select_product_prefer'>;
  /** Two titles if bots that start by selling the base coin need another one than those that start by buying it. */
  title: PlainMessageId | Readonly<Record<DualCoinType, PlainMessageId>>;
  /** Explanation, if the title isn't enough. */
  tip?: PlainMessageId;
  unit: 'price' | 'percent' | 'days';
  isRequired?: true;
  /** Set if the field applies only when the bot sells (`DualCoinType.base`), or only when it buys (`DualCoinType.currency`). */
  side?: DualCoinType;
  /** Can be changed while the bot is running. */
  canChange?: true;
  /** Minimum and maximum. */
  range?: readonly [number, number];
  /** Suggested values. */
  suggestions?: readonly string[];
  /** Whether a product fits the value. Without a rule, the value is a target: the bot selects the closest product. */
  rule?: Rule;
}

export const titleOf = ({ title }: Field, side: DualCoinType): PlainMessageId =>
  typeof title === 'string' ? title : title[side];
