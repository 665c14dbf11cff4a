import type { PlainMessageId } from '@/base/texts/translate';
import type { Card, CardIssuer, CardType } from './terms';

/** Tabs of the card page. Stored on phones and used in links, so don't rename them. */
export type CardTabKey = CardIssuer | 'FAMILY' | 'CORPORATE';

/** Sections below the cards. `entrances`: buttons for actions, such as freezing a card. */
export type CardSection = 'balance' | 'entrances' | 'benefits' | 'phoneWallets' | 'payments';

/** Benefits of cards. */
export type BenefitKey = 'financial' | 'rebate' | 'trip' | 'lounge' | 'family' | 'invite' | 'vip';

/**
 * Data that an applicant enters besides name, phone number and e-mail address. `share_user_id`, `share_card_tips` and
 * `identify_uri`: user of a shared card, a note next to its name, and a picture that proves the identity.
 */
export type ApplicantField = 'birth_date' | 'address' | 'share_user_id' | 'share_card_tips' | 'identify_uri';

interface CardKind {
  issuer: CardIssuer;
  tab: CardTabKey;
  name: PlainMessageId;
  /** `shared`: the card spends the balance of the user who shares it. */
  balance: 'own' | 'shared';
  sections: readonly CardSection[];
  /** Benefits of the card, in displayed order. */
  benefits: readonly BenefitKey[];
  /** Fields of the application form. */
  fields: readonly ApplicantField[];
  /**
   * Actions that are possible with this kind of card. `deliver`: the user can order a physical card; for other kinds there is one
   * only if the service has a record of its delivery. `setMethod`: the user can choose how to confirm online payments.
   */
  can: { transfer: boolean; autoTransfer: boolean; deliver: boolean; setMethod: boolean };
}

const normal: CardKind = {
  issuer: 'VISA',
  tab: 'VISA',
  name: 'word_visa_card',
  balance: 'own',
  sections: ['balance', 'entrances', 'benefits', 'phoneWallets', 'payments'],
  benefits: ['financial', 'trip', 'vip', 'family', 'invite'],
  fields: ['birth_date', 'address'],
  can: { transfer: true, autoTransfer: true, deliver: true, setMethod: true },
};

/**
 * Settings that depend on the kind of a card. For its design see `views/cardDesigns`, for whether users can order it
 * `screens/application/offers`.
 */
export const kinds: Record<CardType, CardKind> = {
  NORMAL: normal,
  VIP: {
    ...normal,
    name: 'card_kind_vip',
    benefits: ['financial', 'lounge', 'trip', 'family', 'invite'],
  },
  FAMILY: {
    ...normal,
    tab: 'FAMILY',
    name: 'card_kind_family',
    balance: 'shared',
    benefits: ['trip'],
    fields: ['birth_date', 'address', 'share_user_id', 'share_card_tips', 'identify_uri'],
    can: { ...normal.can, deliver: false },
  },
  CORPORATE: {
    ...normal,
    tab: 'CORPORATE',
    name: 'card_kind_corporate',
    balance: 'shared',
    sections: ['balance', 'entrances', 'benefits', 'payments'],
    benefits: ['trip'],
    fields: ['birth_date', 'address', 'share_user_id'],
    can: { ...normal.can, deliver: false },
  },
  CO_BRANDED_GMGN: {
    ...normal,
    name: 'word_visa_card',
    can: { ...normal.can, deliver: false },
  },
  MASTER: {
    issuer: 'MASTER',
    tab: 'MASTER',
    name: 'card_kind_master',
    balance: 'own',
    sections: ['balance', 'entrances', 'benefits', 'phoneWallets', 'payments'],
    benefits: ['financial', 'rebate', 'trip'],
    fields: ['address'],
    can: { transfer: true, autoTransfer: true, deliver: false, setMethod: false },
  },
};

export const kindOf = ({ card_type }: Pick<Card, 'card_type'>): CardKind => kinds[card_type];

/** Whether the user can move money to or from a card. For blocked and cancelled ones, only from: see `canReceiveMoney`. */
export const canTransferMoney = (card: Card): boolean =>
  kindOf(card).can.transfer && card.is_owner && card.status !== 'PENDING';

/** Whether the user can change the settings of a card. Users of a shared card can't. */
export const canManageCard = ({ is_owner, status }: Card): boolean => is_owner && status !== 'CANCELLED';

/** Whether a card can be used for payments, now or later. Also true while it is frozen or still being made. */
export const canPayAgain = ({ status }: Card): boolean => status !== 'BLOCKED' && status !== 'CANCELLED';

/** Whether money can be moved to a card. From a blocked or cancelled one, its owner can still withdraw the rest. */
export const canReceiveMoney = (card: Card): boolean => canManageCard(card) && card.status !== 'BLOCKED';
