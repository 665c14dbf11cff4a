import { useCallback } from 'react';
import { Text, View } from 'react-native';
import { useAccountInfoInitialized, useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { unusedCoupons } from '@/earn/coupons/couponList';
import { useUserRate } from '@/earn/coupons/useUserRate';
import { isFsaVipProduct, isProductNewUser } from '@/earn/products/attributes';
import { earnProducts } from '@/earn/products/productQueries';
import { FSAProductCard } from '@/earn/screens/arbitrage/FSAProductCard';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { ProductList } from './ProductList';
import { SkeletonPage } from './SkeletonCards';

const tag = StakingModuleTag.fsArbitrageV2;

/** Whether a product is for new users or VIPs only. */
const isExclusive = (product: EarnProduct) =>
  isProductNewUser(product.attributes) || isFsaVipProduct(product);

/** Headline with the highest rate. */
const BestRate = () => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { data = [], isLoading } = useQuery(earnProducts(tag));
  const rateOf = useUserRate(tag);
  const rates = data
    .filter((product) => !isExclusive(product))
    .flatMap((product) => rateOf(product) ?? [])
    .filter((rate) => !rate.isNaN());
  if (!rates.length && !isLoading) return null;
  // While loading, an invisible placeholder keeps the height.
  const highestRate = rates.length ? SafeDecimal.max(...rates) : 0.125;
  return (
    <View style={style.promise}>
      <Text role="heading" aria-hidden={!rates.length} style={[style.rate, !rates.length && style.skeleton]}>
        {st('earn_arbitrage_best', { rate: num(highestRate, { style: 'percent', precision: 1 }) })}
      </Text>
      <Text style={style.text}>{st('earn_arbitrage_promise_text')}</Text>
    </View>
  );
};

/** Arbitrage products. Guests see them, too. */
export const FSArbitrageV2 = () => {
  const st = useStr();
  const isInitialized = useAccountInfoInitialized();
  // The cards read these coupons themselves, to link to them. This query only lets the list wait for them.
  const coupons = useQuery({ ...unusedCoupons(tag), enabled: useIsLogin() });
  const arrange = useCallback(
    (products: readonly EarnProduct[]) => {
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
  if (!isInitialized) return <SkeletonPage />;
  return (
    <ProductList
      tag={tag}
      arrange={arrange}
      Card={FSAProductCard}
      header={<BestRate />}
      areCardCouponsLoading={coupons.isLoading}
      emptyState={st('earn_list_none')}
    />
  );
};

const styles = createStyles((t) => ({
  promise: { gap: 4, paddingTop: 8, paddingBottom: 20 },
  rate: { ...font.figure, fontWeight: '600', color: t.accent },
  skeleton: { borderRadius: corner.tag, backgroundColor: t.fill, color: 'transparent' },
  text: { ...font.body, color: t.secondary },
}));
