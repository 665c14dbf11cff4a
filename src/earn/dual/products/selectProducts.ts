import { isStillOffered } from '@/earn/dual/strategies/rules';
import type { DualProduct } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  ESGOODCOUNT,
  ESLISTCOUNT,
  LEVEL1COUNT,
  selectDefaultProducts,
  selectDefaultTakeProfitProducts,
} from './chooseProduct';

// Selects the few products that a form shows around a price.

/** Columns of a product list, with the field that each one sorts by. */
export const COLUMNTITLE = {
  fixedPrice: 'strike',
  periodTime: 'expire_time',
  profitRatio: 'profitRatio',
  annualizedRate: 'annualizedRate',
} as const;

export type Candidate = Pick<DualProduct, 'product_id' | 'strike' | 'expire_time' | 'annualizedRate'>;
type InputValue = Numeric | undefined;
/** The products to show, and the id of the proposed one. Empty until all required inputs are filled in. */
type Selection<Product> = [shown?: Product[], proposedId?: string];

const isMissing = (value: InputValue) => value === undefined || value === '' || value === 0;

/** The first `count` products, soonest end first. */
const takeSoonest = <Product extends Candidate>(products: readonly Product[], count: number) =>
  products.toSorted((a, b) => a.expire_time - b.expire_time).slice(0, Math.max(0, count));

interface Criteria {
  /** Whether the products sell the base coin: their strikes should be at or above the price, otherwise at or below it. */
  isSale: boolean;
  /** Yearly rate, in percent. */
  lowestRate: InputValue;
  price: InputValue;
  /** Days. Without it, any term fits. */
  longestPeriod: InputValue;
}

const select = <Product extends Candidate>(
  products: readonly Product[] | undefined,
  { isSale, lowestRate, price, longestPeriod }: Criteria,
): Selection<Product> => {
  if (!products || isMissing(lowestRate) || price === undefined || isMissing(price)) return [];
  const reachesPrice = ({ strike }: Candidate) =>
    isSale
      ? new SafeDecimal(strike).greaterThanOrEqualTo(price)
      : new SafeDecimal(strike).lessThanOrEqualTo(price);
  const minRate = new SafeDecimal(lowestRate).div(100);
  const time = now();
  const isShortEnough = ({ expire_time }: Candidate) =>
    isMissing(longestPeriod) || Math.ceil((expire_time - time) / day) <= Number(longestPeriod);
  const candidates = products.filter(
    (product) =>
      isStillOffered(product) &&
      new SafeDecimal(product.annualizedRate).greaterThanOrEqualTo(minRate) &&
      isShortEnough(product),
  );
  /** Groups products by strike price, nearest to the price first. */
  const groupByStrike = (side: readonly Product[]) =>
    [...new Set(side.map(({ strike }) => strike))]
      .toSorted((a, b) => Math.abs(Number(a) - Number(price)) - Math.abs(Number(b) - Number(price)))
      .map((strike) => side.filter((product) => product.strike === strike));
  const preferred = groupByStrike(candidates.filter(reachesPrice));
  const otherSide = groupByStrike(candidates.filter((product) => !reachesPrice(product)));
  // ESLISTCOUNT limits the whole list, ESGOODCOUNT the products that reach the price, LEVEL1COUNT those with the nearest strike.
  // Leaves room for products on the other side of the price, if there are any.
  const preferredCount = otherSide.length ? ESGOODCOUNT : ESLISTCOUNT;
  const [nearest = [], ...fartherGroups] = preferred;
  const selectedProducts = takeSoonest(nearest, LEVEL1COUNT);
  for (const group of fartherGroups)
    selectedProducts.push(...takeSoonest(group, preferredCount - selectedProducts.length));
  for (const group of otherSide)
    selectedProducts.push(...takeSoonest(group, ESLISTCOUNT - selectedProducts.length));
  const sorted = selectedProducts.toSorted(
    (a, b) => a.expire_time - b.expire_time || Number(b.annualizedRate) - Number(a.annualizedRate),
  );
  const propose = isSale ? selectDefaultTakeProfitProducts : selectDefaultProducts;
  return [sorted, propose(sorted, Number(price))];
};

/** Up to five products for selling at a price. Strikes at or above it come first. Here, `longestPeriod` is required. */
export const filterTakeProfiteProducts = <Product extends Candidate>(
  products: readonly Product[] | undefined,
  lowestRate: InputValue,
  price: InputValue,
  longestPeriod: InputValue,
): Selection<Product> =>
  isMissing(longestPeriod) ? [] : select(products, { isSale: true, lowestRate, price, longestPeriod });

/** Up to five products for buying at a price. Strikes at or below it come first. `longestPeriod` is optional. */
export const filterFixPriceProducts = <Product extends Candidate>(
  products: readonly Product[] | undefined,
  lowestRate: InputValue,
  price: InputValue,
  longestPeriod?: InputValue,
): Selection<Product> => select(products, { isSale: false, lowestRate, price, longestPeriod });
