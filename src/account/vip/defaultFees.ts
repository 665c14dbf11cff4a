import { Constants } from '@/platform/build/constants';

/**
 * Default fees as fractions of an order's value, used until the user's own are loaded. The sister edition (`isDunra`) has higher
 * ones.
 */
export const defaultFees = Constants.isDunra
  ? { spot: '0.001', futures: { maker: '0.0002', taker: '0.0006' } }
  : { spot: '0.0005', futures: { maker: '0.0002', taker: '0.0005' } };
