import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { useStr } from '@/base/texts/translate';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { activeCoupons } from '@/earn/coupons/couponList';
import { useOwnRate } from '@/earn/coupons/useOwnRate';
import { useMine } from '@/earn/products/useMine';
import { CouponEntry } from '@/earn/screens/coupons/CouponEntry';
import { recordTabs } from '@/earn/screens/records/recordTabs';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { MyPart } from './MyPart';
import { ProductActions } from './ProductActions';
import { faceOf } from './productFaces';
import { ProductFacts } from './ProductFacts';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
}

/** What a product brings, what the user has in it, and what has happened to that. */
export const ProductView = ({ tag, product }: Props) => {
  const st = useStr();
  const isSignedIn = useIsLogin();
  const known = useMine(tag, product);
  const { data: coupons, error: noCoupons } = useQuery({ ...activeCoupons(tag), enabled: isSignedIn });
  const rateOf = useOwnRate(tag);
  const { Cards, records = recordTabs } = faceOf(tag, product);
  const [chosen, choose] = useState<string>();
  // Parts are opened from their portfolio, which has explained them.
  const isPart = product.parent_composite_group_id !== undefined;
  const isNew = !isSignedIn || (!isPart && Number(known.mine.holding?.amount) === 0);
  const first = (isNew && records.find(({ isForAll }) => isForAll)) || (isSignedIn ? records[0] : undefined);
  const shown = records.find(({ key }) => key === chosen) ?? first;
  /** The user's own part decides how much room it takes: until it is known, nothing is seen of what stands below. */
  const isToCome =
    isSignedIn && !known.isFailed && (!known.mine.holding || !known.unclaimed || !(coupons ?? noCoupons));
  const props = { tag, product, mine: known.mine, coupon: coupons?.get(product.product_id) };
  return (
    <>
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.part}>
          <ProductFacts tag={tag} product={product} rate={rateOf(product, coupons)} coupons={coupons} />
          {!isSignedIn && <SignInUpView disableImage text={st('earn_product_guest')} />}
          {isToCome && <SkeletonCard height={216} />}
          {isSignedIn && !isToCome && <MyPart {...props} known={known} />}
          {isSignedIn && !isToCome && <CouponEntry tag={tag} product={product} coupon={props.coupon} />}
          {Cards && !isToCome && <Cards {...props} />}
        </View>
        <View style={isToCome && styles.toCome}>
          {isSignedIn && records.length > 1 && (
            <ChoicePills
              choices={records.map(({ key, title }) => ({ key, title: st(title) }))}
              chosen={shown?.key}
              onChoose={choose}
            />
          )}
          {shown && <shown.Records {...props} />}
        </View>
      </ScrollView>
      {isSignedIn && <ProductActions {...props} />}
    </>
  );
};

const styles = StyleSheet.create({
  content: { paddingBottom: 24 },
  part: { gap: 16, paddingHorizontal: 16, paddingTop: 8 },
  toCome: { opacity: 0 },
});
