/*
 * Builds the list of extras that a card's kind offers, each with an icon, translated texts and an
 * action that opens its page. The kind sets which keys exist and their order; ownership and a
 * white list flag then remove some. Each remaining key is looked up in two tables, one for texts
 * and one for navigation, except that the texts of "financial" are built from the interest rate.
 */
import type { LucideIcon } from 'lucide-react-native';
import Armchair from 'lucide-react-native/icons/armchair';
import Crown from 'lucide-react-native/icons/crown';
import Gift from 'lucide-react-native/icons/gift';
import Percent from 'lucide-react-native/icons/percent';
import Plane from 'lucide-react-native/icons/plane';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Users from 'lucide-react-native/icons/users';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { type InterestKey, kindOf } from '@/card/kinds';
import type { Card } from '@/card/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Face {
  icon: LucideIcon;
  sub: string;
  title: string;
  isNew?: boolean;
}
/** What a card brings besides paying. */
export interface Interest extends Face {
  key: InterestKey;
  action: () => void;
}

/** What the balance earns a year, as long as the service hasn't said. */
const DEFAULT_APR = '0.05';
/**
 * Turns a fraction into a percentage: '0.05' becomes 5. Text that isn't a number falls back to the
 * default, so the title never shows NaN.
 */
const toPercent = (apr: string) => {
  const share = new SafeDecimal(apr);
  return (share.isNaN() ? new SafeDecimal(DEFAULT_APR) : share).times(100);
};

/**
 * Title and sub have the same type, so swapping them goes unnoticed by the type checker.
 */
type Plain = [title: PlainMessageId, sub: PlainMessageId, icon: LucideIcon, isNew?: true];
/**
 * "financial" is excluded because its title needs the rate at run time. Any other new key has to
 * be added here and in `actions` before the code compiles.
 */
const faces: Record<Exclude<InterestKey, 'financial'>, Plain> = {
  rebate: ['card_benefit_cashback', 'pay_card_interests_cashback_sub', Percent],
  trip: ['pay_card_interests_trip_title', 'pay_card_interests_trip_sub', Plane],
  lounge: ['card_benefit_lounge', 'card_benefit_lounge_text', Armchair, true],
  family: ['card_benefit_family', 'card_benefit_family_text', Users],
  invite: ['word_invite_friends', 'card_benefit_invite_text', Gift],
  vip: ['card_benefit_vip', 'card_benefit_vip_text', Crown, true],
};

/**
 * Only pages about one particular card receive its id; the others open without parameters.
 */
const actions: Record<InterestKey, (card: Pick<Card, 'card_id'>) => void> = {
  financial: ({ card_id }) => navigate('PayCardFinancialList', { card_id }),
  rebate: ({ card_id }) => navigate('PayCardRebateRecords', { card_id }),
  trip: () => navigate('PayCardJointlyTrip'),
  lounge: () => navigate('VipLoungeBenefits'),
  family: () => navigate('PayCardInterestsFamily'),
  invite: () => navigate('PhysicalCardInvited'),
  vip: () => navigate('PayCardVipEntrance'),
};

/** How many stand side by side. */
export const columnsFor = (fontScale: number): number => (fontScale > 1.2 ? 2 : 3);

/** Only the owner orders further cards. */
const forOwners: ReadonlySet<InterestKey> = new Set(['family', 'invite', 'vip']);

/** What a card brings, in the order of its kind; `apr` is a fraction. */
export const useInterests = (card: Card, apr = DEFAULT_APR): Interest[] => {
  const st = useStr();
  const num = useNum();
  const { pay_card_vip_white_list: isVipOffered } = useAppWhiteListInfo();
  const faceOf = (key: InterestKey): Face => {
    // Besides building the title, this check narrows `key` to those that `faces` contains.
    if (key === 'financial')
      return {
        icon: TrendingUp,
        title: st('pay_card_interests_financial_title', { apr: num(toPercent(apr), { precision: 2 }) }),
        sub: st('pay_card_interests_profit_sub', { count: 1 }),
      };
    const [title, sub, icon, isNew] = faces[key];
    return { icon, title: st(title), sub: st(sub), isNew };
  };
  // Filtering keeps the order of the kind. From rebate, family and vip, a user who isn't the owner
  // gets only rebate, and an owner without the flag gets rebate and family. Comparing with `true`
  // also hides vip while the flag is undefined.
  return kindOf(card)
    .interests.filter((key) => card.is_owner || !forOwners.has(key))
    .filter((key) => key !== 'vip' || isVipOffered === true)
    .map((key) => ({ key, ...faceOf(key), action: () => actions[key](card) }));
};
