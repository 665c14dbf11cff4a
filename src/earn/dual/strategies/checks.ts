import type { Translate } from '@/base/texts/translate';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { isNumber } from '@/earn/dual/figures';
import { DualCoinType } from '@/earn/dual/terms';
import { type Field, type Inputs, titleOf } from './fields';
import { fieldsOf, strategies } from './strategies';

// Validation of the parameters of dual bots, for new and running ones. These bots make one dual investment after another: each buys
// or sells a coin at a fixed price (the strike) if the market has reached it at the end. `side` is the coin that the bot invests:
// it buys with the quote coin (`DualCoinType.currency`), and sells the base coin (`DualCoinType.base`).

/** False if one of the values is missing. */
const isAtLeast = (value: string | undefined, min: string | undefined) =>
  isNumber(value) && isNumber(min) && Number(value) >= Number(min);

/** Fields that are validated against other fields. */
type RelatedField = 'sellPrice' | 'floor' | 'ceiling';

/** For each field that contradicts another one, the limit that it violates, as a text such as "> 5%". */
const boundProblems = (
  kind: DCAutoSubOrderType,
  side: DualCoinType,
  inputs: Inputs,
): { [Name in RelatedField]?: string } => {
  // This bot buys and sells in turns, so it must sell at a higher price.
  if (kind === 'cycle_buy')
    return { sellPrice: isAtLeast(inputs.buyPrice, inputs.sellPrice) ? `> ${inputs.buyPrice}` : undefined };
  // Only this bot has a range for the distance between market price and strike. `distance` is the target within it, in percent.
  if (kind !== 'price_limit_bound') return {};
  const { distance, floor, ceiling } = inputs;
  const ceilingProblem = () => {
    // When the bot buys, the strike is below the market price, which can't fall by 100%.
    if (side === DualCoinType.currency && isAtLeast(ceiling, '100')) return '< 100%';
    return isAtLeast(distance, ceiling) ? `> ${distance}%` : undefined;
  };
  return {
    floor: isAtLeast(floor, distance) ? `< ${distance}%` : undefined,
    ceiling: ceilingProblem(),
  };
};

/**
 * Label of each related field: the error if it is invalid, or else its title. At present, forms only display the errors. The title
 * of `sellPrice` would need another unit than "(%)" to be displayed.
 */
export const getBoundInputLabels = (
  kind: DCAutoSubOrderType,
  side: DualCoinType,
  inputs: Inputs,
  st: Translate,
) => {
  const problems = boundProblems(kind, side, inputs);
  const labelOf = (name: RelatedField) => {
    const problem = problems[name];
    if (problem) return { label: st('compare_result', { limit: problem }), isInvalid: true };
    const field = strategies[kind].fields.find((candidate) => candidate.name === name);
    return { label: field ? `${st(titleOf(field, side))} (%)` : '', isInvalid: false };
  };
  return { sellPrice: labelOf('sellPrice'), floor: labelOf('floor'), ceiling: labelOf('ceiling') };
};

const mayBeZero: ReadonlySet<Field['name']> = new Set(['lowestRate', 'floor', 'ceiling']);
/** Whether the field is the distance by which a price has to fall. It can't fall by 100%. */
const isDropBelowPrice = (name: Field['name'], side: DualCoinType) =>
  name === 'buyDistance' || (name === 'distance' && side === DualCoinType.currency);

const isFieldValid = (
  { name, unit, isRequired, range }: Field,
  input: string | undefined,
  side: DualCoinType,
) => {
  if (input === undefined || input === '') return !isRequired;
  const value = Number(input);
  if (!Number.isFinite(value) || value < 0) return false;
  if (isDropBelowPrice(name, side) && value >= 100) return false;
  if (range) return value >= range[0] && value <= range[1];
  if (unit === 'days' && !Number.isInteger(value)) return false;
  return value > 0 || mayBeZero.has(name);
};

/** Whether the inputs are complete and valid. Of a bot that `isRunning`, only the fields that can still be changed count. */
export const areInputsValid = (
  kind: DCAutoSubOrderType,
  side: DualCoinType,
  inputs: Inputs,
  { isRunning = false } = {},
): boolean => {
  if (kind === 'unknown') return false;
  const fields = fieldsOf(kind, side).filter(({ canChange }) => canChange || !isRunning);
  const hasContradiction = Object.values(boundProblems(kind, side, inputs)).some(Boolean);
  return !hasContradiction && fields.every((field) => isFieldValid(field, inputs[field.name], side));
};
