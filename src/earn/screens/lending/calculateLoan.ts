import type { SLendOffers, SLendProduct } from '@/earn/lending/StructuredLendApi';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Terms {
  /** Undefined while loading. */
  product?: SLendProduct;
  /** Two loan-to-value ratios: for the initial loan, and for the liquidation of the collateral. */
  rule?: SLendOffers['modeRules'][number];
  /** Amount of the collateral. Undefined unless it is valid. */
  collateral: string | undefined;
}

/** Amounts of a new loan. Each is undefined if the server omits a number that it depends on. */
export const calculateLoan = ({ product, rule, collateral }: Terms) => {
  const { price, apr, term_days: days } = product ?? {};
  const { loan_ratio: loanRatio, closeout_ratio: closeoutRatio } = rule ?? {};
  const loan =
    collateral !== undefined && price && loanRatio
      ? new SafeDecimal(collateral).times(price).times(loanRatio).toFixed()
      : undefined;
  /** Interest of a day as a share of the loan. */
  const dailyShare = apr ? new SafeDecimal(apr).div(365) : undefined;
  const interest = loan && days ? dailyShare?.times(loan).times(days).toFixed() : undefined;
  // The collateral is liquidated when the debt reaches `closeoutRatio` of its value. Interest of the first day is owed at once.
  const closeoutPrice =
    price && loanRatio && closeoutRatio && dailyShare
      ? new SafeDecimal(price)
          .times(loanRatio)
          .times(dailyShare.plus(1))
          .div(closeoutRatio)
          .toSignificantDigits(6)
          .toFixed()
      : undefined;
  return { loan, interest, closeoutPrice };
};
