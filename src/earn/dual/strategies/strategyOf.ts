import type { PlainMessageId } from '@/base/texts/translate';
import type { DualAutoConf } from '@/earn/dual/bot/autoTerms';
import { isNumber } from '@/earn/dual/figures';
import type { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Field, Inputs } from './fields';
import { type Candidate, isOpen } from './rules';

export interface DualStrategy {
  /** By the side of its first investment. */
  title: Readonly<Record<DualCoinType, PlainMessageId>>;
  /** It buys and sells in turns, and so has fields for both sides. */
  isCycle: boolean;
  fields: readonly Field[];
  /** What a new bot is told: of a limit that can come later also that there is none. */
  confOf: (inputs: Inputs) => DualAutoConf;
  /** What a running one is told: an empty text takes a limit away. */
  changesOf: (inputs: Inputs) => DualAutoConf;
  /** Of a bot's record: to copy it, to create it again, to change it, and to show what it goes by. */
  inputsOf: (conf: DualAutoConf) => Inputs;
  /** `price` is that of the market, where it is known. */
  fits: (product: Candidate, inputs: Inputs, price: string | undefined) => boolean;
}

const travelling = ({ unit }: Field, typed: string): string | number => {
  if (unit === 'days') return Number(typed);
  return new SafeDecimal(typed).div(unit === 'percent' ? 100 : 1).toFixed();
};
const typedOf = ({ unit }: Field, value: string | number): string =>
  unit === 'percent' && isNumber(value) ? new SafeDecimal(value).times(100).toFixed() : String(value);
/** A term of no days is no limit. */
const isSet = ({ unit }: Field, typed: string | undefined): typed is string =>
  typed !== undefined && typed !== '' && !(unit === 'days' && Number(typed) === 0);

export const strategyOf = (
  title: PlainMessageId | readonly [selling: PlainMessageId, buying: PlainMessageId],
  fields: readonly Field[],
  isCycle = false,
): DualStrategy => ({
  title:
    typeof title === 'string'
      ? { DUAL_BASE: title, DUAL_CURRENCY: title }
      : { DUAL_BASE: title[0], DUAL_CURRENCY: title[1] },
  isCycle,
  fields,
  confOf: (inputs) =>
    Object.fromEntries(
      fields.flatMap((field) => {
        const typed = inputs[field.name];
        if (isSet(field, typed)) return [[field.key, travelling(field, typed)]];
        return field.canChange ? [[field.key, '']] : [];
      }),
    ),
  changesOf: (inputs) =>
    Object.fromEntries(
      fields
        .filter(({ canChange }) => canChange)
        .map((field) => {
          const typed = inputs[field.name];
          return [field.key, isSet(field, typed) ? travelling(field, typed) : ''];
        }),
    ),
  inputsOf: (conf) =>
    Object.fromEntries(
      fields.flatMap((field) => {
        const value = conf[field.key];
        return value === undefined ? [] : [[field.name, typedOf(field, value)]];
      }),
    ),
  fits: (product, inputs, price) =>
    isOpen(product) &&
    fields.every((field) => {
      const typed = inputs[field.name];
      const isAbout = field.side === undefined || field.side === product.dual_type;
      return !field.rule || !isAbout || !isSet(field, typed) || field.rule(product, typed, price);
    }),
});
