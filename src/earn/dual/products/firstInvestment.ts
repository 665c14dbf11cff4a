import { KycLevel } from '@/account/client/KycLevel';
import { useKycData } from '@/account/kyc/kycSlice';
import { useIPLocale } from '@/base/ip/ipLocation';
import type { DualProduct } from '@/earn/dual/terms';

// The raised rate for a user's first investment isn't available everywhere.

const limitedCountries: ReadonlySet<string | undefined> = new Set(['MY', 'ID', 'LK']);

/** In these countries, new users only get the offer after level 2 verification. */
const useIsExcluded = () => {
  const kyc = useKycData();
  const country = useIPLocale()?.country_code;
  return Boolean(kyc?.isNewUser) && kyc?.kycLevel !== KycLevel.lv2 && limitedCountries.has(country);
};

/** Returns `products`, which all have the raised rate, or an empty list if the user can't get it. */
export const useFilterProductList = (products: readonly DualProduct[]): readonly DualProduct[] =>
  useIsExcluded() ? [] : products;
