import { useNavigation } from '@react-navigation/native';
import { navigateTo } from '@/base/route/navigation';
import { type Translate, useLocale, useStr } from '@/base/texts/translate';
import { AccountManager } from '../manager/AccountManager';
import { useAccountInfo } from '../state/accountHooks';
import { GotoSignInOrSignUpPage } from '../state/signNavigation';
import type { KycData } from './KycData';
import { checkEnableDWTShowNeedKYCAlert } from './kycGates';
import { useKycData } from './kycSlice';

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

/** Why the identity check was refused for good; nothing while there is still a way on. */
export const useKYCFinalFailedInfo = (kycData: KycData | undefined, translate: Translate) => {
  const [only, ...others] = kycData?.kycInfo?.levelInfo ?? [];
  if (!only || others.length > 0 || only.result !== 'FAILED') return undefined;
  return AccountManager.shared.parseKYCLevelTwoReason(translate, only.failReason);
};
