import { defer, firstValueFrom, forkJoin, map, of } from 'rxjs';
import { expectUnchanged, isSame } from '@/change/precondition';
import { earnKinds, isLocked } from '@/earn/products/earnKinds';
import { earnProduct } from '@/earn/products/productQueries';
import { extraRateOf } from '@/earn/staking/expectedInterest';
import { runningStakes, type Stake, termAt } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import type { Order } from './orders';

const totalRateOf = (tag: StakingModuleTag, product: EarnProduct): SafeDecimal =>
  new SafeDecimal(earnKinds[tag].yearlyRate(product) ?? Number.NaN).plus(
    extraRateOf(product, now())?.rate ?? 0,
  );

/**
 * Whether a rate has dropped by more than a tenth; smaller changes are normal for variable rates. True if the latest rate is
 * missing, false if the displayed one was.
 */
export const hasRateDropped = (latest: Numeric, displayed: Numeric): boolean => {
  const displayedRate = new SafeDecimal(displayed);
  if (displayedRate.isNaN()) return false;
  const latestRate = new SafeDecimal(latest);
  const lowestAcceptable = displayedRate.minus(displayedRate.abs().times(0.1));
  return latestRate.isNaN() || latestRate.lessThan(lowestAcceptable);
};

/** For fixed terms any lower rate counts, for variable ones only a clear drop. */
const paysLess = (tag: StakingModuleTag, displayedProduct: EarnProduct, latest: EarnProduct): boolean => {
  const [displayedRate, latestRate] = [totalRateOf(tag, displayedProduct), totalRateOf(tag, latest)];
  if (hasRateDropped(latestRate, displayedRate)) return true;
  return isLocked(tag, displayedProduct) && latestRate.lessThan(displayedRate);
};

/** Terms other than the rate, which has to drop by some amount to count as worse. */
const termsOf = (product: EarnProduct) => ({
  days: product.lock_days,
  fees: product.redeem_fees,
  investedShare: product.aum_rate,
  reserve: product.external_management_fee_rate,
  paymentPeriod: product.profit_info?.profit_issue_duration,
});

const hasSameTerms = (displayedProduct: EarnProduct, latest: EarnProduct): boolean =>
  isSame(termsOf(displayedProduct), termsOf(latest));

/** Finds a product by id: the given product itself, or one of its parts. */
const findEntry = (product: EarnProduct, id: string): EarnProduct | undefined =>
  [product, ...(product.composite_products ?? [])].find(({ product_id }) => product_id === id);

interface MoneyMovement {
  tag: StakingModuleTag;
  /** The product as the form displayed it, with its parts. */
  displayedProduct: EarnProduct;
  investments?: readonly Order[];
  redemptions?: readonly Pick<Order, 'product_id'>[];
  /** The redeemed stake as displayed. If it was renewed in the meantime, it is locked again and costs a fee. */
  stake?: Stake;
}

/** Whether the terms of all ordered products are still acceptable. Each can be the displayed product, or a part of it. */
const areTermsAcceptable = (
  { tag, displayedProduct, investments = [], redemptions = [] }: MoneyMovement,
  latestProduct: EarnProduct,
): boolean => {
  const canRedeem = ({ product_id: id }: Pick<Order, 'product_id'>) => {
    const displayed = findEntry(displayedProduct, id);
    const latest = findEntry(latestProduct, id);
    // Products that are no longer offered can still be redeemed.
    if (!displayed || !latest) return true;
    return hasSameTerms(displayed, latest);
  };
  const canInvest = ({ product_id: id }: Order) => {
    const displayed = findEntry(displayedProduct, id);
    const latest = findEntry(latestProduct, id);
    if (!displayed) return true;
    // The product is no longer offered.
    if (!latest) return false;
    return hasSameTerms(displayed, latest) && !paysLess(tag, displayed, latest);
  };
  return redemptions.every(canRedeem) && investments.every(canInvest);
};

/** The latest state of a displayed stake. Undefined if it was redeemed, or if none was displayed. */
const latestStake = ({ tag, displayedProduct, stake }: MoneyMovement) =>
  stake
    ? defer(() => queries.fetch({ ...runningStakes(tag, displayedProduct), staleTime: 0 })).pipe(
        map((stakes) => stakes.find(({ txid }) => txid === stake.txid)),
        map((latest) => latest && termAt(latest, now())),
      )
    : of(undefined);

/**
 * Precondition for `change`: stops it if the product's terms have become worse since the form displayed them, or if the stake has
 * changed. One request returns the terms of all parts of a product.
 */
export const expectTermsUnchanged = (movement: MoneyMovement) =>
  expectUnchanged({
    displayed: { product: movement.displayedProduct, stake: movement.stake },
    load: () =>
      forkJoin({
        product: defer(() =>
          queries.fetch({
            ...earnProduct(movement.tag, movement.displayedProduct.product_id),
            staleTime: 0,
          }),
        ),
        stake: latestStake(movement),
      }),
    isStillAcceptable: (latest) =>
      areTermsAcceptable(movement, latest.product) && isSame(latest.stake, movement.stake),
  });

/** The same check for changes outside of earn, such as a transfer from a product to a card. Rejects if the terms are worse. */
export const checkDisplayedTerms = (movement: MoneyMovement): Promise<void> =>
  firstValueFrom(expectTermsUnchanged(movement).check());
