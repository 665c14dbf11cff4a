import { useKycData } from '@/account/kyc/kycSlice';
import { getCountryList, ModuleScene } from '@/account/regions/getCountryList';
import type { Person } from '@/wallet/fiat/personFields';

/** Initial values of forms for a bank or billing address: the country from the user's identity verification, if known. */
export const useIdentityDefaults = (): Person => {
  const region = useKycData()?.kycRegion;
  const homeCountry = getCountryList(ModuleScene.compliance).find(({ codeAlpha3 }) => codeAlpha3 === region);
  return { country: homeCountry?.code };
};
