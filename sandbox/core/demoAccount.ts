export const demoUserId = '10000001';

/** Tokens and signing secrets of the demo account. */
export const demoAccount = {
  awsToken: 'demo.eyJkYXRhIjp7fX0.access',
  tradingToken: 'demo-spot-token',
  swapToken: 'demo-swap-token',
  traderToken: 'demo-trader-token',
  apiSecret: 'demo-spot-secret',
  traderApiSecret: 'demo-trader-secret',
  swapApiSecret: 'demo-swap-secret',
};

/** Secret for signatures of unmodified apps and devices. */
export const environmentSecret = 'demo-environment-secret';
