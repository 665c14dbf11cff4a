import type { Translate } from '@/base/texts/translate';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { isNumber } from '@/earn/dual/figures';
import { DualCoinType } from '@/earn/dual/terms';
import { type Field, type Inputs, titleOf } from './fields';
import { fieldsOf, strategies } from './strategies';

// Whether what a user tells a bot makes sense, for new bots and for running ones.

/** Whether one typed value is at least another one; not where one of both is missing. */
const isAtLeast = (value: string | undefined, than: string | undefined) =>
  isNumber(value) && isNumber(than) && Number(value) >= Number(than);

/** What is checked against something else that was typed. */
type Bound = 'sellPrice' | 'floor' | 'ceiling';

/**
 * Why a limit can't be. A floor or a ceiling has to lie on its side of the bot's aim, and nothing falls by more than all;
 * nobody wants to sell for less than was paid, again and again.
 */
const boundProblems = (
  kind: DCAutoSubOrderType,
  side: DualCoinType,
  inputs: Inputs,
): { [Name in Bound]?: string } => {
  if (kind === 'cycle_buy')
    return { sellPrice: isAtLeast(inputs.buyPrice, inputs.sellPrice) ? `> ${inputs.buyPrice}` : undefined };
  if (kind !== 'price_limit_bound') return {};
  const { distance, floor, ceiling } = inputs;
  const isTooDeep = side === DualCoinType.currency && isAtLeast(ceiling, '100');
  const isTooNear = isAtLeast(distance, ceiling);
  return {
    floor: isAtLeast(floor, distance) ? `< ${distance}%` : undefined,
    ceiling: isTooDeep ? '< 100%' : isTooNear ? `> ${distance}%` : undefined,
  };
};

/** The labels of such limits, and whether each of them is a warning. */
export const getBoundInputLabels = (
  kind: DCAutoSubOrderType,
  side: DualCoinType,
  inputs: Inputs,
  st: Translate,
) => {
  const problems = boundProblems(kind, side, inputs);
  const labelOf = (name: Bound) => {
    const problem = problems[name];
    if (problem) return { label: st('compare_result', { limit: problem }), isWrong: true };
    const field = strategies[kind].fields.find((known) => known.name === name);
    return { label: field ? `${st(titleOf(field, side))} (%)` : '', isWrong: false };
  };
  return { sellPrice: labelOf('sellPrice'), floor: labelOf('floor'), ceiling: labelOf('ceiling') };
};

const mayBeZero: ReadonlySet<Field['name']> = new Set(['lowestRate', 'floor', 'ceiling']);
/** How far a price has to fall. */
const isFall = (name: Field['name'], side: DualCoinType) =>
  name === 'buyDistance' || (name === 'distance' && side === DualCoinType.currency);

const isSound = ({ name, unit, isNeeded, range }: Field, typed: string | undefined, side: DualCoinType) => {
  if (typed === undefined || typed === '') return !isNeeded;
  const value = Number(typed);
  if (!Number.isFinite(value) || value < 0 || (isFall(name, side) && value >= 100)) return false;
  if (range) return value >= range[0] && value <= range[1];
  // No days are no limit, where one can do without.
  if (unit === 'days') return Number.isInteger(value) && (value > 0 || !isNeeded);
  return value > 0 || mayBeZero.has(name);
};

/** Whether a bot can be told this: all that it needs is there, and nothing contradicts another. */
export const isWhole = (
  kind: DCAutoSubOrderType,
  side: DualCoinType,
  inputs: Inputs,
  isRunning = false,
): boolean =>
  kind !== 'unknown' &&
  fieldsOf(kind, side)
    .filter(({ canChange }) => canChange || !isRunning)
    .every((field) => isSound(field, inputs[field.name], side)) &&
  !Object.values(boundProblems(kind, side, inputs)).some(Boolean);
