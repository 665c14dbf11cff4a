import type { PlainMessageId } from '@/base/texts/translate';
import type { DualAutoConf } from '@/earn/dual/bot/autoTerms';
import type { DualCoinType } from '@/earn/dual/terms';
import type { Rule } from './rules';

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

/** What a user tells a bot, as typed: prices, percent and days. What is missing or empty isn't set; "0" is. */
export type Inputs = { readonly [Name in FieldName]?: string };

/** One thing that a user can tell a bot. */
export interface Field {
  name: FieldName;
  /** Where it stands in the bot's record. */
  key: Exclude<keyof DualAutoConf, 'select_product_prefer'>;
  /** By the side of the bot's first investment, where that makes a difference. */
  title: PlainMessageId | Readonly<Record<DualCoinType, PlainMessageId>>;
  /** What it means, where its name can't say all. */
  tip?: PlainMessageId;
  unit: 'price' | 'percent' | 'days';
  isNeeded?: true;
  /** It says something about this side only. */
  side?: DualCoinType;
  /** It can be changed while the bot runs. */
  canChange?: true;
  /** The least and the most that it can be. */
  range?: readonly [number, number];
  /** Proposed to whoever types it. */
  picks?: readonly string[];
  /** Which products it rules out. */
  rule?: Rule;
}

export const titleOf = ({ title }: Field, side: DualCoinType): PlainMessageId =>
  typeof title === 'string' ? title : title[side];
