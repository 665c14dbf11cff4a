import { OutdatedError } from '@/change/checks';
import { earnKinds, isLocked } from '@/earn/products/earnKinds';
import { feesOf } from '@/earn/products/leavingFees';
import { earnProduct } from '@/earn/products/questions';
import { extraRateOf } from '@/earn/staking/expectedInterest';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import type { Order } from './orders';

const yearlyOf = (tag: StakingModuleTag, product: EarnProduct): SafeDecimal =>
  new SafeDecimal(earnKinds[tag].yearlyRate(product) ?? Number.NaN).plus(
    extraRateOf(product, now())?.rate ?? 0,
  );

/**
 * Whether a rate has fallen by more than a tenth: those that nobody promises move by themselves. One that nobody tells any more
 * has, too; who saw none has lost nothing.
 */
export const hasFallen = (latest: Numeric, seen: Numeric): boolean => {
  const rate = new SafeDecimal(seen);
  return !rate.isNaN() && !rate.minus(rate.abs().times(0.1)).lessThanOrEqualTo(latest);
};

/** What is promised for a term holds to its last digit. A promise that nobody repeats is none. */
const paysLess = (tag: StakingModuleTag, seen: EarnProduct, latest: EarnProduct): boolean => {
  const [before, after] = [yearlyOf(tag, seen), yearlyOf(tag, latest)];
  return hasFallen(after, before) || (isLocked(tag, seen) && after.lessThan(before));
};

/** Out of a part that is offered no more, money can always leave. */
const hasOtherFees = (seen: EarnProduct, latest: EarnProduct | undefined): boolean =>
  latest !== undefined && JSON.stringify(feesOf(seen)) !== JSON.stringify(feesOf(latest));

/** The product of a line: itself, or one of its parts. */
const entryOf = (product: EarnProduct, id: string): EarnProduct | undefined =>
  [product, ...(product.composite_products ?? [])].find(({ product_id }) => product_id === id);

interface Move {
  tag: StakingModuleTag;
  /** As the sheet has shown it, with its parts. */
  seen: EarnProduct;
  /** Where money goes. */
  into?: readonly Order[];
  /** What it leaves. */
  outOf?: readonly Pick<Order, 'product_id'>[];
}

/** Stops where a product no longer pays, costs or locks as its user has read. One question tells of all its parts. */
export const checkAsShown = async ({ tag, seen, into = [], outOf = [] }: Move): Promise<void> => {
  const latest = await queries.fetch({ ...earnProduct(tag, seen.product_id), freshFor: 0 });
  const isOther = (
    orders: readonly Pick<Order, 'product_id'>[],
    isWorse: (before: EarnProduct, after?: EarnProduct) => boolean,
  ) =>
    orders.some(({ product_id: id }) => {
      const before = entryOf(seen, id);
      return before !== undefined && isWorse(before, entryOf(latest, id));
    });
  const hasOtherTerms = (before: EarnProduct, after?: EarnProduct) =>
    after === undefined || paysLess(tag, before, after) || !Object.is(before.lock_days, after.lock_days);
  if (isOther([...into, ...outOf], hasOtherFees) || isOther(into, hasOtherTerms)) throw new OutdatedError();
};
