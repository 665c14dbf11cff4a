// Simulates the reasons for which card payments are declined.

import { utcDayStart } from '../../core/clock';
import { type Money, money, sumOf } from '../../exchange/money';
import type { Card, CardStatus } from '../cards/cards';
import { isSpending, type Payment, type Purchase, totalOf } from './payments';

/** Countries where no card works. */
export const closedCountries: Readonly<Record<string, string>> = {
  CUB: 'Cuba',
  IRN: 'Iran',
  PRK: 'North Korea',
};

const reasonsByStatus: Partial<Record<CardStatus, string>> = {
  PENDING: 'This card is still being made.',
  FROZEN: 'This card is frozen.',
  BLOCKED: 'The issuer has blocked this card.',
  CANCELLED: 'This card has been cancelled.',
};

/** Spending in the current UTC day and month. */
export const cardSpendingOf = (payments: readonly Payment[], card: Card, now: number) => {
  const since = (start: number) =>
    sumOf(
      payments.filter((payment) => payment.card === card && payment.time >= start && isSpending(payment)),
      totalOf,
    );
  const date = new Date(now);
  return {
    // The limit for one payment doesn't include earlier ones.
    TRANSACTION: 0n,
    DAY: since(utcDayStart(now)),
    MONTH: since(Date.UTC(date.getUTCFullYear(), date.getUTCMonth())),
  };
};

const limitNames = {
  TRANSACTION: 'the limit for one payment',
  DAY: "the day's limit",
  MONTH: "the month's limit",
} as const;
const periods = ['TRANSACTION', 'DAY', 'MONTH'] as const;

/** Reason to reject a purchase, if any. `cost` includes all fees, `free` is the balance of the card. */
export const rejectionOf = (
  card: Card,
  { country = '', isCash = false, pin }: Purchase,
  cost: Money,
  free: Money,
  spent: ReturnType<typeof cardSpendingOf>,
): Pick<Payment, 'rejection' | 'closedCountry'> | undefined => {
  const status = reasonsByStatus[card.status];
  if (status) return { rejection: status };
  if (Object.hasOwn(closedCountries, country))
    return { rejection: 'This card cannot be used in this country.', closedCountry: country };
  if (isCash && !card.pin) return { rejection: 'This card has no PIN yet.' };
  if (isCash && pin !== card.pin) return { rejection: 'The PIN was wrong.' };
  const exceededPeriod = periods.find((period) => spent[period] + cost > money(card.limits[period]));
  if (exceededPeriod) return { rejection: `This is above ${limitNames[exceededPeriod]}.` };
  if (cost > free) return { rejection: 'The balance is too low.' };
  return undefined;
};
