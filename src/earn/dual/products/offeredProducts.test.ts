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

// The market price is 100. DUAL_CURRENCY buys the coin below it, DUAL_BASE sells it above. Rows end with the found products, the
// displayed ones (in any order), and the proposed one.
test.each([
  // Proposes the nearest strike that is at least as good, and shows some near it.
  ['price_limit', 'DUAL_CURRENCY', { price: '94', ...terms }, '95/1 90/1 85/1', '95/1 90/1 85/1', '90/1'],
  // No strike reaches the target of 120.
  ['price_limit', 'DUAL_BASE', { price: '120', ...terms }, '105/1 110/1', '105/1 110/1', undefined],
  // Strikes closer to the market price than requested are left out.
  [
    'price_limit_market_bound',
    'DUAL_BASE',
    { distance: '5', ...terms },
    '102/3 105/1 110/1',
    '105/1 110/1',
    '105/1',
  ],
  // A cycle bot starts with the first product in the server's order that buys at 92 or below.
  ['cycle_buy', 'DUAL_CURRENCY', { buyPrice: '92' }, '95/3 85/1 90/1', '85/1 90/1', '85/1'],
  // 1% in ten days is 36.5% a year, the nearest rate that reaches 30%.
  [
    'target_return',
    'DUAL_CURRENCY',
    { rate: '30' },
    '90/2 91/1 92/0.5 93/0.8',
    '91/1 93/0.8 92/0.5 90/2',
    '91/1',
  ],
  // The distance is a target here, so 107 is shown, too. 115 is above the ceiling of 12%. Of the others, 109 is the nearest that
  // is at least 8% away.
  [
    'price_limit_bound',
    'DUAL_BASE',
    { distance: '8', ceiling: '12' },
    '115/1 112/1 109/1 107/1',
    '109/1 107/1 112/1',
    '109/1',
  ],
] as const)(
  'products offered for %s, %s with %o',
  (kind, side, inputs, offers, displayedProducts, proposed) => {
    const offer = offeredProducts({ kind, side, inputs, price: '100' }, listOf(side, offers));
    expect(offer.displayedProducts.map(({ product_id }) => product_id).toSorted()).toEqual(
      displayedProducts.split(' ').toSorted(),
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
    const offer = offeredProducts({ kind, side: 'DUAL_CURRENCY', inputs, price: undefined }, foundProducts);
    expect(offer).toMatchObject({ displayedProducts: foundProducts, proposedId: '90/1' });
  },
);

test('the full list contains all fitting products', () => {
  const offers = '95/1 94/1 93/1 92/1 91/1 90/1 89/0';
  const inputs = { price: '94', ...terms, lowestRate: '5' };
  const criteria = { kind: 'price_limit', side: 'DUAL_CURRENCY', inputs, price: '100' } as const;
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
