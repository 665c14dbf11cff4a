import { expect, test } from 'vitest';
import type { DCAutoSubOrderType, DualAutoConf } from '@/earn/dual/bot/autoTerms';
import type { Inputs } from './fields';
import { strategies } from './strategies';

interface Conversion {
  kind: DCAutoSubOrderType;
  inputs: Inputs;
  /** Parameters for creating a bot with these inputs. */
  created: DualAutoConf;
  /** Parameters for changing a running bot: only some can be changed. An empty text means no limit. */
  changed: DualAutoConf;
}
test.each<Conversion>([
  // Buys at one price and sells at another, in turns.
  {
    kind: 'cycle_buy',
    inputs: { buyPrice: '25000', sellPrice: '', lowestRate: '12', longestPeriod: '7' },
    created: { buy_price: '25000', target_min: '0.12', longest_period: 7 },
    changed: { sell_price: '' },
  },
  // Buys after a fall of 5% and sells after a rise of 8%, in turns.
  {
    kind: 'adv_cycle_buy',
    inputs: { buyDistance: '5', sellDistance: '8', highestPrice: '25000' },
    created: { buy_bound_min: '0.05', change_bound_min: '0.08', buy_price: '25000' },
    changed: {},
  },
  // Invests at about this yearly rate.
  {
    kind: 'target_return',
    inputs: { rate: '12.5', floor: '0', ceiling: '' },
    created: { target_return: '0.125', target_min: '0', target_max: '' },
    changed: { target_return: '0.125', target_min: '0', target_max: '' },
  },
  // Buys or sells once, at this price.
  {
    kind: 'price_limit',
    inputs: { price: '20000', lowestRate: '8', longestPeriod: '30' },
    created: { price_limit: '20000', target_min: '0.08', longest_period: 30 },
    changed: { price_limit: '20000' },
  },
  // Buys or sells once, at about this distance from the market price. `floor` is the minimum distance.
  {
    kind: 'price_limit_bound',
    inputs: { distance: '10', floor: '8' },
    created: { price_limit_bound: '0.1', bound_min: '0.08', bound_max: '' },
    changed: { price_limit_bound: '0.1', bound_min: '0.08', bound_max: '' },
  },
  // Buys or sells once, at this distance from the market price or farther.
  {
    kind: 'price_limit_market_bound',
    inputs: { distance: '5', highestPrice: '', lowestRate: '0', longestPeriod: '7' },
    created: { bound_min: '0.05', target_min: '0', longest_period: 7 },
    changed: {},
  },
])(
  '$kind: converts inputs to a request and back, and sends only changeable fields for running bots',
  ({ kind, inputs, created, changed }) => {
    const { confOf, changesOf, inputsOf } = strategies[kind];
    expect(confOf(inputs)).toEqual(created);
    expect(changesOf(inputs)).toEqual(changed);
    const isFilled = ([, value]: [string, unknown]) => value !== '';
    expect(Object.entries(inputsOf(created)).filter(isFilled)).toEqual(
      Object.entries(inputs).filter(isFilled),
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
