import { type ComponentType, type ReactElement, type ReactNode, useMemo } from 'react';
import { Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { activeCoupons } from '@/earn/coupons/couponList';
import { useUserRate } from '@/earn/coupons/useUserRate';
import { isSoldOut } from '@/earn/products/earnKinds';
import { holdingOf } from '@/earn/products/holdingOf';
import { earnHoldings, earnProducts, earnQuotas } from '@/earn/products/productQueries';
import { quotaOf } from '@/earn/products/quotaOf';
import { CouponMark } from '@/earn/screens/coupons/CouponMark';
import { openProduct } from '@/earn/screens/product/productPages';
import { extraRateOf } from '@/earn/staking/expectedInterest';
import type { EarnBalance, EarnProduct, StakingModuleTag } from '@/earn/terms';
import { EarnCard } from '@/earn/views/EarnCard';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { SkeletonCards } from './SkeletonCards';

export interface Section {
  title?: string;
  products: readonly EarnProduct[];
}

export interface CardProps {
  tag: StakingModuleTag;
  product: EarnProduct;
  holding?: EarnBalance;
  /** The holding failed to load. Otherwise, an undefined `holding` means that the user has none. */
  isHoldingUnknown?: boolean;
  /** Badge of the active coupon. */
  coupon?: ReactNode;
  /** Yearly rate as a fraction, including the user's coupon. */
  rate: SafeDecimal | undefined;
  /** Undefined while the quotas are unknown. */
  isSoldOut?: boolean;
}

const ProductCard = (props: CardProps) => {
  const num = useNum();
  const { tag, product } = props;
  const extra = extraRateOf(product, now());
  return (
    <EarnCard
      {...props}
      badge={extra && num(extra.rate, { style: 'percent', precision: 2, sign: 'always' })}
      onPress={() => openProduct(tag, product.product_id)}
    />
  );
};

/** Whether the user's coupons take longer than three seconds, counted from when the products have loaded. */
const useCouponTimeout = (areProductsLoading: boolean): boolean => {
  // A new limit restarts the timer, so the three seconds begin when the products have loaded. They usually load within the minute.
  const { isLate } = useLoadTimeout(areProductsLoading ? minute : 3000);
  return isLate;
};

interface Props {
  tag: StakingModuleTag;
  /** Filters, sorts and groups the products. Pass a stable function, as a new one arranges them again. */
  arrange?: (
    products: readonly EarnProduct[],
    holdings: ReadonlyMap<string, EarnBalance> | undefined,
  ) => readonly Section[];
  Card?: ComponentType<CardProps>;
  header?: ReactElement;
  /** Whether data for sorting is still loading. The products wait for it, so that they don't move afterwards. */
  isSortDataLoading?: boolean;
  /** Whether `Card` shows further coupons that are still loading, besides the badges. */
  areCardCouponsLoading?: boolean;
  /** Text for an empty list. */
  emptyState: string;
}

const asSingleGroup: NonNullable<Props['arrange']> = (products) => [{ products }];

/** Products of a kind with the user's holdings. The list loads the data of all cards. */
export const ProductList = ({
  tag,
  arrange = asSingleGroup,
  Card = ProductCard,
  header,
  isSortDataLoading = false,
  areCardCouponsLoading = false,
  emptyState,
}: Props) => {
  const style = useStyle(styles);
  const list = useQuery(earnProducts(tag));
  const isSignedIn = useIsLogin();
  const holdingsQuery = useQuery({ ...earnHoldings(tag), enabled: isSignedIn });
  const holdings = holdingsQuery.data;
  const quotas = useQuery({ ...earnQuotas(tag), enabled: isSignedIn });
  const { data: coupons, isLoading: areCouponsLoading } = useQuery({
    ...activeCoupons(tag),
    enabled: isSignedIn,
  });
  const areCouponsLate = useCouponTimeout(list.isLoading);
  const rateOf = useUserRate(tag);
  const rows = useMemo(
    () =>
      arrange(list.data ?? [], holdings).flatMap(({ title, products }): (string | EarnProduct)[] =>
        products.length && title !== undefined ? [title, ...products] : [...products],
      ),
    [arrange, list.data, holdings],
  );
  // The list waits for the holdings and coupons of its cards, as content that is added later would move the cards below it.
  const areHoldingsLoading = isSignedIn && !holdings && !holdingsQuery.error;
  const isWaitingForCoupons = (areCouponsLoading || areCardCouponsLoading) && !areCouponsLate;
  const isCardDataLoading = isSortDataLoading || areHoldingsLoading || isWaitingForCoupons;
  const stateOf = () => {
    if (list.isLoading) return RefreshState.HeaderRefreshing;
    if (list.error) return RefreshState.Failure;
    if (isCardDataLoading) return RefreshState.HeaderRefreshing;
    return rows.length ? RefreshState.Idle : RefreshState.EmptyData;
  };
  const refreshState = stateOf();
  return (
    <RefreshFlatList
      data={isCardDataLoading ? [] : rows}
      keyExtractor={(row) => (typeof row === 'string' ? row : row.product_id)}
      getItemType={(row) => typeof row}
      renderItem={({ item }) => {
        if (typeof item === 'string')
          return (
            <Text role="heading" style={style.title}>
              {item}
            </Text>
          );
        const coupon = coupons?.get(item.product_id);
        const holding = holdings && holdingOf(item, holdings);
        return (
          <View style={style.card}>
            <Card
              tag={tag}
              product={item}
              holding={holding}
              isHoldingUnknown={!holdings && holdingsQuery.error !== null}
              coupon={coupon && <CouponMark tag={tag} product={item} coupon={coupon} />}
              rate={rateOf(item, coupons, holding?.amount)}
              isSoldOut={quotas.data && isSoldOut(item, quotaOf(tag, item, quotas.data))}
            />
          </View>
        );
      }}
      top={refreshState === RefreshState.Failure && !list.data ? undefined : header}
      refreshState={refreshState}
      onHeaderRefresh={() => Promise.all([list.refetch(), holdingsQuery.refetch(), quotas.refetch()])}
      contentContainerStyle={style.content}
      {...(refreshState === RefreshState.EmptyData && {
        ListEmptyComponent: <EmptyComponent text={emptyState} style={style.empty} />,
      })}
      {...(refreshState === RefreshState.HeaderRefreshing && { ListEmptyComponent: <SkeletonCards /> })}
    />
  );
};

const styles = createStyles((t) => ({
  content: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  card: { paddingBottom: 12 },
  title: {
    paddingTop: 8,
    paddingBottom: 12,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
  },
  empty: { paddingTop: 64 },
}));
