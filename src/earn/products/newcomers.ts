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

/** The arbitrage product for new users, with its active coupon. `rate` is the yearly rate with this coupon, as a fraction. */
export const useGetRiskArbitrageData = (isActive: boolean) => {
  const isLogin = useIsLogin();
  const { data: products, isLoading } = useQuery({ ...earnProducts(tag), enabled: isActive });
  const { data: coupons } = useQuery({ ...activeCoupons(tag), enabled: isActive && isLogin });
  const rateOf = useUserRate(tag, isActive);
  const item = products?.find(({ attributes }) => isProductNewUser(attributes));
  const inUsedCoupon = item && coupons?.get(item.product_id);
  // The rate depends on the investment only with a coupon, which can have a maximum amount.
  const { data: holdings } = useQuery({
    ...earnHoldings(tag),
    enabled: isActive && isLogin && inUsedCoupon !== undefined,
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
    item,
    loading: isLoading,
    inUsedCoupon,
    rate: item && rateOf(item, coupons, holdings && holdingOf(item, holdings).amount),
  };
};
