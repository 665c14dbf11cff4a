import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { Stake } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';

interface Transaction {
  tag: StakingModuleTag;
  product: EarnProduct;
  amount: string;
  /** Called when the request was accepted, or may have been. */
  onConfirmed: () => void;
}

/** Opens the confirmation of an investment with a term. */
export const openLockConfirmation = (
  transaction: Transaction & { repeat: boolean; onRepeat: (repeat: boolean) => void },
) => openLazySheet(() => import('./FMStakingConfirmView'), transaction);

/** Opens the confirmation of an early redemption. */
export const openEarlyRedemption = (transaction: Transaction & { stake: Stake }) =>
  openLazySheet(() => import('./EarlyRedemptionSheet'), transaction);

/** Opens the settings that renew stakes at the end of their term. */
export const openTermSettings = (subject: Pick<Transaction, 'tag' | 'product'>) =>
  openLazySheet(() => import('./FMStakingSettingView'), subject);
