import { KycLevel } from '@/account/client/KycLevel';
import { useKycData } from '@/account/kyc/kycSlice';
import { useIPLocale } from '@/base/ip/ipLocation';
import type { DualProduct } from '@/earn/dual/terms';

// The higher rate of a user's first investment, which isn't the same everywhere.

const lowerIn: ReadonlySet<string | undefined> = new Set(['MY', 'ID', 'LK']);

/** A new user who still has to say who they are, in a country where the activity is smaller. */
const useIsLimited = () => {
  const kyc = useKycData();
  const country = useIPLocale()?.country_code;
  return Boolean(kyc?.isNewUser) && kyc?.kycLevel !== KycLevel.lv2 && lowerIn.has(country);
};

export const useFilterProductList = (products: readonly DualProduct[]): readonly DualProduct[] =>
  useIsLimited() ? [] : products;
