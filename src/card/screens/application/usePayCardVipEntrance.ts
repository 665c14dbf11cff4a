import { useNavigation } from '@react-navigation/native';
import { KycLevel } from '@/account/client/KycLevel';
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignPage } from '@/account/state/signNavigation';
import { appWhiteLists } from '@/account/state/useAppWhiteListInfo';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useKyc } from '@/card/application/useKyc';
import { useCards } from '@/card/useCards';
import { alertWith, tell } from '@/component/alert/ask';
import { inDialog } from '@/component/alert/places';
import { useQuery } from '@/network/query/useQuery';
import { cardPlace } from './cardPlace';

/** Tells why not; the button may lead on. */
const refuse = (content: string, name: string, goOn = () => {}) => {
  tell(inDialog, alertWith({ content }, [{ name, answer: goOn }]));
  return false;
};

/**
 * Whether the user may order a VIP card, which is for invited users. `check` answers that, and tells or opens what they need
 * where they may not. Until everything is known there is no answer, and no `check`.
 */
export const usePayCardVipEntrance = () => {
  const st = useStr();
  const navigation = useNavigation();
  const isSignedIn = useIsLogin();
  const { cards, error: cardsError, refetch: refetchCards } = useCards();
  const lists = useQuery({ ...appWhiteLists, enabled: isSignedIn });
  const { kyc, error: kycError, refetch: refetchKyc } = useKyc();
  const held = cards?.find(({ card_type, status }) => card_type === 'VIP' && status !== 'CANCELLED');
  const isInvited = lists.data?.pay_card_vip_white_list === true;
  const isVerified = Number(kyc?.kycLevel) === KycLevel.lv2;

  const check = (): boolean => {
    if (!isSignedIn) {
      GotoSignPage({ navigation, params: { from: 'PayCardVipEntrance' } });
      return false;
    }
    if (held)
      return refuse(
        st('pay_card_vip_entrance_already_has_vip_card'),
        st('pay_card_vip_create_success_next_button'),
        () => navigate('main', cardPlace(held.card_id)),
      );
    if (!isInvited) return refuse(st('pay_card_vip_entrance_no_white_list'), st('got_it_title'));
    if (!isVerified)
      return refuse(st('KYC_permission_failed', { level: KycLevel.lv2 }), st('card_apply_verify'), () =>
        navigate('KycResultPage'),
      );
    return true;
  };

  const isKnown = !isSignedIn || (cards && lists.data && kyc);
  return {
    check: isKnown ? check : undefined,
    /** Nothing but the account itself can still be missing. */
    isLetIn: isSignedIn && isInvited && isVerified && !held,
    hasFailed: !isKnown && Boolean(cardsError ?? lists.error ?? kycError),
    retry: () => {
      void refetchCards();
      void lists.refetch();
      if (kycError) void refetchKyc();
    },
  };
};
