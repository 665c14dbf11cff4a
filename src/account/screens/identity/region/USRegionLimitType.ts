import { stringEnum } from '@/network/stringEnum';

/**
 * Reasons why users can't reach level 1 of the verification: their IP address is in the US, or the selected country has its own
 * edition of the app (`not_support`), or none (`forbidden`).
 */
export const USRegionLimitType = stringEnum(
  'kyc_level1_ip',
  'kyc_level1_not_support',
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
