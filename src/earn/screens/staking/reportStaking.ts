import { earnKinds } from '@/earn/products/earnKinds';
import type { StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { report } from '@/network/report/analytics';

/** Reports a transaction to analytics, for kinds of products that have such events. */
export const reportStaking = (tag: StakingModuleTag, way: 'invest' | 'redeem', lockedUntil = 0) => {
  const event = earnKinds[tag].events?.[way === 'redeem' && lockedUntil >= now() ? 'leaveEarly' : way];
  if (event) report(event);
};
