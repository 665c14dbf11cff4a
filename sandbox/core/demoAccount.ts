export const demoId = '10000001';

/** The account that the sandbox starts with: its tokens, and the secrets that sign for them. */
export const demoAccount = {
  awsToken: 'demo.eyJkYXRhIjp7fX0.access',
  tradingToken: 'demo-spot-token',
  swapToken: 'demo-swap-token',
  traderToken: 'demo-trader-token',
  apiSecret: 'demo-spot-secret',
  traderApiSecret: 'demo-trader-secret',
  swapApiSecret: 'demo-swap-secret',
};

/** Signs what comes from an untouched app on an untouched phone. */
export const environmentSecret = 'demo-environment-secret';
