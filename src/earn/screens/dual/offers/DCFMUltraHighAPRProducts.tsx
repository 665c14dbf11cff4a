/*
 * Lists the dual products with a raised rate, best rate first, under a heading that names the
 * highest one. The server's list passes through a filter for eligibility and then through sorting.
 * The screen compares the lists before and after the filter to tell why nothing is left: the user
 * has to verify their identity, nothing is offered, or loading failed.
 */
import { Text, View } from 'react-native';
import { KycLevel } from '@/account/client/KycLevel';
import { useKycData } from '@/account/kyc/kycSlice';
import { startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useLocale } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { highAPRProducts } from '@/earn/dual/dualQueries';
import { useFilterProductList as useEligibleProducts } from '@/earn/dual/products/firstInvestment';
import { sortProducts } from '@/earn/dual/products/sortProducts';
import { ProductItem } from '@/earn/screens/dual/products/ProductItem';
import { ProductsMissing } from '@/earn/screens/dual/products/ProductsMissing';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';

/** Asks users to verify their identity, if they need that for this offer. */
const VerificationRequired = () => {
  const { st } = useDualTexts();
  const locale = useLocale();
  const kyc = useKycData();
  // May be missing, in which case the verification below gets an empty string.
  const userId = useAccountInfoUserId();
  const style = useStyle(styles);
  return (
    <EmptyComponent
      drawing="person"
      text={st('KYC_permission_failed', { level: KycLevel.lv2 })}
      buttonText={st('account_kyc_go_certify')}
      // The first parameter has no effect.
      onPress={() => void startKYCLevelTwo(undefined, userId ?? '', kyc, st, locale)}
      style={style.place}
    />
  );
};

/** Shown if the server offers no products, such as after the user's first investment. Links to all products. */
const NothingOffered = () => {
  const { st } = useDualTexts();
  return (
    <EmptyComponent
      drawing="coins"
      text={st('dual_list_none')}
      buttonText={st('dual_list_all')}
      onPress={() => navigate('DualCoinFMProductList')}
      style={useStyle(styles).place}
    />
  );
};

/**
 * Keeps both `offered` and the filtered `products`. If the server sends 3 products and the filter
 * leaves 0, the user is asked to verify; if it sends 0, the text says that nothing is offered.
 */
const OfferedProducts = () => {
  const { st, num } = useDualTexts();
  const style = useStyle(styles);
  const list = useQuery(highAPRProducts);
  const offered = list.data?.products ?? [];
  // The filter removes all products for users that have to verify their identity first.
  const products = sortProducts(useEligibleProducts(offered), { key: 'annualized', method: 'desc' });
  // Only the first load counts. Once there is data or an error, a later refresh doesn't bring this
  // state back as long as either remains.
  const isLoading = !list.data && !list.error;
  // Goes by the filtered products, so a list that the filter has emptied counts as empty too.
  const stateOf = () => {
    if (isLoading) return RefreshState.HeaderRefreshing;
    return products.length ? RefreshState.Idle : RefreshState.EmptyData;
  };
  // Data takes precedence over an error: if a refresh fails after an empty answer, the user still
  // reads that nothing is offered. `ProductsMissing` is for the case without any data.
  const emptyContent = list.data ? <NothingOffered /> : <ProductsMissing list={list} />;
  // The heading can take its rate from `products[0]` because the sorting is descending, and it
  // disappears when the list is empty. The empty view is passed only after loading, as otherwise
  // users would briefly be told to verify or that there is nothing.
  return (
    <RefreshFlatList
      data={products}
      top={
        products[0] ? (
          <View style={style.head}>
            <Text style={style.maxRate}>
              {st('dual_boost_most', {
                // Rounded like the rates of the products below.
                rate: num(products[0].annualizedValue, {
                  style: 'percent',
                  precision: 2,
                  rounding: 'half_up',
                }),
              })}
            </Text>
            <Text style={style.text}>{st('dual_boost_text')}</Text>
          </View>
        ) : undefined
      }
      keyExtractor={({ product_id }) => product_id}
      // `isMixed`: the products differ in their coins and end dates.
      renderItem={({ item }) => <ProductItem isMixed product={item} />}
      refreshState={stateOf()}
      contentContainerStyle={style.content}
      {...(!isLoading && {
        ListEmptyComponent: offered.length ? <VerificationRequired /> : emptyContent,
      })}
    />
  );
};

/** Products with a raised rate for the user's first investment. */
export default function DCFMUltraHighAPRProducts() {
  // The query lives in `OfferedProducts`, so it starts only when `SignedInPage` renders its
  // children.
  const { st } = useDualTexts();
  return (
    <SignedInPage title={st('dual_boost_title')}>
      <OfferedProducts />
    </SignedInPage>
  );
}

/**
 * Defined below the components that use it, which works because they read it when they render,
 * after the module has loaded. `place` is shared by both empty views.
 */
const styles = createStyles((t) => ({
  content: { paddingBottom: 24 },
  head: { gap: 4, paddingHorizontal: 16, paddingVertical: 16 },
  maxRate: { ...font.figure, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
  place: { paddingTop: 64, paddingHorizontal: 16 },
}));
