// Stores the simulated investments in earn products.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { ExchangeCore } from '../../exchange/core';
import type { LedgerAccount } from '../../exchange/ledger';
import type { Product } from './products';
import type { EarnEvent, Stake } from './stakes';

/** Ledger account with what a user has invested in a product. */
export const investedAccountOf = (userId: string, { id }: Product): LedgerAccount => `${userId}/earn/${id}`;

export const notEnough = () => new RejectedRequestError(40021102, 'not enough');

/** All stakes, and the events in each user's history. */
export const createStakeBook = ({ events, ledger }: ExchangeCore) => {
  let stakes: Stake[] = [];
  const eventsByUser = new Map<string, EarnEvent[]>();
  let lastId = 7000;
  const createId = () => String((lastId += 1));

  return {
    all: (): readonly Stake[] => stakes,
    /** Stakes of a user, the oldest first, as these have the lowest redemption fees. */
    stakesOf: (userId: string, product?: Product) =>
      stakes
        .filter((stake) => stake.userId === userId && (!product || stake.product === product))
        .toSorted((a, b) => a.since - b.since),
    heldOf: (userId: string, product: Product) =>
      ledger.balance(investedAccountOf(userId, product), product.coin),
    add: (details: Omit<Stake, 'txid'>): Stake => {
      const stake = { txid: createId(), ...details };
      stakes.push(stake);
      return stake;
    },
    remove: (removedStakes: readonly Stake[]) => {
      stakes = stakes.filter((stake) => !removedStakes.includes(stake));
    },
    addEvent: (userId: string, event: Omit<EarnEvent, 'id' | 'time'>): EarnEvent => {
      const entry = { id: createId(), time: events.now(), ...event };
      const userEvents = eventsByUser.get(userId);
      if (userEvents) userEvents.push(entry);
      else eventsByUser.set(userId, [entry]);
      return entry;
    },
    /** The oldest first. */
    eventsOf: (userId: string): readonly EarnEvent[] => eventsByUser.get(userId) ?? [],
  };
};
export type StakeBook = ReturnType<typeof createStakeBook>;
