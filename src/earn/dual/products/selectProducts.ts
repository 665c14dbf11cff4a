import { isStillOffered } from '@/earn/dual/strategies/rules';
import type { DualProduct } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { selectDefaultProducts, selectDefaultTakeProfitProducts } from './chooseProduct';
import {
  ESGOODCOUNT as maxGoodProducts,
  ESLISTCOUNT as maxProducts,
  LEVEL1COUNT as maxNearestProducts,
} from './listLimits';

// A dual investment buys or sells a coin at a fixed price, its strike, if the market price has reached it at the end of the term.
// The user enters a target price, and the form shows a few products with strikes near it, which this file selects.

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
  /** Whether the products sell the base coin. Good strikes are then at or above the price, otherwise at or below it. */
  isSale: boolean;
  /** Yearly rate, in percent. */
  lowestRate: InputValue;
  price: InputValue;
  /** Days. Without it, any term fits. */
  longestPeriod: InputValue;
}

/** Products that are still offered, with at least the lowest rate and at most the longest period. */
const findCandidates = <Product extends Candidate>(
  products: readonly Product[],
  { lowestRate, longestPeriod }: { lowestRate: Numeric; longestPeriod: InputValue },
): Product[] => {
  const minRate = new SafeDecimal(lowestRate).div(100);
  const time = now();
  const isShortEnough = ({ expire_time }: Candidate) =>
    isMissing(longestPeriod) || Math.ceil((expire_time - time) / day) <= Number(longestPeriod);
  return products.filter(
    (product) =>
      isStillOffered(product) &&
      new SafeDecimal(product.annualizedRate).greaterThanOrEqualTo(minRate) &&
      isShortEnough(product),
  );
};

/** Groups products by strike, nearest to the price first. */
const groupByStrike = <Product extends Candidate>(products: readonly Product[], price: Numeric) =>
  [...new Set(products.map(({ strike }) => strike))]
    .toSorted((a, b) => Math.abs(Number(a) - Number(price)) - Math.abs(Number(b) - Number(price)))
    .map((strike) => products.filter((product) => product.strike === strike));

const select = <Product extends Candidate>(
  products: readonly Product[] | undefined,
  { isSale, lowestRate, price, longestPeriod }: Criteria,
): Selection<Product> => {
  if (!products || isMissing(lowestRate) || price === undefined || isMissing(price)) return [];
  const hasGoodStrike = ({ strike }: Candidate) =>
    isSale
      ? new SafeDecimal(strike).greaterThanOrEqualTo(price)
      : new SafeDecimal(strike).lessThanOrEqualTo(price);
  const candidates = findCandidates(products, { lowestRate, longestPeriod });
  const goodGroups = groupByStrike(candidates.filter(hasGoodStrike), price);
  const worseGroups = groupByStrike(
    candidates.filter((product) => !hasGoodStrike(product)),
    price,
  );
  // Leaves a place for a product with a worse strike, if there is any.
  const maxGood = worseGroups.length ? maxGoodProducts : maxProducts;
  const [nearest = [], ...fartherGroups] = goodGroups;
  const selectedProducts = takeSoonest(nearest, maxNearestProducts);
  for (const group of fartherGroups)
    selectedProducts.push(...takeSoonest(group, maxGood - selectedProducts.length));
  for (const group of worseGroups)
    selectedProducts.push(...takeSoonest(group, maxProducts - selectedProducts.length));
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
