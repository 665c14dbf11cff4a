import { Refusal } from '../../account/Refusal';
import type { Money } from '../../exchange/money';
import type { ChainToken } from '../tokens';

/** How much of our money a token's smallest unit is. Nobody can count one that doesn't tell its decimals. */
const unitOf = ({ decimals, symbol }: ChainToken): Money => {
  if (decimals === undefined) throw new Refusal(40010300, `${symbol} tells no decimals`);
  return 10n ** BigInt(18 - decimals);
};

/** Reads an amount that travels in smallest units. */
export const fromUnits = (token: ChainToken, units: unknown): Money => BigInt(String(units)) * unitOf(token);

/** Rounded down: nobody gets a part of a unit. */
export const toUnits = (token: ChainToken, amount: Money): string => String(amount / unitOf(token));
export const wholeUnits = (token: ChainToken, amount: Money): Money => amount - (amount % unitOf(token));
