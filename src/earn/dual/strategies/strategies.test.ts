import { beforeEach, expect, test, vi } from 'vitest';
import type { DCAutoSubOrderType, DualAutoBotOrder, DualAutoConf } from '@/earn/dual/bot/autoTerms';
import { pickClosestProducts } from '@/earn/dual/products/pickClosest';
import { start } from '@/earn/dual/products/productForTests';
import { day, hour } from '@/network/clock/spans';
import { areInputsValid, getBoundInputLabels } from './checks';
import { parseToACCreateParams } from './copyBot';
import type { Inputs } from './fields';
import { parametersOf } from './parameters';
import { strategies } from './strategies';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

/**
 * Inputs, the parameters for creating a bot with them, and those for changing a running bot. An empty parameter means no limit.
 */
const kinds: [DCAutoSubOrderType, Inputs, DualAutoConf, DualAutoConf][] = [
  [
    'cycle_buy',
    { buyPrice: '25000', sellPrice: '', lowestRate: '12', longestPeriod: '7' },
    { buy_price: '25000', target_min: '0.12', longest_period: 7 },
    { sell_price: '' },
  ],
  [
    'adv_cycle_buy',
    { buyDistance: '5', sellDistance: '8', highestPrice: '25000' },
    { buy_bound_min: '0.05', change_bound_min: '0.08', buy_price: '25000' },
    {},
  ],
  [
    'target_return',
    { rate: '12.5', floor: '0', ceiling: '' },
    { target_return: '0.125', target_min: '0', target_max: '' },
    { target_return: '0.125', target_min: '0', target_max: '' },
  ],
  [
    'price_limit',
    { price: '20000', lowestRate: '8', longestPeriod: '30' },
    { price_limit: '20000', target_min: '0.08', longest_period: 30 },
    { price_limit: '20000' },
  ],
  [
    'price_limit_bound',
    { distance: '10', floor: '8' },
    { price_limit_bound: '0.1', bound_min: '0.08', bound_max: '' },
    { price_limit_bound: '0.1', bound_min: '0.08', bound_max: '' },
  ],
  [
    'price_limit_market_bound',
    { distance: '5', highestPrice: '', lowestRate: '0', longestPeriod: '7' },
    { bound_min: '0.05', target_min: '0', longest_period: 7 },
    {},
  ],
];
test.each(kinds)(
  '%s: converts inputs to a request and back, and sends only changeable fields for running bots',
  (kind, enteredInputs, conf, changes) => {
    const { confOf, changesOf, inputsOf } = strategies[kind];
    expect(confOf(enteredInputs)).toEqual(conf);
    expect(changesOf(enteredInputs)).toEqual(changes);
    const isFilled = ([, value]: [string, unknown]) => value !== '';
    expect(Object.entries(inputsOf(conf)).filter(isFilled)).toEqual(
      Object.entries(enteredInputs).filter(isFilled),
    );
  },
);

test('a term of 0 days in a record means no limit, so its field is empty', () => {
  expect(strategies.cycle_buy.inputsOf({ buy_price: '25000', longest_period: 0 })).toEqual({
    buyPrice: '25000',
    longestPeriod: '',
  });
});

test('a price with a trailing decimal point is sent as a number', () => {
  expect(strategies.price_limit.confOf({ price: '65000.' })).toEqual({ price_limit: '65000' });
});

const offer = (
  dual_type: 'DUAL_BASE' | 'DUAL_CURRENCY',
  strike: string,
  annualizedRate = '0.2',
  remaining = day,
) => ({
  dual_type,
  strike,
  annualizedRate,
  expire_time: start + remaining,
});
// `buy` buys the base coin for the quote coin if the price falls to the strike; `sell` sells it if the price rises to it.
const buy = (strike: string, rate?: string, remaining?: number) =>
  offer('DUAL_CURRENCY', strike, rate, remaining);
const sell = (strike: string, rate?: string, remaining?: number) =>
  offer('DUAL_BASE', strike, rate, remaining);

// At a market price of 100.
test.each([
  ['cycle_buy', { buyPrice: '90', sellPrice: '110' }, [buy('90'), sell('110')], [buy('91'), sell('109')]],
  // Without a `sellDistance`, all products for selling are accepted.
  ['adv_cycle_buy', { buyDistance: '5', highestPrice: '94' }, [buy('94'), sell('101')], [buy('95')]],
  [
    'target_return',
    { rate: '20', floor: '20', ceiling: '20' },
    [buy('90')],
    [buy('90', '0.19'), buy('90', '0.21')],
  ],
  ['price_limit', { price: '100' }, [sell('100'), buy('100')], [sell('99'), buy('101')]],
  [
    'price_limit_bound',
    { distance: '10', floor: '8', ceiling: '12' },
    [sell('108'), buy('88')],
    [sell('107'), buy('87')],
  ],
  ['price_limit_market_bound', { distance: '5' }, [sell('105'), buy('95')], [sell('104'), buy('96')]],
  // Products close an hour before their end, and terms are rounded up: 7 days and 1 ms are too long.
  [
    'price_limit',
    { longestPeriod: '7' },
    [buy('1', '0', hour), buy('1', '0', 7 * day)],
    [buy('1', '0', hour - 1), buy('1', '0', 7 * day + 1)],
  ],
] as const)('%s with %o accepts %o and rejects %o', (kind, inputs, acceptedProducts, rejectedProducts) => {
  const fits = (product: (typeof acceptedProducts | typeof rejectedProducts)[number]) =>
    strategies[kind].fits(product, inputs, '100');
  expect(acceptedProducts.map(fits)).toEqual(acceptedProducts.map(() => true));
  expect(rejectedProducts.map(fits)).toEqual(rejectedProducts.map(() => false));
});

