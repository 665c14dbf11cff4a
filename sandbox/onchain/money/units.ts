// Converts the amounts of simulated on-chain tokens.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Money } from '../../exchange/money';
import type { ChainToken } from '../tokens';

/** Smallest unit of a token as a ledger amount, which has 18 decimals. Rejects tokens without known decimals. */
const unitOf = ({ decimals, symbol }: ChainToken): Money => {
  if (decimals === undefined) throw new RejectedRequestError(40010300, `${symbol} tells no decimals`);
  return 10n ** BigInt(18 - decimals);
};

/** Converts an amount in smallest units to a ledger amount. */
export const fromUnits = (token: ChainToken, units: unknown): Money => BigInt(String(units)) * unitOf(token);

/** Converts a ledger amount to smallest units, rounded down. */
export const toUnits = (token: ChainToken, amount: Money): string => String(amount / unitOf(token));
/** Rounds a ledger amount down to the token's decimals. */
export const wholeUnits = (token: ChainToken, amount: Money): Money => amount - (amount % unitOf(token));
