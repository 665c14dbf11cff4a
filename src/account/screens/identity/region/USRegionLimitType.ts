import { named } from '@/network/named';

/** Why a user's country stands in the way of level 1. */
export const USRegionLimitType = named('kyc_level1_ip', 'kyc_level1_not_support', 'kyc_level1_forbidden');
export type USRegionLimitType = keyof typeof USRegionLimitType;

const codes = {
  KYC_NOT_SUPPORT_US_REGION_ERROR: USRegionLimitType.kyc_level1_not_support,
  KYC_FORBIDDEN_REGION_ERROR: USRegionLimitType.kyc_level1_forbidden,
};

/** The limit that a refusal of the server names, if it is one. */
export const regionLimitOf = (message: string): USRegionLimitType | undefined =>
  Object.entries(codes).find(([code]) => message.includes(code))?.[1];
