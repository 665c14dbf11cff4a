// Creates the headers with which tests sign in to the simulated exchange.

import { signatureOf } from '../account/traderOf';
import { demoAccount } from '../core/demoAccount';
import { findContract } from './findContract';

const { awsToken, tradingToken, swapToken, traderToken, apiSecret } = demoAccount;
// Combined tokens have fixed positions: access, spot, swap and trader.
const tokens: Record<string, string> = {
  Spot: tradingToken,
  Trader: traderToken,
  AccessAndSpot: `${awsToken}|${tradingToken}||`,
  AccessAndTrader: `${awsToken}|||${traderToken}`,
  FullToken: `${awsToken}|${tradingToken}|${swapToken}|${traderToken}`,
};

/**
 * Headers that authenticate a test request as the demo user, in the form that its path requires. `path` has no leading slash,
 * such as "TRADE_HOST/orders/".
 */
export const demoAuthHeaders = (method: string, path: string, body = ''): Record<string, string> => {
  // Such as "Access", "AccessAndSpot without Bearer" or "Trader signed".
  const [proof = ''] = findContract(`${method} ${path.split('?', 1)[0]}`)?.tokens ?? [];
  const [kind = ''] = proof.split(' ', 1);
  const Authorization = `${proof.includes('without Bearer') ? '' : 'Bearer '}${tokens[kind] ?? awsToken}`;
  if (!proof.endsWith('signed')) return { Authorization };
  // The sandbox accepts the secret of any of the account's tokens, also for "Trader signed".
  const Timestamp = String(Date.now());
  return {
    Authorization,
    Timestamp,
    Signature: signatureOf(`${method}/${path}${body}${Timestamp}`, apiSecret),
  };
};
