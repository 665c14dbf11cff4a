import { beforeEach, expect, test, vi } from 'vitest';
import type { DualCoinType } from '@/earn/dual/terms';
import { day } from '@/network/clock/spans';
import { filterProduct } from './annualized';
import { offeredProducts } from './offeredProducts';
import { product, start } from './productForTests';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

/** Creates products from strikes and ten-day yields in percent. "95/1" is also the product's id. */
const listOf = (dual_type: DualCoinType, offers: string) =>
  offers.split(' ').map((product_id) => {
    const [strike = '', profit] = product_id.split('/');
    const base_profit = String(Number(profit) / 100);
    return filterProduct({
      ...product,
      product_id,
      dual_type,
      strike,
      base_profit,
      expire_time: start + 10 * day,
    });
  });
const terms = { lowestRate: '0', longestPeriod: '30' };

// The market price is 100. DUAL_CURRENCY buys the coin below it, DUAL_BASE sells it above. The order of `displayed` doesn't matter.
test.each([
  {
    // Target price: proposes the nearest strike that is at least as good, and also shows worse ones.
    kind: 'price_limit',
    side: 'DUAL_CURRENCY',
    inputs: { price: '94', ...terms },
    found: '95/1 90/1 85/1',
    displayed: '95/1 90/1 85/1',
    proposed: '90/1',
  },
  {
    // No strike reaches the target price.
    kind: 'price_limit',
    side: 'DUAL_BASE',
    inputs: { price: '120', ...terms },
    found: '105/1 110/1',
    displayed: '105/1 110/1',
    proposed: undefined,
  },
  {
    // Minimum distance from the market price: closer strikes are left out.
    kind: 'price_limit_market_bound',
    side: 'DUAL_BASE',
    inputs: { distance: '5', ...terms },
    found: '102/3 105/1 110/1',
    displayed: '105/1 110/1',
    proposed: '105/1',
  },
  {
    // A cycle bot starts with the first product in the server's order that buys at 92 or below.
    kind: 'cycle_buy',
    side: 'DUAL_CURRENCY',
    inputs: { buyPrice: '92' },
    found: '95/3 85/1 90/1',
    displayed: '85/1 90/1',
    proposed: '85/1',
  },
  {
    // Yearly rate: 1% in ten days is 36.5% a year, the nearest rate that reaches 30%.
    kind: 'target_return',
    side: 'DUAL_CURRENCY',
    inputs: { rate: '30' },
    found: '90/2 91/1 92/0.5 93/0.8',
    displayed: '91/1 93/0.8 92/0.5 90/2',
    proposed: '91/1',
  },
  {
    // Approximate distance from the market price: 107 is shown, too, but 109 is the nearest that is at least 8% away. 115 is above
    // the ceiling.
    kind: 'price_limit_bound',
    side: 'DUAL_BASE',
    inputs: { distance: '8', ceiling: '12' },
    found: '115/1 112/1 109/1 107/1',
    displayed: '109/1 107/1 112/1',
    proposed: '109/1',
  },
] as const)(
  'products offered for $kind, $side with $inputs',
  ({ kind, side, inputs, found, displayed, proposed }) => {
    const offer = offeredProducts({ kind, side, inputs, marketPrice: '100' }, listOf(side, found));
    expect(offer.displayedProducts.map(({ product_id }) => product_id).toSorted()).toEqual(
      displayed.split(' ').toSorted(),
    );
    expect(offer.proposedId).toBe(proposed);
    expect(
      offer.displayedProducts.some((one) => one.product_id === proposed && offer.missesTarget(one)),
    ).toBe(false);
  },
);

test.each(['price_limit_market_bound', 'price_limit_bound', 'adv_cycle_buy'] as const)(
  '%s: without a market price, shows all found products and proposes the first',
  (kind) => {
    const inputs = { distance: '5', floor: '3', buyDistance: '5', ...terms };
    const foundProducts = listOf('DUAL_CURRENCY', '90/1 95/1 85/1');
    const criteria = { kind, side: 'DUAL_CURRENCY', inputs, marketPrice: undefined } as const;
    const offer = offeredProducts(criteria, foundProducts);
    expect(offer).toMatchObject({ displayedProducts: foundProducts, proposedId: '90/1' });
  },
);

test('the full list contains all fitting products', () => {
  const offers = '95/1 94/1 93/1 92/1 91/1 90/1 89/0';
  const inputs = { price: '94', ...terms, lowestRate: '5' };
  const criteria = { kind: 'price_limit', side: 'DUAL_CURRENCY', inputs, marketPrice: '100' } as const;
  const { displayedProducts, otherProducts, missesTarget } = offeredProducts(
    criteria,
    listOf('DUAL_CURRENCY', offers),
  );
  // A purchase at 95 would be above the user's price of 94.
  expect(displayedProducts.filter(missesTarget).map(({ strike }) => strike)).toEqual(['95']);
  // At most five products are displayed first. The others are only in the full list.
  expect(displayedProducts).toHaveLength(5);
  const allStrikes = [...displayedProducts, ...otherProducts].map(({ strike }) => strike).toSorted();
  // The product for 89 pays no interest.
  expect(allStrikes).toEqual(['90', '91', '92', '93', '94', '95']);
});
