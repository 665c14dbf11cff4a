import { beforeEach, expect, test, vi } from 'vitest';
import type { DCAutoSubOrderType, DualAutoBotOrder, DualAutoConf } from '@/earn/dual/bot/autoTerms';
import { pickClosestProducts } from '@/earn/dual/products/pickClosest';
import { start } from '@/earn/dual/products/productForTests';
import { day, hour } from '@/network/clock/spans';
import { getBoundInputLabels, isWhole } from './checks';
import { parseToACCreateParams } from './copyBot';
import type { Inputs } from './fields';
import { parametersOf } from './parameters';
import { strategies } from './strategies';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

const kinds: [DCAutoSubOrderType, Inputs, DualAutoConf, DualAutoConf][] = [
  [
    'cycle_buy',
    { buyPrice: '25000', sellPrice: '', lowestRate: '12', longestPeriod: '7' },
    { buy_price: '25000', target_min: '0.12', longest_period: 7 },
    {},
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
  '%s: what is typed travels, comes back, and changes a running bot',
  (kind, typed, conf, changes) => {
    const { confOf, changesOf, inputsOf } = strategies[kind];
    expect(confOf(typed)).toEqual(conf);
    expect(changesOf(typed)).toEqual(changes);
    const isTold = ([, value]: [string, unknown]) => value !== '';
    expect(Object.entries(inputsOf(conf)).filter(isTold)).toEqual(Object.entries(typed).filter(isTold));
    expect(confOf({ ...typed, longestPeriod: '0' })).not.toHaveProperty('longest_period');
  },
);

test('a price that was left at its point travels as a number', () => {
  expect(strategies.price_limit.confOf({ price: '65000.' })).toEqual({ price_limit: '65000' });
});

const offer = (
  dual_type: 'DUAL_BASE' | 'DUAL_CURRENCY',
  strike: string,
  annualizedRate = '0.2',
  left = day,
) => ({
  dual_type,
  strike,
  annualizedRate,
  expire_time: start + left,
});
const buy = (strike: string, rate?: string, left?: number) => offer('DUAL_CURRENCY', strike, rate, left);
const sell = (strike: string, rate?: string, left?: number) => offer('DUAL_BASE', strike, rate, left);

test.each([
  ['cycle_buy', { buyPrice: '90', sellPrice: '110' }, [buy('90'), sell('110')], [buy('91'), sell('109')]],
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
  // What ends within the hour takes no money any more; seven days and a moment are eight.
  [
    'price_limit',
    { longestPeriod: '7' },
    [buy('1', '0', hour), buy('1', '0', 7 * day)],
    [buy('1', '0', hour - 1), buy('1', '0', 7 * day + 1)],
  ],
] as const)('%s with %o takes %o, and not %o', (kind, inputs, fitting, others) => {
  const fits = (product: (typeof fitting | typeof others)[number]) =>
    strategies[kind].fits(product, inputs, '100');
  expect(fitting.map(fits)).toEqual(fitting.map(() => true));
  expect(others.map(fits)).toEqual(others.map(() => false));
});

test('while the price is not known, nothing that the server has found for a distance is dropped', () => {
  const limits = { distance: '10', floor: '8', ceiling: '12' };
  expect(strategies.price_limit_bound.fits(sell('120'), limits, undefined)).toBe(true);
  expect(pickClosestProducts('price_limit_bound', [sell('120')], { distance: '10' }, undefined)).toEqual([]);
});

test('of a list only what comes closer to the aim is kept', () => {
  const rates = ['0.15', '0.12', '0.12', '0.08', '0.09', '0.07'].map((rate) => buy('1', rate));
  const kept = pickClosestProducts('target_return', rates, { rate: '10' }, undefined);
  expect(kept.map(({ annualizedRate }) => annualizedRate)).toEqual(['0.15', '0.12', '0.08', '0.09']);
  // Of two products at exactly the price that the user wants, one is enough.
  const there = [buy('90'), buy('90')];
  expect(pickClosestProducts('price_limit_bound', there, { distance: '10' }, '100')).toHaveLength(1);
});

const st = Object.assign((id: string, values?: object) => [id, ...Object.values(values ?? {})].join(' '));
test.each([
  ['price_limit_bound', 'DUAL_CURRENCY', { distance: '10', floor: '10', ceiling: '10' }, '< 10%', '> 10%'],
  ['price_limit_bound', 'DUAL_CURRENCY', { distance: '', floor: '10', ceiling: '100' }, undefined, '< 100%'],
  ['price_limit_bound', 'DUAL_BASE', { distance: '10', floor: '9', ceiling: '150' }, undefined, undefined],
  ['target_return', 'DUAL_BASE', { rate: '10', floor: '11', ceiling: '9' }, undefined, undefined],
] as const)('%s, %s: the bounds of %o', (kind, side, inputs, floor, ceiling) => {
  const { floor: low, ceiling: high } = getBoundInputLabels(kind, side, inputs, st);
  expect([low, high].map(({ label, isWrong }) => isWrong && label)).toEqual(
    [floor && `compare_result ${floor}`, ceiling && `compare_result ${ceiling}`].map(
      (label) => label ?? false,
    ),
  );
  expect(isWhole(kind, side, inputs)).toBe(!floor && !ceiling);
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
  ['price_limit_market_bound', 'DUAL_BASE', { ...terms, distance: '99.9' }, true],
  ['price_limit_market_bound', 'DUAL_BASE', { ...terms, distance: '100' }, false],
  ['price_limit_market_bound', 'DUAL_CURRENCY', { ...terms, distance: '0.09' }, false],
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '1', sellPrice: '', longestPeriod: '0' }, true],
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '60000', sellPrice: '59000' }, false],
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '9000', sellPrice: '10000' }, true],
] as const)('%s, %s, told %o, is whole: %s', (kind, side, inputs, isSo) => {
  expect(isWhole(kind, side, inputs)).toBe(isSo);
});

test('a copy is told the same, but for a limit that the price has passed', () => {
  const inputs = { buyDistance: '8', sellDistance: '10' };
  expect(parseToACCreateParams(bot, '26000')).toMatchObject({ inputs, passedPrice: '25000' });
  for (const price of ['9000', undefined])
    expect(parseToACCreateParams(bot, price).inputs).toEqual({ ...inputs, highestPrice: '25000' });
});

test('a bot shows by what it goes, and what is about to change', () => {
  const changing: DualAutoBotOrder = {
    ...bot,
    sub_order_type: 'target_return',
    hm_order_conf: { target_return: '0.2', target_max: '0.3' },
    prepare_conf: { target_return: '0.2', target_min: '0.1', target_max: '' },
  };
  expect(parametersOf(changing).map(({ field, value, next }) => [field.name, value, next])).toEqual([
    ['rate', '20', undefined],
    ['floor', undefined, '10'],
    ['ceiling', '30', ''],
    ['longestPeriod', undefined, undefined],
  ]);
});
