import type { PlainMessageId } from '@/base/texts/translate';
import type { Card, CardIssuer, CardType } from './terms';

/** The pages of the card tab. They are stored, and stand in links. */
export type CardTabKey = CardIssuer | 'FAMILY' | 'CORPORATE';

/** What stands below the cards of a kind, in this order. */
export type CardSection = 'balance' | 'entrances' | 'benefits' | 'phoneWallets' | 'payments';

/** What cards bring besides paying. */
export type InterestKey = 'financial' | 'rebate' | 'trip' | 'lounge' | 'family' | 'invite' | 'vip';

/** What an applicant is asked for, besides name, phone number and e-mail address. */
export type ApplicantField = 'birth_date' | 'address' | 'share_user_id' | 'share_card_tips' | 'identify_uri';

interface Kind {
  issuer: CardIssuer;
  tab: CardTabKey;
  name: PlainMessageId;
  /** Whether its balance is the card's own, or lies with the one who shares it. */
  balance: 'own' | 'shared';
  sections: readonly CardSection[];
  interests: readonly InterestKey[];
  fields: readonly ApplicantField[];
  /**
   * What can be done with a card of this kind, for entrances and menus. `deliver`: it comes by mail for whoever asks; one of
   * another kind does where the service has a record of it.
   */
  can: { transfer: boolean; autoTransfer: boolean; deliver: boolean; setMethod: boolean };
}

const normal: Kind = {
  issuer: 'VISA',
  tab: 'VISA',
  name: 'word_visa_card',
  balance: 'own',
  sections: ['balance', 'entrances', 'benefits', 'phoneWallets', 'payments'],
  interests: ['financial', 'trip', 'vip', 'family', 'invite'],
  fields: ['birth_date', 'address'],
  can: { transfer: true, autoTransfer: true, deliver: true, setMethod: true },
};

/**
 * All that differs by the kind of a card. How each looks stands in `views/cardLooks`, and whether users can order it in
 * `screens/application/offers`.
 */
export const kinds: Record<CardType, Kind> = {
  NORMAL: normal,
  VIP: {
    ...normal,
    name: 'card_kind_vip',
    interests: ['financial', 'lounge', 'trip', 'family', 'invite'],
  },
  FAMILY: {
    ...normal,
    tab: 'FAMILY',
    name: 'card_kind_family',
    balance: 'shared',
    interests: ['trip'],
    fields: ['birth_date', 'address', 'share_user_id', 'share_card_tips', 'identify_uri'],
    can: { ...normal.can, deliver: false },
  },
  CORPORATE: {
    ...normal,
    tab: 'CORPORATE',
    name: 'card_kind_corporate',
    balance: 'shared',
    sections: ['balance', 'entrances', 'benefits', 'payments'],
    interests: ['trip'],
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
    interests: ['financial', 'rebate', 'trip'],
    fields: ['address'],
    can: { transfer: true, autoTransfer: true, deliver: false, setMethod: false },
  },
};

export const kindOf = ({ card_type }: Pick<Card, 'card_type'>): Kind => kinds[card_type];

/** What lies on a card can always be taken off by its owner, also once it is cancelled. */
export const canMoveMoney = (card: Card): boolean =>
  kindOf(card).can.transfer && card.is_owner && card.status !== 'PENDING';

/** Who a card is shared with uses it, but neither moves its money nor changes its settings. */
export const canManageCard = ({ is_owner, status }: Card): boolean => is_owner && status !== 'CANCELLED';
