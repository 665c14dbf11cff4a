// Combines the simulated earn products with their coupons.

import type { ExchangeCore } from '../../exchange/core';
import { createCoupons } from './coupons';
import { createStaking } from './staking';

/** Staking and savings with their coupons. */
export const createEarn = (core: ExchangeCore) => {
  const coupons = createCoupons(core.events.now);
  return { coupons, staking: createStaking(core, coupons.boostOf) };
};
export type Earn = ReturnType<typeof createEarn>;
