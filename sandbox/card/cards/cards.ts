// Simulates the card issuers' records of cards.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { ExchangeCore } from '../../exchange/core';
import type { LedgerAccount } from '../../exchange/ledger';
import { type Money, money } from '../../exchange/money';

/** Card issuers, as in the paths of their endpoints. `card` is Visa. */
export const issuers = ['card', 'master_card'] as const;
export type Issuer = (typeof issuers)[number];

export type CardType = 'NORMAL' | 'VIP' | 'FAMILY' | 'CORPORATE' | 'CO_BRANDED_GMGN' | 'MASTER';
/** The owner freezes and unfreezes an active card. Only the issuer blocks one. */
export type CardStatus = 'PENDING' | 'ACTIVE' | 'FROZEN' | 'BLOCKED' | 'CANCELLED';

/** Delivery address. */
export interface Address {
  region: string;
  city: string;
  street: string;
  house_number: string;
  post_code: string;
}

/** Limits per payment, day and month, in whole USDT. */
export type SpendingLimits = Record<'TRANSACTION' | 'DAY' | 'MONTH', number>;

/**
 * Transfers `transfer_amount` to the card when its balance falls to `trigger_amount` (both in USDT), from the first source with
 * enough money.
 */
export interface TopUp {
  enabled: boolean;
  trigger_amount: string;
  transfer_amount: string;
  transfer_source_list: { product_id: string; product_name: string }[];
}

export interface Card {
  id: string;
  type: CardType;
  status: CardStatus;
  /** Owns the card's balance. */
  ownerId: string;
  /** Second user who may pay with the card. */
  sharedWith?: string;
  /** The owner's note on a shared card, such as "Groceries". */
  tips?: string;
  holder: string;
  phone: string;
  address?: Address;
  number: string;
  cvv: string;
  expiry: string;
  /** Can be spent on benefits. */
  points: number;
  /** For cash withdrawals. Missing until the owner sets one. */
  pin?: string;
  createTime: number;
  /** Id of the app's request, by which it finds the new card after a lost response. */
  clientId?: string;
  limits: SpendingLimits;
  topUp: TopUp;
}

/** Card data from the application and the issuer. */
export type NewCard = Pick<Card, 'type' | 'ownerId' | 'holder' | 'phone'> &
  Partial<Pick<Card, 'status' | 'points' | 'sharedWith' | 'tips' | 'address' | 'clientId' | 'pin'>>;

export const issuerOf = ({ type }: Pick<Card, 'type'>): Issuer =>
  type === 'MASTER' ? 'master_card' : 'card';

/** Ledger accounts of the available balance and of amounts held for payments. */
export const cardAccountOf = (card: Pick<Card, 'ownerId' | 'id' | 'type'>): LedgerAccount =>
  `${card.ownerId}/${issuerOf(card)}/${card.id}`;
export const heldAccountOf = (card: Parameters<typeof cardAccountOf>[0]): LedgerAccount =>
  `${cardAccountOf(card)}/held`;

/** Currency of all card balances. */
export const cardCoin = 'USDT';

/** Annual profit rate of a card's balance, as a fraction. */
export const aprOf = ({ type }: Pick<Card, 'type'>): Money => money(type === 'VIP' ? '0.06' : '0.05');

/** Upper bounds of a card's limits. New cards start with them. */
export const highestLimitsOf = ({ type }: Pick<Card, 'type'>): SpendingLimits =>
  type === 'VIP'
    ? { TRANSACTION: 50_000, DAY: 100_000, MONTH: 500_000 }
    : { TRANSACTION: 1000, DAY: 5000, MONTH: 20_000 };
const noTopUp: TopUp = {
  enabled: false,
  trigger_amount: '100',
  transfer_amount: '200',
  // The spot account: see `spotSource` in `money/sources.ts`.
  transfer_source_list: [{ product_id: '0', product_name: 'bot_account' }],
};

const validYears = 4;
/** Digits that look random but are the same in each run. */
const digitsOf = (seed: number, count: number) =>
  String((seed * 7919 + 104_729) % 10 ** count).padStart(count, '0');

export const createCards = ({ events }: Pick<ExchangeCore, 'events'>) => {
  const cards: Card[] = [];
  let lastId = 7_000_100;

  const ownedBy = (userId: string) => cards.filter(({ ownerId }) => ownerId === userId);
  const canUse = (userId: string) => (card: Card) => card.ownerId === userId || card.sharedWith === userId;

  /** Finds a card that the user owns or shares, optionally of one issuer only. */
  const find = (userId: string, id: unknown, issuer?: Issuer): Card => {
    const card = cards.find((candidate) => candidate.id === String(id) && canUse(userId)(candidate));
    if (!card || (issuer && issuerOf(card) !== issuer))
      throw new RejectedRequestError(511_001, 'unknown card');
    return card;
  };

  return {
    find,
    /** For actions reserved for the owner: transfers, limits and freezing. */
    findOwned: (userId: string, id: unknown, issuer?: Issuer): Card => {
      const card = find(userId, id, issuer);
      if (card.ownerId !== userId)
        throw new RejectedRequestError(511_002, 'this card belongs to somebody else');
      return card;
    },
    /** The newest first. */
    usableBy: (userId: string, issuer?: Issuer): Card[] =>
      cards.filter((card) => canUse(userId)(card) && (!issuer || issuerOf(card) === issuer)).toReversed(),
    ownedBy,
    /** Finds any user's card, for requests of merchants and the issuer. For those of users, call `find` or `findOwned`. */
    withId: (id: unknown): Card | undefined => cards.find((card) => card.id === String(id)),
    add: (details: NewCard): Card => {
      lastId += 1;
      const id = String(lastId);
      const now = new Date(events.now());
      const card: Card = {
        status: 'ACTIVE',
        points: 0,
        ...details,
        id,
        // No real issuer uses this prefix.
        number: `9999${digitsOf(lastId, 8)}${digitsOf(lastId * 31, 4)}`,
        cvv: digitsOf(lastId * 17, 3),
        expiry: `${String(now.getUTCMonth() + 1).padStart(2, '0')}/${String(now.getUTCFullYear() + validYears).slice(-2)}`,
        createTime: events.now(),
        limits: highestLimitsOf(details),
        topUp: noTopUp,
      };
      cards.push(card);
      return card;
    },
  };
};
export type Cards = ReturnType<typeof createCards>;
