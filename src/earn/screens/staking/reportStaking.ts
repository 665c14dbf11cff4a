import { now } from '@/network/clock/now';
import { report } from '@/network/report/analytics';
import { StakingModuleTag } from '../../terms';

/** Tells which way money of staking products was sent, and whether it left before its time. */
export const reportStaking = (tag: StakingModuleTag, way: 'invest' | 'redeem', lockedUntil = 0) => {
  if (tag !== StakingModuleTag.staking) return;
  if (way === 'invest') report('velkor_staking_CpledgeClick');
  else report(lockedUntil < now() ? 'velkor_staking_CredemptionClick' : 'velkor_staking_EredemptionClick');
};
