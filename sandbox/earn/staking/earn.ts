import type { Core } from '../../exchange/core';
import { createCoupons } from './coupons';
import { createStaking } from './staking';

/** Staking and savings with their coupons. */
export const createEarn = (core: Core) => {
  const coupons = createCoupons(core.events.now);
  return { coupons, staking: createStaking(core, coupons.boostOf) };
};
export type Earn = ReturnType<typeof createEarn>;
