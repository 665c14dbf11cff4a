import { beforeEach, expect, test, vi } from 'vitest';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { start } from '@/earn/dual/products/productForTests';
import { day, hour } from '@/network/clock/spans';
import type { Inputs } from './fields';
import type { Candidate } from './rules';
import { strategies } from './strategies';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

const common = { annualizedRate: '0.2', expire_time: start + day };
/** A product that buys the base coin if the price falls to the strike. */
const buy = (strike: string, terms?: Partial<Candidate>): Candidate => ({
  dual_type: 'DUAL_CURRENCY',
  strike,
  ...common,
  ...terms,
});
/** A product that sells the base coin if the price rises to the strike. */
const sell = (strike: string): Candidate => ({ dual_type: 'DUAL_BASE', strike, ...common });
const endsIn = (remaining: number) => buy('1', { annualizedRate: '0', expire_time: start + remaining });

interface Limits {
  kind: DCAutoSubOrderType;
  inputs: Inputs;
  accepted: Candidate[];
  rejected: Candidate[];
}
const marketPrice = '100';
test.each<Limits>([
  {
    kind: 'cycle_buy',
    inputs: { buyPrice: '90', sellPrice: '110' },
    accepted: [buy('90'), sell('110')],
    rejected: [buy('91'), sell('109')],
  },
  // Without a `sellDistance`, all products for selling are accepted.
  {
    kind: 'adv_cycle_buy',
    inputs: { buyDistance: '5', highestPrice: '94' },
    accepted: [buy('94'), sell('101')],
    rejected: [buy('95')],
  },
  {
    kind: 'target_return',
    inputs: { rate: '20', floor: '20', ceiling: '20' },
    accepted: [buy('90', { annualizedRate: '0.2' })],
    rejected: [buy('90', { annualizedRate: '0.19' }), buy('90', { annualizedRate: '0.21' })],
  },
  {
    kind: 'price_limit',
    inputs: { price: '100' },
    accepted: [sell('100'), buy('100')],
    rejected: [sell('99'), buy('101')],
  },
  // `floor` and `ceiling` limit the distance from the market price.
  {
    kind: 'price_limit_bound',
    inputs: { distance: '10', floor: '8', ceiling: '12' },
    accepted: [sell('108'), buy('88')],
    rejected: [sell('107'), buy('87')],
  },
  {
    kind: 'price_limit_market_bound',
    inputs: { distance: '5' },
    accepted: [sell('105'), buy('95')],
    rejected: [sell('104'), buy('96')],
  },
  // Products close an hour before their end, and terms are rounded up: 7 days and 1 ms are too long.
  {
    kind: 'price_limit',
    inputs: { longestPeriod: '7' },
    accepted: [endsIn(hour), endsIn(7 * day)],
    rejected: [endsIn(hour - 1), endsIn(7 * day + 1)],
  },
])('$kind with $inputs accepts only products within the limits', ({ kind, inputs, accepted, rejected }) => {
  const fits = (product: Candidate) => strategies[kind].fits(product, inputs, marketPrice);
  expect(accepted.filter((product) => !fits(product))).toEqual([]);
  expect(rejected.filter(fits)).toEqual([]);
});

test('without a market price, all products found by the server are accepted', () => {
  const limits = { distance: '10', floor: '8', ceiling: '12' };
  expect(strategies.price_limit_bound.fits(sell('120'), limits, undefined)).toBe(true);
});
