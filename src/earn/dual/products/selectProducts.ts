import { isOpen } from '@/earn/dual/strategies/rules';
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

// The few products that a form shows around a price.

/** The columns of a list of products, and by which field each of them is sorted. */
export const COLUMNTITLE = {
  fixedPrice: 'strike',
  periodTime: 'expire_time',
  profitRatio: 'profitRatio',
  annualizedRate: 'annualizedRate',
} as const;

export type Candidate = Pick<DualProduct, 'product_id' | 'strike' | 'expire_time' | 'annualizedRate'>;
type Given = Numeric | undefined;
/** What is shown, and the id of the one that is proposed. Neither is there before all has been filled in. */
type Selection<Product> = [shown?: Product[], proposedId?: string];

const isMissing = (value: Given) => value === undefined || value === '' || value === 0;

/** As many as there is room for, the soonest first. */
const take = <Product extends Candidate>(products: readonly Product[], count: number) =>
  products.toSorted((a, b) => a.expire_time - b.expire_time).slice(0, Math.max(0, count));

const select = <Product extends Candidate>(
  products: readonly Product[] | undefined,
  [lowestRate, price, longestPeriod]: [Given, Given, Given],
  isSale: boolean,
): Selection<Product> => {
  if (!products || isMissing(lowestRate) || price === undefined || isMissing(price)) return [];
  const isNear = ({ strike }: Candidate) =>
    isSale
      ? new SafeDecimal(strike).greaterThanOrEqualTo(price)
      : new SafeDecimal(strike).lessThanOrEqualTo(price);
  const least = new SafeDecimal(lowestRate).div(100);
  const time = now();
  const fitting = products.filter(
    (product) =>
      isOpen(product) &&
      new SafeDecimal(product.annualizedRate).greaterThanOrEqualTo(least) &&
      (isMissing(longestPeriod) || Math.ceil((product.expire_time - time) / day) <= Number(longestPeriod)),
  );
  /** By strike, the nearest to the price first. */
  const sideOf = (side: readonly Product[]) =>
    [...new Set(side.map(({ strike }) => strike))]
      .toSorted((a, b) => Math.abs(Number(a) - Number(price)) - Math.abs(Number(b) - Number(price)))
      .map((strike) => side.filter((product) => product.strike === strike));
  const near = sideOf(fitting.filter(isNear));
  const far = sideOf(fitting.filter((product) => !isNear(product)));
  const nearCount = far.length ? ESGOODCOUNT : ESLISTCOUNT;
  const shown: Product[] = [];
  for (const [index, group] of near.entries())
    shown.push(...take(group, index ? nearCount - shown.length : LEVEL1COUNT));
  for (const group of far) shown.push(...take(group, ESLISTCOUNT - shown.length));
  const sorted = shown.toSorted(
    (a, b) => a.expire_time - b.expire_time || Number(b.annualizedRate) - Number(a.annualizedRate),
  );
  const propose = isSale ? selectDefaultTakeProfitProducts : selectDefaultProducts;
  return [sorted, propose(sorted, Number(price))];
};

/** For who wants to sell at a price: at most five products, those that sell there or higher first. */
export const filterTakeProfiteProducts = <Product extends Candidate>(
  products: readonly Product[] | undefined,
  lowestRate: Given,
  price: Given,
  longestPeriod: Given,
): Selection<Product> =>
  isMissing(longestPeriod) ? [] : select(products, [lowestRate, price, longestPeriod], true);

/** For who wants to buy at a price: at most five products, those that buy there or lower first. */
export const filterFixPriceProducts = <Product extends Candidate>(
  products: readonly Product[] | undefined,
  lowestRate: Given,
  price: Given,
  longestPeriod?: Given,
): Selection<Product> => select(products, [lowestRate, price, longestPeriod], false);
