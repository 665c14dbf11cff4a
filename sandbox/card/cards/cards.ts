import { Refusal } from '../../account/Refusal';
import type { Core } from '../../exchange/core';
import type { LedgerAccount } from '../../exchange/ledger';
import { type Money, money } from '../../exchange/money';

/** Each issuer answers below a path of its own. */
export const issuers = ['card', 'master_card'] as const;
export type Issuer = (typeof issuers)[number];

export type CardType = 'NORMAL' | 'VIP' | 'FAMILY' | 'CORPORATE' | 'CO_BRANDED_GMGN' | 'MASTER';
export type CardStatus = 'PENDING' | 'ACTIVE' | 'FROZEN' | 'BLOCKED' | 'CANCELLED';

/** Where the owner lives, as cards are delivered. */
export interface Address {
  region: string;
  city: string;
  street: string;
  house_number: string;
  post_code: string;
}

/** The most that a card spends at once, in a day and in a month, in whole coins. */
export type SpendingLimits = Record<'TRANSACTION' | 'DAY' | 'MONTH', number>;

/** Money that comes by itself when little is left, from the first source that has enough. */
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
  /** Whose money it spends. */
  ownerId: string;
  /** Who pays with it besides. */
  sharedWith?: string;
  tips?: string;
  holder: string;
  phone: string;
  address?: Address;
  number: string;
  cvv: string;
  expiry: string;
  /** What benefits cost. */
  points: number;
  /** Asked for by cash machines; none was chosen yet when it is missing. */
  pin?: string;
  createTime: number;
  clientId?: string;
  limits: SpendingLimits;
  topUp: TopUp;
}

/** All that its applicant and its issuer settle. */
export type NewCard = Pick<Card, 'type' | 'ownerId' | 'holder' | 'phone'> &
  Partial<Pick<Card, 'status' | 'points' | 'sharedWith' | 'tips' | 'address' | 'clientId' | 'pin'>>;

export const issuerOf = ({ type }: Pick<Card, 'type'>): Issuer =>
  type === 'MASTER' ? 'master_card' : 'card';

/** What can be spent, and what shops hold of it until they settle. */
export const purseOf = (card: Pick<Card, 'ownerId' | 'id' | 'type'>): LedgerAccount =>
  `${card.ownerId}/${issuerOf(card)}/${card.id}`;
export const heldPurseOf = (card: Parameters<typeof purseOf>[0]): LedgerAccount => `${purseOf(card)}/held`;

/** All cards count in it. */
export const cardCoin = 'USDT';

/** What a card's balance earns a year, as a fraction. */
export const aprOf = ({ type }: Pick<Card, 'type'>): Money => money(type === 'VIP' ? '0.06' : '0.05');

/** What a card may spend at the most. It begins with that, and its owner may choose less. */
export const highestLimitsOf = ({ type }: Pick<Card, 'type'>): SpendingLimits =>
  type === 'VIP'
    ? { TRANSACTION: 50_000, DAY: 100_000, MONTH: 500_000 }
    : { TRANSACTION: 1000, DAY: 5000, MONTH: 20_000 };
const noTopUp: TopUp = {
  enabled: false,
  trigger_amount: '100',
  transfer_amount: '200',
  transfer_source_list: [{ product_id: '0', product_name: 'bot_account' }],
};

const validYears = 4;
const digitsOf = (seed: number, count: number) =>
  String((seed * 7919 + 104_729) % 10 ** count).padStart(count, '0');

export const createCards = ({ events }: Pick<Core, 'events'>) => {
  const cards: Card[] = [];
  let lastId = 7_000_100;

  const ownedBy = (userId: string) => cards.filter(({ ownerId }) => ownerId === userId);
  const canUse = (userId: string) => (card: Card) => card.ownerId === userId || card.sharedWith === userId;

  /** A card that a user owns or pays with; of one issuer, where one is named. */
  const find = (userId: string, id: unknown, issuer?: Issuer): Card => {
    const card = cards.find((known) => known.id === String(id) && canUse(userId)(known));
    if (!card || (issuer && issuerOf(card) !== issuer)) throw new Refusal(511_001, 'unknown card');
    return card;
  };

  return {
    find,
    /** Finds a card only for its owner, who alone decides on its money and limits, and whether it is frozen. */
    findOwned: (userId: string, id: unknown, issuer?: Issuer): Card => {
      const card = find(userId, id, issuer);
      if (card.ownerId !== userId) throw new Refusal(511_002, 'this card belongs to somebody else');
      return card;
    },
    /** The newest first. */
    usableBy: (userId: string, issuer?: Issuer): Card[] =>
      cards.filter((card) => canUse(userId)(card) && (!issuer || issuerOf(card) === issuer)).toReversed(),
    ownedBy,
    withId: (id: unknown): Card | undefined => cards.find((card) => card.id === String(id)),
    add: (about: NewCard): Card => {
      lastId += 1;
      const id = String(lastId);
      const now = new Date(events.now());
      const card: Card = {
        status: 'ACTIVE',
        points: 0,
        ...about,
        id,
        // No issuer has numbers that begin like this.
        number: `9999${digitsOf(lastId, 8)}${digitsOf(lastId * 31, 4)}`,
        cvv: digitsOf(lastId * 17, 3),
        expiry: `${String(now.getUTCMonth() + 1).padStart(2, '0')}/${String(now.getUTCFullYear() + validYears).slice(-2)}`,
        createTime: events.now(),
        limits: highestLimitsOf(about),
        topUp: noTopUp,
      };
      cards.push(card);
      return card;
    },
  };
};
export type Cards = ReturnType<typeof createCards>;
