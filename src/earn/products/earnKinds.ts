import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type BonusCoupon,
  type EarnBalance,
  type EarnProduct,
  type ProductQuota,
  StakingModuleTag,
} from '../terms';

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

/** All in which the kinds of products differ as far as money goes. A kind is an entry, never a page. */
export interface EarnKind {
  tag: StakingModuleTag;
  /** A fraction; nothing when unknown. */
  yearlyRate: (product: EarnProduct, coupon?: BonusCoupon) => SafeDecimal | undefined;
  limits: (product: EarnProduct, mine: Mine) => { invest: Limits; redeem: Limits };
  /** What it takes where the service tells no quota; left out where only the product's own limits hold then. */
  withoutQuota?: string;
  /** When money that goes in now is free again. */
  freeAt?: (product: EarnProduct, since: number) => number;
}

const day = 86_400_000;

/** A coupon adds to what is earned: it makes no loss greater. */
export const withBonus = (rate: SafeDecimal, coupon?: BonusCoupon) =>
  coupon && rate.greaterThan(0) ? rate.times(new SafeDecimal(coupon.bonus_rate).plus(1)) : rate;

/** Rates that travel as fractions. */
const fraction: EarnKind['yearlyRate'] = ({ apr }, coupon) =>
  apr === undefined ? undefined : withBonus(new SafeDecimal(apr), coupon);

/** What the last day has brought, which travels in percent; 0 says that it isn't known. Parts of others have it elsewhere. */
const percent: EarnKind['yearlyRate'] = ({ twenty_four_hour_apr, public_lending_apr }, coupon) => {
  const rate = new SafeDecimal(twenty_four_hour_apr ?? public_lending_apr?.one_day_avg_apr);
  return rate.isZero() ? undefined : withBonus(rate.div(100), coupon);
};

const smallest = (amounts: readonly (Numeric | undefined)[]) =>
  SafeDecimal.min(Infinity, ...amounts.filter((amount) => amount !== undefined));

const limits: EarnKind['limits'] = ({ min_amount, max_amount }, { holding, quota, available }) => {
  const min = new SafeDecimal(min_amount);
  const room = smallest([quota?.user_quota_available, quota?.product_quota_available, max_amount]);
  return {
    invest: {
      min,
      max: room.toDecimalPlaces(8),
      available: available === undefined ? undefined : new SafeDecimal(available),
    },
    redeem: { min, max: new SafeDecimal(holding?.amount), isHolding: true },
  };
};

const atEndOfTerm: EarnKind['freeAt'] = ({ lock_days }, since) => since + lock_days * day;

const { staking, fmFlexible, fsArbitrageV2, fixedDeposit } = StakingModuleTag;

export const earnKinds: Record<StakingModuleTag, EarnKind> = {
  [staking]: { tag: staking, yearlyRate: fraction, limits, freeAt: atEndOfTerm },
  [fmFlexible]: { tag: fmFlexible, yearlyRate: percent, limits, withoutQuota: '0' },
  [fsArbitrageV2]: { tag: fsArbitrageV2, yearlyRate: percent, limits },
  [fixedDeposit]: { tag: fixedDeposit, yearlyRate: fraction, limits, freeAt: atEndOfTerm },
};
