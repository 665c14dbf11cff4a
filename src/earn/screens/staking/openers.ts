import { openLazySheet } from '@/component/sheet/openLazySheet';
import { earnKinds } from '@/earn/products/earnKinds';
import type { Stake } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';

interface Money {
  tag: StakingModuleTag;
  product: EarnProduct;
  amount: string;
  /** It is on its way, or may be. */
  onConfirmed: () => void;
}

/** Says until when money will be locked, and asks for it. */
export const openLock = (money: Money) =>
  openLazySheet(() => import('./FMStakingConfirmView'), money, earnKinds[money.tag].isLent ? 580 : 470);

/** Says what it costs to take money out before its time. */
export const openLeaveEarly = (money: Money & { stake: Stake }) =>
  openLazySheet(() => import('./LeaveEarlySheet'), money, 440);

export const openTermSettings = (subject: Pick<Money, 'tag' | 'product'>) =>
  openLazySheet(() => import('./FMStakingSettingView'), subject, 480);
