// Spare: not used by any page at present.

import { useNavigation } from '@react-navigation/native';
import { checkEnableDWTShowNeedKYCAlert } from '@/account/kyc/kycGates';
import { useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfo } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigateTo } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';

/** Opens a page if the user may deposit, withdraw and trade. Otherwise leads to the sign-in or to the required verification. */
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
