import type { PlainMessageId } from '@/base/texts/translate';
import { type EarnBalance, type EarnProduct, type ProductQuota, StakingModuleTag } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { earnPageNames, type ListedTag, tagsOn } from './earnOrder';
import { rateOfLastDay, rateOfTerm, type YearlyRate } from './yearlyRates';

/** What of a product is the user's. Each part is missing until it is known; nothing held is "0". */
export interface Mine {
  holding?: EarnBalance;
  quota?: Partial<ProductQuota>;
  /** What the user can spend of the product's coin. */
  available?: Numeric;
}

export interface Limits {
  min: SafeDecimal;
  /** Infinite where nothing limits it. */
  max: SafeDecimal;
  /** Of investments: what the user can spend; nothing until that is known. */
  available?: SafeDecimal;
  /** Of redemptions: all that is there can always leave, be it below the minimum. */
  isHolding?: boolean;
}

/** What is reported of a kind: taps on the way in and out, and money that moves. */
type EarnEvent = 'openInvest' | 'openRedeem' | 'invest' | 'redeem' | 'leaveEarly' | 'coupon';

/** All in which the kinds of products differ, but for the looks of their page. A kind is an entry, never a page. */
export interface EarnKind {
  tag: StakingModuleTag;
  /** Its name among the savings, which share a page. */
  savings?: PlainMessageId;
  /** The name of the list of its coupons, where there are any. */
  coupons?: PlainMessageId;
  /** What putting money in is called, without and with the amount. */
  investWord: PlainMessageId;
  investAmount: 'earn_stake_amount' | 'earn_invest_amount';
  /** Money that was lent has to be called back first: this says so. */
  onItsWay?: PlainMessageId;
  events?: { readonly [Event in EarnEvent]?: string };
  /** All take the same coin: they go by names of their own. */
  isNamed?: true;
  /** Some are made of others, with which they are asked for. */
  hasPortfolios?: true;
  /** The exchange says whether the last rate stands for it, or the next one. */
  hasNextRate?: true;
  /** Leaving may cost something, which is read before money goes in. */
  isConfirmed?: true;
  /** Money comes back as it stands, and at once. */
  isFree?: true;
  /** An outside exchange lends it on: its user agrees to that, and it sells out. */
  isLent?: true;
  yearlyRate: YearlyRate;
  limits: (product: EarnProduct, mine: Mine) => { invest: Limits; redeem: Limits };
  /** What it takes where the service tells no quota; left out where only the product's own limits hold then. */
  withoutQuota?: string;
  /** When money that goes in now is free again. */
  freeAt?: (product: EarnProduct, since: number) => number;
}

const smallest = (amounts: readonly (Numeric | undefined)[]) =>
  SafeDecimal.min(Infinity, ...amounts.filter((amount) => amount !== undefined));

/** What a product takes at least: one that tells nothing of it takes any amount. */
export const minAmountOf = ({ min_amount = '0' }: Pick<EarnProduct, 'min_amount'>) =>
  new SafeDecimal(min_amount);

const limits: EarnKind['limits'] = (product, { holding, quota, available }) => {
  const min = minAmountOf(product);
  const room = smallest([quota?.user_quota_available, quota?.product_quota_available, product.max_amount]);
  return {
    invest: {
      min,
      max: room.toDecimalPlaces(8),
      available: available === undefined ? undefined : new SafeDecimal(available),
    },
    redeem: { min, max: new SafeDecimal(orNaN(holding?.amount)), isHolding: true },
  };
};

const atEndOfTerm: EarnKind['freeAt'] = ({ lock_days }, since) => since + lock_days * day;

const { staking, fmFlexible, fsArbitrageV2, fixedDeposit } = StakingModuleTag;

const invested = { investWord: 'fixed_deposit_invest', investAmount: 'earn_invest_amount' } as const;

/** Whether nothing can be put in right now. A limit that isn't told closes nothing. */
export const isFull = ({ min, max }: Limits): boolean => max.lessThanOrEqualTo(0) || max.lessThan(min);

/** Where a kind is listed stands in `earnOrder`. */
export const earnKinds: Record<ListedTag, EarnKind> = {
  [staking]: {
    tag: staking,
    investWord: 'fm_staking_dialog_title',
    investAmount: 'earn_stake_amount',
    events: {
      invest: 'velkor_staking_CpledgeClick',
      redeem: 'velkor_staking_CredemptionClick',
      leaveEarly: 'velkor_staking_EredemptionClick',
    },
    yearlyRate: rateOfTerm,
    limits,
    freeAt: atEndOfTerm,
  },
  [fsArbitrageV2]: {
    tag: fsArbitrageV2,
    coupons: 'earn_coupons_arbitrage',
    ...invested,
    events: { openInvest: 'velkor_staking_pledgeClick', openRedeem: 'velkor_staking_redemptionClick' },
    isNamed: true,
    hasPortfolios: true,
    hasNextRate: true,
    isConfirmed: true,
    yearlyRate: rateOfLastDay,
    limits,
  },
  [fmFlexible]: {
    tag: fmFlexible,
    savings: 'arbitrage_current_product',
    coupons: 'earn_coupons_savings',
    ...invested,
    events: { coupon: 'arbtriage_product_ok' },
    isFree: true,
    yearlyRate: rateOfLastDay,
    limits,
    withoutQuota: '0',
  },
  [fixedDeposit]: {
    tag: fixedDeposit,
    savings: 'arbitrage_fixed_product',
    ...invested,
    onItsWay: 'earn_redeem_on_its_way',
    isLent: true,
    yearlyRate: rateOfTerm,
    limits,
    freeAt: atEndOfTerm,
  },
};

const allKinds = earnPageNames.flatMap(tagsOn).map((tag) => earnKinds[tag]);

/** Whether a product takes nothing more from anybody. Of one that is made of others, only they can tell. */
export const isSoldOut = (product: EarnProduct, quota: Mine['quota']): boolean =>
  !product.composite_products?.length &&
  isFull({
    min: minAmountOf(product),
    max: new SafeDecimal(quota?.product_quota_available ?? Infinity),
  });

/** The kinds that share the page of savings. */
export const savings = allKinds.flatMap(({ tag, savings: title }) => (title ? [{ tag, title }] : []));

/** The kinds for which there are coupons. */
export const raisable = allKinds.flatMap(({ tag, coupons }) => (coupons ? [{ tag, title: coupons }] : []));

/** Whether money leaves a kind of product stake by stake. */
export const hasStakes = (tag: StakingModuleTag): boolean => earnKinds[tag].freeAt !== undefined;

/** Whether money that goes in is locked. A term that nobody tells is one all the same. */
export const isLocked = (tag: StakingModuleTag, { lock_days }: Pick<EarnProduct, 'lock_days'>): boolean =>
  hasStakes(tag) && lock_days !== 0;
