// Moves money into and out of simulated futures bots.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { JsonObject } from '../../market/wire';
import type { TransferKind } from '../bots/history';
import type { TradingDesk } from '../bots/tradingDesk';
import type { Positions } from '../futures/positions';
import { absolute, type Money, parseMoney } from '../money';

/** Parses a transfer request. The amount is negative for withdrawals. */
export const readTransfer = ({ type, direction, amount }: JsonObject) => {
  const requestedAmount = parseMoney(amount) ?? 0n;
  if (requestedAmount <= 0n || (direction !== 'in' && direction !== 'out'))
    throw new RejectedRequestError(-30002, 'invalid amount');
  if (type !== 'profit' && type !== 'investment' && type !== 'margin')
    throw new RejectedRequestError(-1, `nothing like ${String(type)} can be moved`);
  return { type, amount: direction === 'in' ? requestedAmount : -requestedAmount } as const;
};

/** Moves money into a bot, or out of it if the amount is negative, and updates the positions that use it as margin. */
export const moveMoney = (positions: Positions, desk: TradingDesk, type: TransferKind, amount: Money) => {
  const result = desk.transfer(type, amount > 0n ? 'in' : 'out', absolute(amount));
  positions.changed(desk.ledgerAccount);
  return result;
};
