import { useEffect, useRef } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import { useLocale } from '@/base/texts/translate';
import { activeCoupons } from '@/earn/coupons/couponList';
import { useUserRate } from '@/earn/coupons/useUserRate';
import { StakingModuleTag } from '@/earn/terms';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { isProductNewUser } from './attributes';
import { holdingOf } from './holdingOf';
import { earnHoldings, earnProducts } from './productQueries';

const tag = StakingModuleTag.fsArbitrageV2;

/**
 * The arbitrage product that is reserved for new users (`item`), and the coupon that the user has activated for it
 * (`inUsedCoupon`). `rate` is the yearly rate with this coupon, as a fraction. Callers import this as `useNewcomerProduct`.
 */
export const useGetRiskArbitrageData = (isActive: boolean) => {
  const isSignedIn = useIsLogin();
  const { data: products, isLoading } = useQuery({ ...earnProducts(tag), enabled: isActive });
  const { data: coupons } = useQuery({ ...activeCoupons(tag), enabled: isActive && isSignedIn });
  const rateOf = useUserRate(tag, isActive);
  const product = products?.find(({ attributes }) => isProductNewUser(attributes));
  const activeCoupon = product && coupons?.get(product.product_id);
  // The rate depends on the investment only with a coupon, which can have a maximum amount.
  const { data: holdings } = useQuery({
    ...earnHoldings(tag),
    enabled: isActive && isSignedIn && activeCoupon !== undefined,
  });

  // The server translates product names, so a new language needs a refetch.
  const locale = useLocale();
  const loadedLocale = useRef(locale);
  useEffect(() => {
    if (loadedLocale.current === locale) return;
    loadedLocale.current = locale;
    void queries.refresh(earnProducts(tag).key);
    void queries.refresh(activeCoupons(tag).key);
  }, [locale]);

  return {
    item: product,
    loading: isLoading,
    inUsedCoupon: activeCoupon,
    rate: product && rateOf(product, coupons, holdings && holdingOf(product, holdings).amount),
  };
};
