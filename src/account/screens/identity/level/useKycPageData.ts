import { useCurrentKycData } from '@/account/kyc/useCurrentKycData';

/** `useCurrentKycData` for pages that show the level: they treat a response without one as missing. */
export const useKycPageData = (origin: string) => {
  const { kycData, ...loadingState } = useCurrentKycData(origin);
  return { ...loadingState, kycData: Number.isNaN(kycData?.kycLevel) ? undefined : kycData };
};
