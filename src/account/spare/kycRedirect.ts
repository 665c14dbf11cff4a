import { useNavigation } from '@react-navigation/native';
import { checkEnableDWTShowNeedKYCAlert } from '@/account/kyc/kycGates';
import { useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfo } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigateTo } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';

// Spare: no page opens another one through this check today.

/** Opens a page only for a signed-in user whose identity level is high enough; others are shown the way there. */
export const useRedirectAfterKycCheck = () => {
  const account = useAccountInfo();
  const kycData = useKycData();
  const st = useStr();
  const locale = useLocale();
  const navigation = useNavigation();
  return (name: string, params?: object) => {
    if (!account.userId) GotoSignInOrSignUpPage(navigation);
    else if (checkEnableDWTShowNeedKYCAlert(account, kycData, st, navigation, locale))
      navigateTo(name, params);
  };
};
