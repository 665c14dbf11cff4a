import { getKycData } from '@/account/client/AccountService';
import { KycLevel, KycUserLevel } from '@/account/client/KycLevel';
import type { KycData } from '@/account/kyc/KycData';
import { startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import type { AccountInfo } from '@/account/state/accountInfo';
import type { SignNavigation } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';

/** What the prompts for the identity check are shown with. */
export interface KycPrompt {
  str: Translate;
  navigation: SignNavigation | undefined;
  accountInfo: AccountInfo;
  locale: string;
}

/** A user whom the exchange does not know yet, and wants to. */
export const needsFirstKycStep = ({ kycLevel, userLevel }: KycData): boolean =>
  Number(kycLevel) === KycLevel.lv0 && Number(userLevel) !== KycUserLevel.lv99;

/** Level 1, or level 2 where the exchange asks for nothing less. */
export const openFirstKycStep = (
  kycData: KycData,
  { str, navigation, accountInfo, locale }: KycPrompt,
  sourceFrom: string,
  kyc2From: string,
) => {
  if (kycData.OnlyKyc2)
    void startKYCLevelTwo(navigation, accountInfo.userId ?? '', kycData, str, locale, false, kyc2From);
  else navigate('KYC_LEVEL_ONE_APPLY', { sourceFrom, kyc2From });
};

/** Leads a new user on to the identity check. Where it can't be told whether they need it, they stay where they are. */
export const showKYCLevelPage = (prompt: KycPrompt, sourceFrom: string, kyc2From: string) => {
  getKycData().subscribe({
    next: (kycData) => {
      if (needsFirstKycStep(kycData)) openFirstKycStep(kycData, prompt, sourceFrom, kyc2From);
    },
    error: () => {},
  });
};
