import type { PlainMessageId } from '@/base/texts/translate';
import type { DualAutoConf } from '@/earn/dual/bot/autoTerms';
import { isNumber } from '@/earn/dual/figures';
import type { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Field, Inputs } from './fields';
import { type Candidate, isStillOffered } from './rules';

/**
 * How a dual bot invests. These bots make one dual investment after another: each buys or sells a coin at a fixed price if the
 * market has reached it at the end. The user sets the limits of a strategy in its `fields`.
 */
export interface DualStrategy {
  /** By the side of the first investment. */
  title: Readonly<Record<DualCoinType, PlainMessageId>>;
  /** Whether it is a cycle bot, which buys and sells in turns. It then has fields for both sides. */
  isCycle: boolean;
  fields: readonly Field[];
  /** Parameters of a new bot. Limits without a value are omitted or, if the user can set them later, sent as empty strings. */
  confOf: (inputs: Inputs) => DualAutoConf;
  /** Changed parameters of a running bot. An empty string removes a limit. */
  changesOf: (inputs: Inputs) => DualAutoConf;
  /** Inputs from a bot's record, for copying, changing and showing it. */
  inputsOf: (conf: DualAutoConf) => Inputs;
  /** Whether the inputs allow an investment in the product. `price` is the market price, undefined while unknown. */
  fits: (product: Candidate, inputs: Inputs, price: string | undefined) => boolean;
}

const toRequestValue = ({ unit }: Field, input: string): string | number => {
  if (unit === 'days') return Number(input);
  return new SafeDecimal(input).div(unit === 'percent' ? 100 : 1).toFixed();
};
const toInput = ({ unit }: Field, value: string | number): string => {
  // In records, a term of 0 days means no limit.
  if (unit === 'days' && Number(value) === 0) return '';
  return unit === 'percent' && isNumber(value) ? new SafeDecimal(value).times(100).toFixed() : String(value);
};

/** Defines a strategy by its fields. `title`: one text, or two if it depends on the side of the first investment. */
export const strategyOf = (
  title: PlainMessageId | readonly [selling: PlainMessageId, buying: PlainMessageId],
  fields: readonly Field[],
  { isCycle = false } = {},
): DualStrategy => ({
  // Investing the base coin (DUAL_BASE) means to sell it at the strike price, investing the quote coin to buy it.
  title:
    typeof title === 'string'
      ? { DUAL_BASE: title, DUAL_CURRENCY: title }
      : { DUAL_BASE: title[0], DUAL_CURRENCY: title[1] },
  isCycle,
  fields,
  confOf: (inputs) =>
    Object.fromEntries(
      fields.flatMap((field) => {
        const input = inputs[field.name];
        if (input) return [[field.key, toRequestValue(field, input)]];
        // Cycle bots omit all limits without a value.
        return field.canChange && !isCycle ? [[field.key, '']] : [];
      }),
    ),
  changesOf: (inputs) =>
    Object.fromEntries(
      fields
        .filter(({ canChange }) => canChange)
        .map((field) => {
          const input = inputs[field.name];
          return [field.key, input ? toRequestValue(field, input) : ''];
        }),
    ),
  inputsOf: (conf) =>
    Object.fromEntries(
      fields.flatMap((field) => {
        const value = conf[field.key];
        return value === undefined ? [] : [[field.name, toInput(field, value)]];
      }),
    ),
  fits: (product, inputs, price) =>
    isStillOffered(product) &&
    fields.every((field) => {
      const input = inputs[field.name];
      const isForSide = field.side === undefined || field.side === product.dual_type;
      // Every product fits a field that is empty, has no rule, or is for the other side.
      return !field.rule || !isForSide || !input || field.rule(product, input, price);
    }),
});
