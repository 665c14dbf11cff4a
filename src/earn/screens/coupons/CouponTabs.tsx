/*
 * Shows coupons under a row of tabs, where the selected tab decides which module tag is queried.
 * `CouponTabs` holds the tab index, turns it into a tag and passes that with its own props to
 * `CouponList`, which loads the coupons and looks up the product names. The callbacks come from
 * the page, so the same list serves pages with and without actions.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedList } from '@/component/list/PagedList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { BonusCoupon, BonusCouponState } from '@/earn/coupons/bonusCoupon';
import { useBonusCouponList } from '@/earn/coupons/couponList';
import { kindsWithCoupons } from '@/earn/products/earnKinds';
import { earnProducts } from '@/earn/products/productQueries';
import { StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { FSABonusCouponCardItem } from './FSABonusCouponCardItem';

interface ListProps {
  tag: StakingModuleTag;
  states: readonly BonusCouponState[];
  /** Text for an empty list. */
  emptyState: string;
  /** Action of the button in an empty list. */
  showProducts?: (tag: StakingModuleTag) => void;
  /** Action of unused coupons. */
  onUse?: (coupon: BonusCoupon, tag: StakingModuleTag) => void;
}

const CouponList = ({ tag, states, emptyState, showProducts, onUse }: ListProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // Products are needed only for the names on the cards. Until they load, the list is empty, no
  // name is found, and the cards show without one. A product with two parts gives three entries
  // here: itself, then its parts.
  const { data: products = [] } = useQuery(earnProducts(tag));
  // A coupon can be for a part of a combined product.
  const productsAndParts = products.flatMap((product) => [product, ...(product.composite_products ?? [])]);
  // A card has a button only if the page passes `onUse` and the coupon is unused, so a page
  // without `onUse` shows plain cards. `useBonusCouponList` is a hook inside the JSX, which works
  // because no return comes before it.
  return (
    <PagedList
      list={useBonusCouponList({ moduleTag: tag, states })}
      keyExtractor={({ txid }) => txid}
      renderItem={({ item }) => (
        <View style={style.card}>
          <FSABonusCouponCardItem
            coupon={item}
            productName={
              productsAndParts.find(({ product_id }) => product_id === item.product_id)?.product_name
            }
            button={
              onUse && item.state === 'unused'
                ? { title: st('earn_coupon_use'), onPress: () => onUse(item, tag) }
                : undefined
            }
          />
        </View>
      )}
      contentContainerStyle={style.content}
      emptyState={{
        drawing: 'coupon',
        text: emptyState,
        buttonText: st('earn_coupons_products'),
        onPress: showProducts && (() => showProducts(tag)),
      }}
    />
  );
};

/** The user's coupons in some states, with a tab for each kind of product. */
export const CouponTabs = (props: Omit<ListProps, 'tag'>) => {
  const st = useStr();
  const style = useStyle(styles);
  const [index, setIndex] = useState(0);
  // The fallbacks cover an index without an entry, which would otherwise throw on destructuring.
  // The tag is also the key of the list below, so switching tabs mounts a new list instead of
  // carrying over the state of the previous one.
  const { tag = StakingModuleTag.fsArbitrageV2 } = kindsWithCoupons[index] ?? {};
  return (
    <>
      <SliderTopBar
        items={kindsWithCoupons.map(({ title }) => ({ title: st(title) }))}
        index={index}
        onSelected={setIndex}
        style={style.tabs}
      />
      <CouponList key={tag} tag={tag} {...props} />
    </>
  );
};

const styles = createStyles(() => ({
  tabs: { marginHorizontal: 16, marginVertical: 8 },
  content: { paddingHorizontal: 16, paddingBottom: 24 },
  card: { paddingTop: 12 },
}));
