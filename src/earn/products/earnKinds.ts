import type { PlainMessageId } from '@/base/texts/translate';
import { type EarnBalance, type EarnProduct, type ProductQuota, StakingModuleTag } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { earnPageNames, type ListedTag, tagsOn } from './earnTabPages';
import { fixedRateOf, lastDayRateOf, type YearlyRate } from './yearlyRates';

/** The user's holding of a product, and what they can still invest. Fields are undefined while loading; no holding is "0". */
export interface UserProduct {
  holding?: EarnBalance;
  quota?: Partial<ProductQuota>;
  /** Available balance in the coin of the product. */
  available?: Numeric;
}

export interface Limits {
  min: SafeDecimal;
  /** Infinite without a limit. NaN for redemptions while the holding is unknown. */
  max: SafeDecimal;
  /** Available balance, for investments only. Undefined while unknown. */
  available?: SafeDecimal;
  /** Marks limits of redemptions: the whole holding can always be redeemed, even below the minimum. */
  isRedemption?: boolean;
  /** For redemptions of a part: the minimum that must stay invested. Default: 0. */
  minRemainder?: SafeDecimal;
}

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
  limits: (product: EarnProduct, userProduct: UserProduct) => { invest: Limits; redeem: Limits };
  /** Quota if the server reports none, see `quotaOf`. Undefined if only the limits of the product apply then. */
  defaultQuota?: string;
  /** When money that is invested at `since` is unlocked, in milliseconds. Undefined for kinds without a term. */
  unlockTimeOf?: (product: EarnProduct, since: number) => number;
}

const smallest = (amounts: readonly (Numeric | undefined)[]) =>
  SafeDecimal.min(Infinity, ...amounts.filter((amount) => amount !== undefined));

/** Minimum investment; 0 if the server omits it. */
export const minAmountOf = ({ min_amount = '0' }: Pick<EarnProduct, 'min_amount'>) =>
  new SafeDecimal(min_amount);

const limits: EarnKind['limits'] = (product, { holding, quota, available }) => {
  const min = minAmountOf(product);
  const quotaLimit = smallest([
    quota?.user_quota_available,
    quota?.product_quota_available,
    product.max_amount,
  ]);
  return {
    invest: {
      min,
      max: quotaLimit.toDecimalPlaces(8),
      available: available === undefined ? undefined : new SafeDecimal(available),
    },
    redeem: {
      min: new SafeDecimal(0),
      max: new SafeDecimal(orNaN(holding?.amount)),
      isRedemption: true,
      minRemainder: min,
    },
  };
};

/** For kinds whose minimum also applies to redemptions. */
const limitsWithMinRedemption: EarnKind['limits'] = (...args) => {
  const { invest, redeem } = limits(...args);
  return { invest, redeem: { ...redeem, min: invest.min } };
};

const atEndOfTerm: EarnKind['unlockTimeOf'] = ({ lock_days }, since) => since + lock_days * day;

// Staking, flexible savings, arbitrage products and fixed deposits.
const { staking, fmFlexible, fsArbitrageV2, fixedDeposit } = StakingModuleTag;

const investLabels = { investLabel: 'fixed_deposit_invest', investAmount: 'earn_invest_amount' } as const;

/** Whether nothing can be invested now. Unknown limits don't count. */
export const hasNoCapacity = ({ min, max }: Limits): boolean => max.lessThanOrEqualTo(0) || max.lessThan(min);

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
    limits,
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
    limits,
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
