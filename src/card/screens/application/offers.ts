import Crown from 'lucide-react-native/icons/crown';
import Gauge from 'lucide-react-native/icons/gauge';
import Globe from 'lucide-react-native/icons/globe';
import HandCoins from 'lucide-react-native/icons/hand-coins';
import Mail from 'lucide-react-native/icons/mail';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Users from 'lucide-react-native/icons/users';
import { navigate } from '@/base/route/navigation';
import type { PlainMessageId } from '@/base/texts/translate';
import { CardType } from '@/card/terms';
import type { Reason } from '@/card/views/Reasons';
import { knownEnumValue } from '@/network/answer/fields';

interface Offer {
  title: PlainMessageId;
  reasons: readonly Reason[];
  /** Opens the card's own introduction, if it has one. The user then orders the card there. */
  openIntroduction?: () => void;
}

/** Cards in display order, with their advantages. Undefined for cards that users can't order. */
export const offers: Record<CardType, Offer | undefined> = {
  NORMAL: {
    title: 'card_offer_normal',
    reasons: [
      [Globe, 'card_offer_everywhere'],
      [Mail, 'card_manage_physical'],
      [TrendingUp, 'card_offer_earns'],
    ],
  },
  MASTER: {
    title: 'card_offer_master',
    reasons: [
      [Globe, 'card_offer_everywhere'],
      [TrendingUp, 'card_offer_earns'],
    ],
  },
  VIP: {
    title: 'card_offer_vip',
    reasons: [
      [Crown, 'card_benefit_vip_text'],
      [TrendingUp, 'card_offer_earns'],
    ],
    openIntroduction: () => navigate('PayCardVipEntrance'),
  },
  FAMILY: {
    title: 'card_offer_family',
    reasons: [
      [Users, 'card_offer_family_shared'],
      [Gauge, 'card_none_worth_control'],
    ],
    openIntroduction: () => navigate('PayCardInterestsFamily'),
  },
  CORPORATE: {
    title: 'card_offer_corporate',
    reasons: [
      [HandCoins, 'card_family_balance_text'],
      [Gauge, 'card_none_worth_control'],
    ],
  },
  CO_BRANDED_GMGN: undefined,
};

/** Card type from a route parameter. Falls back to NORMAL for unknown types and those that can't be ordered. */
export const toOfferedCardType = (param: unknown): CardType => {
  const cardType = knownEnumValue(CardType).read(param);
  return cardType && offers[cardType] ? cardType : 'NORMAL';
};
