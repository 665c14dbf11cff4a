import { earnKinds } from '@/earn/products/earnKinds';
import type { StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { report } from '@/network/report/analytics';

/** Reports a transaction to analytics, for kinds of products that have such events. */
export const reportStaking = (tag: StakingModuleTag, operation: 'invest' | 'redeem', lockedUntil = 0) => {
  const event =
    earnKinds[tag].events?.[operation === 'redeem' && lockedUntil >= now() ? 'leaveEarly' : operation];
  if (event) report(event);
};
