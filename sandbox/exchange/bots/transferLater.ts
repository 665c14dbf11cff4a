// Simulates delayed transfers to and from bots.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { JsonObject } from '../../market/wire';
import type { ExchangeCore } from '../core';
import { InsufficientFundsError } from '../ledger';
import type { Holding } from './bot';
import type { Transfer } from './history';

/** Simulates a delayed or failing transfer into or out of a bot. */
export interface SlowTransfer {
  /** Milliseconds. */
  delay: number;
  isFailing: boolean;
}

/** Accepts a transfer and executes it later. Until then its status is "pending". */
export const transferLater = (
  { events, createId }: ExchangeCore,
  { delay, isFailing }: SlowTransfer,
  holding: Holding,
  { type, direction, coin = holding.pair.quote, amount }: JsonObject,
  executeTransfer: () => void,
) => {
  const { transfers } = holding.history;
  const transfer: Transfer = {
    transfer_id: createId(),
    type: String(type),
    direction: direction === 'in' ? 'in' : 'out',
    coin: String(coin),
    amount: String(amount),
    status: 'pending',
    create_time: events.now(),
  };
  transfers.push(transfer);
  events.at(events.now() + delay, () => {
    const transferCount = transfers.length;
    try {
      if (isFailing || holding.status !== 'open')
        throw new RejectedRequestError(-1, 'the transfer has failed');
      executeTransfer();
      // `executeTransfer` has added a second record of the same transfer.
      transfers.splice(transferCount);
      transfer.status = 'success';
    } catch (error) {
      if (!(error instanceof RejectedRequestError) && !(error instanceof InsufficientFundsError)) throw error;
      transfer.status = 'error';
      transfer.error = error.message;
    }
  });
  return { transfer_id: transfer.transfer_id };
};
