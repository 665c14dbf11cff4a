/*
 * Shows arbitrage products in two titled groups, the regular ones before the exclusive ones.
 * `ProductList` loads the products and calls `arrange`, which splits them with one predicate and
 * its negation, so each product lands in exactly one group. The coupon query here holds that list
 * back until the coupons have loaded or its timeout has passed.
 */
import { useCallback } from 'react';
import { Text } from 'react-native';
import { useAccountInfoInitialized, useIsLogin } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { unusedCoupons } from '@/earn/coupons/couponList';
import { isFsaVipProduct, isProductNewUser } from '@/earn/products/attributes';
import { FSAProductCard } from '@/earn/screens/arbitrage/FSAProductCard';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { ProductList } from './ProductList';
import { SkeletonPage } from './SkeletonCards';

const tag = StakingModuleTag.fsArbitrageV2;

/** Whether a product is for new users or VIPs only. */
const isExclusive = (product: EarnProduct) =>
  isProductNewUser(product.attributes) || isFsaVipProduct(product);

/** Arbitrage products. Guests see them, too. */
export const FSArbitrageV2 = () => {
  const st = useStr();
  const style = useStyle(styles);
  const isInitialized = useAccountInfoInitialized();
  // The cards read these coupons themselves, to link to them. This query only lets the list wait for them.
  const coupons = useQuery({ ...unusedCoupons(tag), enabled: useIsLogin() });
  const arrange = useCallback(
    (products: readonly EarnProduct[]) => {
      // Filtered before the groups are built, as the title needs the count: of 10 products with 3
      // exclusive ones, it states 7. `ProductList` omits the title of a group without products.
      const regularProducts = products.filter((product) => !isExclusive(product));
      return [
        {
          title: st('fsa_categorized_product_section_type_normal', { count: regularProducts.length }),
          products: regularProducts,
        },
        {
          title: st('fsa_categorized_product_section_type_exclusive'),
          products: products.filter(isExclusive),
        },
      ];
    },
    [st],
  );
  // Until then, a user can't be told from a guest, and the list would start without the user's
  // holdings and coupons.
  if (!isInitialized) return <SkeletonPage />;
  return (
    <ProductList
      tag={tag}
      arrange={arrange}
      Card={FSAProductCard}
      header={<Text style={style.text}>{st('earn_arbitrage_promise_text')}</Text>}
      areCardCouponsLoading={coupons.isLoading}
      emptyState={st('earn_list_none')}
    />
  );
};

const styles = createStyles((t) => ({
  text: { paddingTop: 8, paddingBottom: 12, ...font.body, color: t.secondary },
}));
