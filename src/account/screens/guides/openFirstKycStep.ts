import { getKycData } from '@/account/client/AccountService';
import { KycLevel, KycUserLevel } from '@/account/client/KycLevel';
import type { KycData } from '@/account/kyc/KycData';
import { startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import type { AccountInfo } from '@/account/state/accountInfo';
import type { SignNavigation } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';

/** Context of prompts for identity verification. */
export interface KycPrompt {
  str: Translate;
  navigation: SignNavigation | undefined;
  accountInfo: AccountInfo;
  locale: string;
}

/** Whether the user is neither verified nor exempt. */
export const needsFirstKycStep = ({ kycLevel, userLevel }: KycData): boolean =>
  Number(kycLevel) === KycLevel.lv0 && Number(userLevel) !== KycUserLevel.lv99;

interface KycSource {
  /** "signUp" for new users, who may postpone level 1. */
  sourceFrom: string;
  /** Name of the calling page, for analytics. */
  kyc2From: string;
}

/** Opens level 1, or level 2 if the exchange requires it. */
export const openFirstKycStep = (
  kycData: KycData,
  { str, navigation, accountInfo, locale }: KycPrompt,
  { sourceFrom, kyc2From }: KycSource,
) => {
  if (kycData.OnlyKyc2)
    // `navigation` has no effect.
    void startKYCLevelTwo(navigation, accountInfo.userId ?? '', kycData, str, locale, { kyc2From });
  else navigate('KYC_LEVEL_ONE_APPLY', { sourceFrom, kyc2From });
};

/** Opens identity verification for new users who need it. Does nothing if the level can't be loaded. */
export const showKYCLevelPage = (prompt: KycPrompt, sourceFrom: string, kyc2From: string) => {
  getKycData().subscribe({
    next: (kycData) => {
      if (needsFirstKycStep(kycData)) openFirstKycStep(kycData, prompt, { sourceFrom, kyc2From });
    },
    error: () => {},
  });
};
