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
import { type BenefitKey, kindOf } from '@/card/kinds';
import type { Card } from '@/card/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface BenefitTexts {
  icon: LucideIcon;
  sub: string;
  title: string;
  isNew?: boolean;
}
/** A benefit of a card. Ids of texts and some pages call it "interest", which doesn't mean an interest rate. */
export interface CardBenefit extends BenefitTexts {
  key: BenefitKey;
  action: () => void;
}

/** Yearly interest rate until the current one has loaded. */
const DEFAULT_APR = '0.05';
const toPercent = (apr: string) => {
  const share = new SafeDecimal(apr);
  return (share.isNaN() ? new SafeDecimal(DEFAULT_APR) : share).times(100);
};

type BenefitTextIds = [title: PlainMessageId, sub: PlainMessageId, icon: LucideIcon, isNew?: true];
/** Texts of all benefits except "financial", the interest on the balance: `textsOf` adds the rate to its title. */
const benefitTexts: Record<Exclude<BenefitKey, 'financial'>, BenefitTextIds> = {
  rebate: ['card_benefit_cashback', 'pay_card_interests_cashback_sub', Percent],
  trip: ['pay_card_interests_trip_title', 'pay_card_interests_trip_sub', Plane],
  lounge: ['card_benefit_lounge', 'card_benefit_lounge_text', Armchair, true],
  family: ['card_benefit_family', 'card_offer_family_shared', Users],
  invite: ['word_invite_friends', 'card_benefit_invite_text', Gift],
  vip: ['card_benefit_vip', 'card_benefit_vip_text', Crown, true],
};

const actions: Record<BenefitKey, (card: Pick<Card, 'card_id'>) => void> = {
  financial: ({ card_id }) => navigate('PayCardFinancialList', { card_id }),
  rebate: ({ card_id }) => navigate('PayCardRebateRecords', { card_id }),
  trip: () => navigate('PayCardJointlyTrip'),
  lounge: () => navigate('VipLoungeBenefits'),
  family: () => navigate('PayCardInterestsFamily'),
  invite: () => navigate('PhysicalCardInvited'),
  vip: () => navigate('PayCardVipEntrance'),
};

/** Number of columns, by the system's font size. */
export const columnsFor = (fontScale: number): number => (fontScale > 1.2 ? 2 : 3);

/** Benefits shown only to the card's owner. */
const ownerOnlyBenefits: ReadonlySet<BenefitKey> = new Set(['family', 'invite', 'vip']);

/** Benefits of a card, in the order of its kind. `apr`: yearly interest rate as a fraction. */
export const useCardBenefits = (card: Card, apr = DEFAULT_APR): CardBenefit[] => {
  const st = useStr();
  const num = useNum();
  const { pay_card_vip_white_list: isVipOffered } = useAppWhiteListInfo();
  const textsOf = (key: BenefitKey): BenefitTexts => {
    if (key === 'financial')
      return {
        icon: TrendingUp,
        title: st('pay_card_interests_financial_title', { apr: num(toPercent(apr), { precision: 2 }) }),
        // Interest is paid every day.
        sub: st('pay_card_interests_profit_sub', { count: 1 }),
      };
    const [title, sub, icon, isNew] = benefitTexts[key];
    return { icon, title: st(title), sub: st(sub), isNew };
  };
  return kindOf(card)
    .benefits.filter((key) => card.is_owner || !ownerOnlyBenefits.has(key))
    .filter((key) => key !== 'vip' || isVipOffered === true)
    .map((key) => ({ key, ...textsOf(key), action: () => actions[key](card) }));
};
