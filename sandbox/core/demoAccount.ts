// Contains the keys of the simulated exchange's demo account.

export const demoUserId = '10000001';

/** Tokens and signing secrets of the demo account. `TradingTokens` in the app's `TradeDependency.ts` explains their use. */
export const demoAccount = {
  awsToken: 'demo.eyJkYXRhIjp7fX0.access',
  tradingToken: 'demo-spot-token',
  swapToken: 'demo-swap-token',
  traderToken: 'demo-trader-token',
  apiSecret: 'demo-spot-secret',
  traderApiSecret: 'demo-trader-secret',
  swapApiSecret: 'demo-swap-secret',
};

/** Signs the header "X-Signature", which shows that a request comes from an unmodified app. */
export const environmentSecret = 'demo-environment-secret';
