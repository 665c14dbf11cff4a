import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type EarnBalance, type EarnProduct, type ProductQuota, StakingModuleTag } from '../terms';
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

/** All in which the kinds of products differ as far as money goes. A kind is an entry, never a page. */
export interface EarnKind {
  tag: StakingModuleTag;
  yearlyRate: YearlyRate;
  limits: (product: EarnProduct, mine: Mine) => { invest: Limits; redeem: Limits };
  /** What it takes where the service tells no quota; left out where only the product's own limits hold then. */
  withoutQuota?: string;
  /** When money that goes in now is free again. */
  freeAt?: (product: EarnProduct, since: number) => number;
}

const day = 86_400_000;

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
  [staking]: { tag: staking, yearlyRate: rateOfTerm, limits, freeAt: atEndOfTerm },
  [fmFlexible]: { tag: fmFlexible, yearlyRate: rateOfLastDay, limits, withoutQuota: '0' },
  [fsArbitrageV2]: { tag: fsArbitrageV2, yearlyRate: rateOfLastDay, limits },
  [fixedDeposit]: { tag: fixedDeposit, yearlyRate: rateOfTerm, limits, freeAt: atEndOfTerm },
};

/** Whether money leaves a kind of product stake by stake. */
export const hasStakes = (tag: StakingModuleTag): boolean => earnKinds[tag].freeAt !== undefined;

/** Whether money that goes in is locked. A term that nobody tells is one all the same. */
export const isLocked = (tag: StakingModuleTag, { lock_days }: Pick<EarnProduct, 'lock_days'>): boolean =>
  hasStakes(tag) && lock_days !== 0;
