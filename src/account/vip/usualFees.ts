import { Constants } from '@/platform/build/constants';

/** What a user without a level pays, as parts of an order's value: reckoned with until their own rates are known. */
export const usualFees = Constants.isDunra
  ? { spot: '0.001', futures: { maker: '0.0002', taker: '0.0006' } }
  : { spot: '0.0005', futures: { maker: '0.0002', taker: '0.0005' } };
