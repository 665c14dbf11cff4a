import type { PlainMessageId } from '@/base/texts/translate';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type FindLimits,
  hasNoCapacity,
  limitsOf,
  limitsWithMinRedemption,
  minAmountOf,
  type UserProduct,
} from './amountLimits';
import { earnPageNames, type ListedTag, tagsOn } from './earnTabPages';
import { fixedRateOf, lastDayRateOf, type YearlyRate } from './yearlyRates';

/**
 * Analytics events of a kind. `openInvest` and `openRedeem` report the tap that opens the form, the others the change itself.
 * `leaveEarly` is a redemption before the end of the term, `coupon` the use of a coupon.
 */
type EarnEvent = 'openInvest' | 'openRedeem' | 'invest' | 'redeem' | 'leaveEarly' | 'coupon';

/** Differences between the kinds of earn products. Their appearance is defined in `screens/product`. */
export interface EarnKind {
  tag: StakingModuleTag;
  /** Title on the savings page, which several kinds share. */
  savingsTitle?: PlainMessageId;
  /** Title of the list of coupons, if the kind has any. */
  couponsTitle?: PlainMessageId;
  /** Labels for investing, without and with an amount. */
  investLabel: PlainMessageId;
  investAmount: 'earn_stake_amount' | 'earn_invest_amount';
  /** Message after a redemption, if lent money has to be recalled first. */
  redemptionPendingText?: PlainMessageId;
  events?: { readonly [Event in EarnEvent]?: string };
  /** All products have the same coin, so they are shown with their names. */
  hasNamedProducts?: true;
  /** Whether some products are portfolios, which spread the money over other products. */
  hasPortfolios?: true;
  /** Whether a server setting selects the rate to show: that of the last day, or the expected one. */
  hasExpectedRate?: true;
  /** Whether the user confirms the redemption fees before investing. */
  needsFeeConfirmation?: true;
  /** Whether redemptions are paid out immediately and in full. */
  hasInstantRedemption?: true;
  /** Whether the money is lent through an external exchange, which the user has to accept. */
  isLent?: true;
  yearlyRate: YearlyRate;
  /** How much the user can invest and redeem. */
  limits: FindLimits;
  /**
   * What can still be invested if the server reports no quota for a product. "0" means that it is sold out. Without a default, only
   * the limits in the product's record apply.
   */
  defaultQuota?: string;
  /** When money that is invested at `since` is unlocked, in milliseconds. Undefined for kinds without a term. */
  unlockTimeOf?: (product: EarnProduct, since: number) => number;
}

const atEndOfTerm: EarnKind['unlockTimeOf'] = ({ lock_days }, since) => since + lock_days * day;

// Staking, flexible savings, arbitrage products and fixed deposits.
const { staking, fmFlexible, fsArbitrageV2, fixedDeposit } = StakingModuleTag;

const investLabels = { investLabel: 'fixed_deposit_invest', investAmount: 'earn_invest_amount' } as const;

/** Their order is defined in `earnTabPages`. */
export const earnKinds: Record<ListedTag, EarnKind> = {
  [staking]: {
    tag: staking,
    investLabel: 'fm_staking_dialog_title',
    investAmount: 'earn_stake_amount',
    events: {
      invest: 'velkor_staking_CpledgeClick',
      redeem: 'velkor_staking_CredemptionClick',
      leaveEarly: 'velkor_staking_EredemptionClick',
    },
    yearlyRate: fixedRateOf,
    limits: limitsOf,
    unlockTimeOf: atEndOfTerm,
  },
  [fsArbitrageV2]: {
    tag: fsArbitrageV2,
    couponsTitle: 'earn_coupons_arbitrage',
    ...investLabels,
    events: { openInvest: 'velkor_staking_pledgeClick', openRedeem: 'velkor_staking_redemptionClick' },
    hasNamedProducts: true,
    hasPortfolios: true,
    hasExpectedRate: true,
    needsFeeConfirmation: true,
    yearlyRate: lastDayRateOf,
    limits: limitsOf,
  },
  [fmFlexible]: {
    tag: fmFlexible,
    savingsTitle: 'arbitrage_current_product',
    couponsTitle: 'earn_coupons_savings',
    ...investLabels,
    events: { coupon: 'arbtriage_product_ok' },
    hasInstantRedemption: true,
    yearlyRate: lastDayRateOf,
    limits: limitsWithMinRedemption,
    defaultQuota: '0',
  },
  [fixedDeposit]: {
    tag: fixedDeposit,
    savingsTitle: 'arbitrage_fixed_product',
    ...investLabels,
    redemptionPendingText: 'earn_redeem_on_its_way',
    isLent: true,
    yearlyRate: fixedRateOf,
    limits: limitsWithMinRedemption,
    unlockTimeOf: atEndOfTerm,
  },
};

const allKinds = earnPageNames.flatMap(tagsOn).map((tag) => earnKinds[tag]);

/** Whether the product is sold out for all users. False for portfolios, as that depends on their parts. */
export const isSoldOut = (product: EarnProduct, quota: UserProduct['quota']): boolean =>
  !product.composite_products?.length &&
  hasNoCapacity({
    min: minAmountOf(product),
    max: new SafeDecimal(quota?.product_quota_available ?? Infinity),
  });

/** Kinds that share the savings page. */
export const savingsKinds = allKinds.flatMap(({ tag, savingsTitle: title }) =>
  title ? [{ tag, title }] : [],
);

/** Kinds with coupons. */
export const kindsWithCoupons = allKinds.flatMap(({ tag, couponsTitle: title }) =>
  title ? [{ tag, title }] : [],
);

/** Whether each stake of this kind is redeemed separately, as it has its own term. */
export const hasStakes = (tag: StakingModuleTag): boolean => earnKinds[tag].unlockTimeOf !== undefined;

/** Whether an investment is locked. True if the length of its term is unknown. */
export const isLocked = (tag: StakingModuleTag, { lock_days }: Pick<EarnProduct, 'lock_days'>): boolean =>
  hasStakes(tag) && lock_days !== 0;
