import { stringEnum } from '@/network/stringEnum';

/** Reasons why users can't reach level 1 of the verification. */
export const USRegionLimitType = stringEnum(
  // The user's IP address is in the US.
  'kyc_level1_ip',
  // The user has selected the US, which has its own edition of the app.
  'kyc_level1_not_support',
  // The app isn't available in the selected country.
  'kyc_level1_forbidden',
);
export type USRegionLimitType = keyof typeof USRegionLimitType;

const limitsByErrorCode = {
  KYC_NOT_SUPPORT_US_REGION_ERROR: USRegionLimitType.kyc_level1_not_support,
  KYC_FORBIDDEN_REGION_ERROR: USRegionLimitType.kyc_level1_forbidden,
};

/** Finds the region limit in an error message of the server. Not for `kyc_level1_ip`, which the app detects itself. */
export const regionLimitOf = (message: string): USRegionLimitType | undefined =>
  Object.entries(limitsByErrorCode).find(([code]) => message.includes(code))?.[1];
