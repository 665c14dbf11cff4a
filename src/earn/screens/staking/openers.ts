import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { Stake } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';

interface Money {
  tag: StakingModuleTag;
  product: EarnProduct;
  amount: string;
  /** Called when the request was accepted, or may have been. */
  onConfirmed: () => void;
}

/** Opens the confirmation of an investment with a term. */
export const openLockConfirmation = (money: Money) =>
  openLazySheet(() => import('./FMStakingConfirmView'), money);

/** Opens the confirmation of an early redemption. */
export const openEarlyRedemption = (money: Money & { stake: Stake }) =>
  openLazySheet(() => import('./EarlyRedemptionSheet'), money);

export const openTermSettings = (subject: Pick<Money, 'tag' | 'product'>) =>
  openLazySheet(() => import('./FMStakingSettingView'), subject);
