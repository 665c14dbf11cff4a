import { navigate } from '@/base/route/navigation';
import { KycLevel, KycUserLevel } from '../../client/KycLevel';
import type { KycData } from '../../kyc/KycData';
import { startKYCLevelTwo } from '../../kyc/startKYCLevelTwo';
import type { KycPrompt } from './KycPrompt';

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
