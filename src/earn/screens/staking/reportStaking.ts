import { earnKinds } from '@/earn/products/earnKinds';
import type { StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { report } from '@/network/report/analytics';

/** Tells which way money was sent, and whether it left before its time, of kinds that have events for it. */
export const reportStaking = (tag: StakingModuleTag, way: 'invest' | 'redeem', lockedUntil = 0) => {
  const event = earnKinds[tag].events?.[way === 'redeem' && lockedUntil >= now() ? 'leaveEarly' : way];
  if (event) report(event);
};