test('without a market price, all products found by the server are accepted', () => {
  const limits = { distance: '10', floor: '8', ceiling: '12' };
  expect(strategies.price_limit_bound.fits(sell('120'), limits, undefined)).toBe(true);
  // Without the price, the distance to the target is unknown.
  expect(pickClosestProducts('price_limit_bound', [sell('120')], { distance: '10' }, undefined)).toEqual([]);
});

test('keeps products that are closer to the target than all earlier ones on the same side of it', () => {
  const rates = ['0.15', '0.12', '0.12', '0.08', '0.09', '0.07'].map((rate) => buy('1', rate));
  const closest = pickClosestProducts('target_return', rates, { rate: '10' }, undefined);
  // 15% and 12% are above the target of 10%, the others below. 12% is the closest, so its repetition is left out.
  expect(closest.map(({ annualizedRate }) => annualizedRate)).toEqual(['0.15', '0.12', '0.08', '0.09']);
  // Of two products exactly at the target price, only one is kept.
  const productsAtTarget = [buy('90'), buy('90')];
  expect(pickClosestProducts('price_limit_bound', productsAtTarget, { distance: '10' }, '100')).toHaveLength(
    1,
  );
});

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

const bot: DualAutoBotOrder = {
  hm_order_id: '9',
  hm_order_type: 'dual_auto',
  sub_order_type: 'adv_cycle_buy',
  base: 'BTC',
  currency: 'USDT',
  strategy_state: 'running',
  create_time: start,
  hm_order_conf: { buy_bound_min: '0.08', buy_price: '25000', change_bound_min: '0.1' },
};

const terms = { lowestRate: '0', longestPeriod: '7' };
test.each([
  ['price_limit', 'DUAL_BASE', { price: '', lowestRate: '0', longestPeriod: '7' }, false],
  ['price_limit', 'DUAL_BASE', { price: '1', lowestRate: '0', longestPeriod: '0' }, false],
  ['price_limit', 'DUAL_BASE', { price: '1', lowestRate: '0', longestPeriod: '7' }, true],
  ['adv_cycle_buy', 'DUAL_CURRENCY', { buyDistance: '100' }, false],
  // This distance must be from 0.1% to 99.9%.
  ['price_limit_market_bound', 'DUAL_BASE', { ...terms, distance: '99.9' }, true],
  ['price_limit_market_bound', 'DUAL_BASE', { ...terms, distance: '100' }, false],
  ['price_limit_market_bound', 'DUAL_CURRENCY', { ...terms, distance: '0.09' }, false],
  // Without a limit, the optional term is left empty.
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '1', sellPrice: '', longestPeriod: '0' }, false],
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '1', sellPrice: '', longestPeriod: '' }, true],
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '60000', sellPrice: '59000' }, false],
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '9000', sellPrice: '10000' }, true],
] as const)('%s, %s with %o is complete and valid: %s', (kind, side, inputs, isValid) => {
  expect(areInputsValid(kind, side, inputs)).toBe(isValid);
});

test('a copy keeps the parameters of the bot, except for a maximum purchase price below the market price', () => {
  const inputs = { buyDistance: '8', sellDistance: '10' };
  expect(parseToACCreateParams(bot, '26000')).toMatchObject({ inputs, passedPrice: '25000' });
  for (const price of ['9000', undefined])
    expect(parseToACCreateParams(bot, price).inputs).toEqual({ ...inputs, highestPrice: '25000' });
});

test('lists the parameters of a bot with their pending changes', () => {
  const changing: DualAutoBotOrder = {
    ...bot,
    sub_order_type: 'target_return',
    hm_order_conf: { target_return: '0.2', target_max: '0.3' },
    prepare_conf: { target_return: '0.2', target_min: '0.1', target_max: '' },
  };
  // `next` is undefined without a pending change, and empty if the limit will be removed.
  expect(parametersOf(changing).map(({ field, value, next }) => [field.name, value, next])).toEqual([
    ['rate', '20', undefined],
    ['floor', undefined, '10'],
    ['ceiling', '30', ''],
    ['longestPeriod', undefined, undefined],
  ]);
});
