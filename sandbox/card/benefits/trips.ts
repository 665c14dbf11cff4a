// Simulates travel bookings with cashback.

import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { day } from '../../core/spans';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import { type Money, money, multiply, roundDown } from '../../exchange/money';
import { cardAccountOf, cardCoin, type Cards } from '../cards/cards';
import type { CardMoney } from '../money/cardMoney';

/** Trip types: cashback rate, and milliseconds from the end of the trip to the cashback. */
export const tripKinds = {
  HOTEL: { rate: money('0.05'), settledAfter: 7 * day },
  FLIGHT_TICKET: { rate: money('0.01'), settledAfter: 30 * day },
  INTERNATIONAL_FLIGHT: { rate: money('0.01'), settledAfter: 30 * day },
  FLIGHT_HOTEL_PACKAGE: { rate: money('0.03'), settledAfter: 30 * day },
};
export type TripKind = keyof typeof tripKinds;
export const isTripKind = (kind: unknown): kind is TripKind => Object.hasOwn(tripKinds, String(kind));

interface Booking {
  kind: TripKind;
  title: string;
  /** In USDT. */
  amount: Money;
  /** Milliseconds from the booking to the end of the trip or its cancellation. */
  length: number;
  isCancelled?: boolean;
}
interface Trip extends Booking {
  id: string;
  userId: string;
  /** "CONFIRMED" means that the trip has ended, "PAID" that the cashback was paid. */
  status: 'PENDING' | 'CONFIRMED' | 'PAID' | 'CANCELLED';
  createTime: number;
  finishTime?: number;
  cashback?: { time: number; amount: Money };
}

const tripsIn = oncePerWorld((): Trip[] => []);

/** Books a trip without charging its price. The cashback goes to the user's Mastercard, or to the spot account without one. */
export const bookTrip = (
  world: World,
  core: ExchangeCore,
  { cards, cardMoney }: { cards: Cards; cardMoney: CardMoney },
  userId: string,
  booking: Booking,
) => {
  const { events, ledger, createId } = core;
  const trip: Trip = { ...booking, id: createId(), userId, status: 'PENDING', createTime: events.now() };
  tripsIn(world).push(trip);
  const payCashback = () => {
    const amount = roundDown(multiply(trip.amount, tripKinds[trip.kind].rate), 4);
    const card = cards
      .ownedBy(userId)
      .find(({ type, status }) => type === 'MASTER' && status !== 'CANCELLED');
    const ledgerAccount = card ? cardAccountOf(card) : `${userId}/spot`;
    ledger.move(houseAccount, ledgerAccount, cardCoin, amount, 'trip_cashback', trip.id);
    // Debts of the card are repaid first. `tellBalance` only pushes balances of the spot account.
    if (card) cardMoney.debts.payBack(card);
    else core.tellBalance(userId);
    trip.cashback = { time: events.now(), amount };
    trip.status = 'PAID';
  };
  events.at(trip.createTime + trip.length, () => {
    trip.status = trip.isCancelled ? 'CANCELLED' : 'CONFIRMED';
    if (trip.isCancelled) return;
    trip.finishTime = events.now();
    events.at(trip.finishTime + tripKinds[trip.kind].settledAfter, payCashback);
  });
};

/** The newest first. */
export const tripsOf = (world: World, userId: string): Trip[] =>
  tripsIn(world)
    .filter((trip) => trip.userId === userId)
    .toReversed();
