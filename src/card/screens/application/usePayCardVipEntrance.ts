import { useNavigation } from '@react-navigation/native';
import { KycLevel } from '@/account/client/KycLevel';
import { useKycData } from '@/account/kyc/kycSlice';
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignPage } from '@/account/state/signNavigation';
import { appWhiteLists } from '@/account/state/useAppWhiteListInfo';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useCards } from '@/card/useCards';
import { presentInDialog } from '@/component/alert/presenters';
import { alertWithChoices, showDialog } from '@/component/alert/showQuestion';
import { useQuery } from '@/network/query/useQuery';
import { cardRoute } from './cardRoute';
import type { Checklist } from './useCardApplyChecklist';

/** Shows why the user can't order the card, and returns false. The button `name` closes the message; it can also open a page. */
const explainRejection = (content: string, name: string, onPress = () => {}) => {
  showDialog(presentInDialog, alertWithChoices({ content }, [{ name, answer: onPress }]));
  return false;
};

/**
 * Requirements for a VIP card. `check` returns whether the user can order one; if not, it shows the reason or opens the page for
 * the missing step. `check` is `undefined` while loading.
 */
export const usePayCardVipEntrance = ({ hasKycFailed, reloadKyc }: Checklist) => {
  const st = useStr();
  const navigation = useNavigation();
  const isSignedIn = useIsLogin();
  const { cards, error: cardsError, refetch: refetchCards } = useCards();
  const whiteLists = useQuery({ ...appWhiteLists, enabled: isSignedIn });
  const kycData = useKycData();
  const ownedCard = cards?.find(({ card_type, status }) => card_type === 'VIP' && status !== 'CANCELLED');
  const isInvited = whiteLists.data?.pay_card_vip_white_list === true;
  const isVerified = Number(kycData?.kycLevel) === KycLevel.lv2;

  const check = (): boolean => {
    if (!isSignedIn) {
      GotoSignPage({ navigation, params: { from: 'PayCardVipEntrance' } });
      return false;
    }
    if (ownedCard)
      return explainRejection(
        st('pay_card_vip_entrance_already_has_vip_card'),
        st('pay_card_vip_create_success_next_button'),
        () => navigate('main', cardRoute(ownedCard.card_id)),
      );
    if (!isInvited) return explainRejection(st('pay_card_vip_entrance_no_white_list'), st('got_it_title'));
    if (!isVerified)
      return explainRejection(
        st('KYC_permission_failed', { level: KycLevel.lv2 }),
        st('card_apply_verify'),
        () => navigate('KycResultPage'),
      );
    return true;
  };

  const isLoaded = !isSignedIn || (cards && whiteLists.data && kycData);
  return {
    check: isLoaded ? check : undefined,
    /** The same conditions as in `check`, without messages. Conditions for all types of cards are in `useCardApplyChecklist`. */
    isEligible: isSignedIn && isInvited && isVerified && !ownedCard,
    hasFailed: !isLoaded && Boolean(cardsError ?? whiteLists.error ?? hasKycFailed),
    retry: () => {
      void refetchCards();
      void whiteLists.refetch();
      reloadKyc();
    },
  };
};
