/*
 * Joins each part of a portfolio with the user's data for it and with its active coupon, looked up
 * by product id; the query state that is returned is that of the user data alone.
 */
import { useIsLogin } from '@/account/state/accountHooks';
import { activeCoupons } from '@/earn/coupons/couponList';
import { useUserProducts } from '@/earn/products/useUserProduct';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import type { PortfolioPart } from './parts';

/** All parts of portfolios are arbitrage products. */
const tag = StakingModuleTag.fsArbitrageV2;

/** The parts of a portfolio, with the user's holdings and coupons. */
export const useParts = ({ coin, composite_products: products = [] }: EarnProduct) => {
  const { userDataOf, ...state } = useUserProducts(
    tag,
    coin,
    products.map(({ product_id }) => product_id),
  );
  // Only requested after login. Until the coupons arrive, `coupons` is undefined, and the parts
  // are listed without one.
  const { data: coupons } = useQuery({ ...activeCoupons(tag), enabled: useIsLogin() });
  const parts: readonly PortfolioPart[] = products.map((product) => ({
    product,
    ...userDataOf(product),
    coupon: coupons?.get(product.product_id),
  }));
  return { parts, ...state };
};
