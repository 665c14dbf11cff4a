import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { useStr } from '@/base/texts/translate';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { activeCoupons } from '@/earn/coupons/couponList';
import { useUserRate } from '@/earn/coupons/useUserRate';
import { useUserProduct } from '@/earn/products/useUserProduct';
import { CouponEntry } from '@/earn/screens/coupons/CouponEntry';
import { recordTabs } from '@/earn/screens/records/recordTabs';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { ProductActions } from './ProductActions';
import { ProductFacts } from './ProductFacts';
import { pageConfigOf } from './productPageConfigs';
import { UserHoldingCard } from './UserHoldingCard';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
}

/** Content of a product's page: terms, the user's holding and its records. */
export const ProductView = ({ tag, product }: Props) => {
  const st = useStr();
  const isSignedIn = useIsLogin();
  const userData = useUserProduct(tag, product);
  const { data: coupons, error: couponsError } = useQuery({ ...activeCoupons(tag), enabled: isSignedIn });
  const rateOf = useUserRate(tag);
  const { Cards, records = recordTabs } = pageConfigOf(tag, product);
  const [selectedKey, selectKey] = useState<string>();
  // Some products have a tab that explains them. It is selected first for users who haven't invested yet.
  const explanationTab = records.find(({ explainsProduct }) => explainsProduct);
  const hasNotInvested = Number(userData.userProduct.holding?.amount) === 0;
  // A portfolio consists of several products. Users open these from the portfolio's page, which has explained them already.
  const isPartOfPortfolio = product.parent_composite_group_id !== undefined;
  const getInitialTab = () => {
    // Guests have no records.
    if (!isSignedIn) return explanationTab;
    const needsExplanation = hasNotInvested && !isPartOfPortfolio;
    return (needsExplanation && explanationTab) || records[0];
  };
  const currentTab = records.find(({ key }) => key === selectedKey) ?? getInitialTab();
  const areCouponsLoading = !coupons && !couponsError;
  const isUserDataLoading = !userData.userProduct.holding || !userData.unclaimed || areCouponsLoading;
  // Until the height of the holding is known, the records below it are hidden, so that they don't visibly move. After an error,
  // there is nothing to wait for.
  const isHoldingLoading = isSignedIn && isUserDataLoading && !userData.isFailed;
  const props = { tag, product, userProduct: userData.userProduct, coupon: coupons?.get(product.product_id) };
  return (
    <>
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.part}>
          <ProductFacts
            tag={tag}
            product={product}
            rate={rateOf(product, coupons, userData.userProduct.holding?.amount)}
            coupons={coupons}
          />
          {!isSignedIn && <SignInUpView disableImage text={st('no_login_text')} />}
          {isHoldingLoading && <SkeletonCard height={216} />}
          {isSignedIn && !isHoldingLoading && (
            <>
              <UserHoldingCard {...props} userData={userData} />
              <CouponEntry tag={tag} product={product} coupon={props.coupon} />
            </>
          )}
          {Cards && !isHoldingLoading && <Cards {...props} />}
        </View>
        <View style={isHoldingLoading && styles.invisible}>
          {isSignedIn && records.length > 1 && (
            <ChoicePills
              choices={records.map(({ key, title }) => ({ key, title: st(title) }))}
              chosen={currentTab?.key}
              onChoose={selectKey}
            />
          )}
          {currentTab && <currentTab.Records {...props} />}
        </View>
      </ScrollView>
      {isSignedIn && <ProductActions {...props} />}
    </>
  );
};

const styles = StyleSheet.create({
  content: { paddingBottom: 24 },
  part: { gap: 16, paddingHorizontal: 16, paddingTop: 8 },
  invisible: { opacity: 0 },
});
