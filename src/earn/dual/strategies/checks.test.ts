import { expect, test } from 'vitest';
import { areInputsValid, getBoundInputLabels } from './checks';

/** Returns the id of a text with its values, instead of the translation. `Object.assign` makes its type `any`. */
const st = Object.assign((id: string, values?: object) => [id, ...Object.values(values ?? {})].join(' '));
// The last two columns are the limits that `floor` and `ceiling` violate: '< 10%' if the error is "Has to be < 10%".
test.each([
  ['price_limit_bound', 'DUAL_CURRENCY', { distance: '10', floor: '10', ceiling: '10' }, '< 10%', '> 10%'],
  // Prices can't fall by 100%, but they can rise by more.
  ['price_limit_bound', 'DUAL_CURRENCY', { distance: '', floor: '10', ceiling: '100' }, undefined, '< 100%'],
  ['price_limit_bound', 'DUAL_BASE', { distance: '10', floor: '9', ceiling: '150' }, undefined, undefined],
  // Rates aren't compared with their limits, unlike distances.
  ['target_return', 'DUAL_BASE', { rate: '10', floor: '11', ceiling: '9' }, undefined, undefined],
] as const)('%s, %s: errors of the limits %o', (kind, side, inputs, floorLimit, ceilingLimit) => {
  const labels = getBoundInputLabels(kind, side, inputs, st);
  const errorOf = ({ label, isInvalid }: typeof labels.floor) => (isInvalid ? label : undefined);
  const expectedError = (limit?: string) => limit && `compare_result ${limit}`;
  expect(errorOf(labels.floor)).toBe(expectedError(floorLimit));
  expect(errorOf(labels.ceiling)).toBe(expectedError(ceilingLimit));
  expect(areInputsValid(kind, side, inputs)).toBe(!floorLimit && !ceilingLimit);
});

const terms = { lowestRate: '0', longestPeriod: '7' };
test.each([
  ['price_limit', 'DUAL_BASE', { ...terms, price: '' }, false],
  ['price_limit', 'DUAL_BASE', { ...terms, price: '1', longestPeriod: '0' }, false],
  ['price_limit', 'DUAL_BASE', { ...terms, price: '1' }, true],
  // Prices can't fall by 100%.
  ['adv_cycle_buy', 'DUAL_CURRENCY', { buyDistance: '100' }, false],
  // This distance must be from 0.1% to 99.9%.
  ['price_limit_market_bound', 'DUAL_BASE', { ...terms, distance: '99.9' }, true],
  ['price_limit_market_bound', 'DUAL_BASE', { ...terms, distance: '100' }, false],
  ['price_limit_market_bound', 'DUAL_CURRENCY', { ...terms, distance: '0.09' }, false],
  // Without a limit, the optional term is left empty.
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '1', sellPrice: '', longestPeriod: '0' }, false],
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '1', sellPrice: '', longestPeriod: '' }, true],
  // The bot must sell at a higher price than it buys.
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '60000', sellPrice: '59000' }, false],
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '9000', sellPrice: '10000' }, true],
] as const)('%s, %s with %o is complete and valid: %s', (kind, side, inputs, isValid) => {
  expect(areInputsValid(kind, side, inputs)).toBe(isValid);
});
