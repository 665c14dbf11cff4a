import { defer, firstValueFrom } from 'rxjs';
import { expectUnchanged } from '@/change/precondition';
import { earnKinds, isLocked } from '@/earn/products/earnKinds';
import { earnProduct } from '@/earn/products/productQueries';
import { feesOf } from '@/earn/products/redemptionFees';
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
 * Whether a rate has dropped by more than a tenth; smaller changes are normal for variable rates. True if the latest rate is
 * missing, false if the user saw none.
 */
export const hasRateDropped = (latest: Numeric, seen: Numeric): boolean => {
  const rate = new SafeDecimal(seen);
  return !rate.isNaN() && !rate.minus(rate.abs().times(0.1)).lessThanOrEqualTo(latest);
};

/** For fixed terms any lower rate counts, for variable ones only a clear drop. */
const paysLess = (tag: StakingModuleTag, seen: EarnProduct, latest: EarnProduct): boolean => {
  const [before, after] = [yearlyOf(tag, seen), yearlyOf(tag, latest)];
  return hasRateDropped(after, before) || (isLocked(tag, seen) && after.lessThan(before));
};

/** Products that are no longer offered can always be redeemed. */
const hasOtherFees = (seen: EarnProduct, latest: EarnProduct | undefined): boolean =>
  latest !== undefined && JSON.stringify(feesOf(seen)) !== JSON.stringify(feesOf(latest));

/** A product by id: the product itself, or one of its parts. */
const entryOf = (product: EarnProduct, id: string): EarnProduct | undefined =>
  [product, ...(product.composite_products ?? [])].find(({ product_id }) => product_id === id);

interface MoneyMovement {
  tag: StakingModuleTag;
  /** The product as shown on the sheet, with its parts. */
  seen: EarnProduct;
  /** Investments. */
  into?: readonly Order[];
  /** Redemptions. */
  outOf?: readonly Pick<Order, 'product_id'>[];
}

/** Whether a product still pays, costs and locks as the form displayed it. */
const hasSameTerms = ({ tag, seen, into = [], outOf = [] }: MoneyMovement, latest: EarnProduct): boolean => {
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
  return !isOther([...into, ...outOf], hasOtherFees) && !isOther(into, hasOtherTerms);
};

/** One request returns the terms of all parts of a product. */
export const expectTermsUnchanged = (move: MoneyMovement) =>
  expectUnchanged({
    displayed: move.seen,
    load: () => defer(() => queries.fetch({ ...earnProduct(move.tag, move.seen.product_id), staleTime: 0 })),
    isStillAcceptable: (latest) => hasSameTerms(move, latest),
  });

export const checkShownTerms = (move: MoneyMovement): Promise<void> =>
  firstValueFrom(expectTermsUnchanged(move).check());
