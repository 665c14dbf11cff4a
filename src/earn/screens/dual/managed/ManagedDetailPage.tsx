/*
 * Shows one managed dual investment product with the user's amount, its yearly rate and a paged
 * history, and opens a sheet to invest or redeem. The name of the route is passed down as
 * `pageName`: its entry in `managedPages` supplies the kind of products to query, the request for
 * records and whether redeeming is possible. The product is looked up by the route's id in the
 * queried list, and the copy in the route stands in until that list has loaded. No component here
 * keeps the product in state, so refreshed query data reaches the figures and buttons through
 * props.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import { ScrollView, Text, View } from 'react-native';
import { map } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import type { StackParams } from '@/base/route/navigation';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { PagedRows } from '@/component/list/PagedRows';
import { usePagedList } from '@/component/list/usePagedList';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { RecordCard } from '@/component/row/RecordCard';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { toast } from '@/component/toast/toast';
import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';
import { isOpenForInvestment, managedProducts } from '@/earn/dual/managed/managedProducts';
import { earnLockKey } from '@/earn/money/changeEarn';
import { MainFigure } from '@/earn/screens/dual/MainFigure';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useUserAmountText } from '@/earn/screens/dual/useUserAmountText';
import { useQuery } from '@/network/query/useQuery';
import { type ManagedPageName, managedPages } from './managedPages';

/** Explains that the product always reinvests. The switch can't be turned off. */
const DualAutoItem = ({ coin1, coin2 }: { coin1: string; coin2: string }) => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  // Also labels the switch for screen readers, as the visible title is a separate element.
  const title = st('dual_invest_auto_invest_title');
  return (
    <View style={style.auto}>
      <View style={style.words}>
        <Text style={style.title}>{title}</Text>
        <Text style={style.text}>{st('dual_invest_auto_invest_des', { coin1, coin2 })}</Text>
      </View>
      <VelkorSwitch
        value
        aria-label={title}
        onValueChange={() => toast(st('dual_invest_auto_invest_change_nonsupport'))}
      />
    </View>
  );
};

/**
 * `pageName` travels with the product because the product alone doesn't tell which entry of
 * `managedPages` applies.
 */
interface Props {
  pageName: ManagedPageName;
  product: ManagedProduct;
}

const Records = ({ pageName, product }: Props) => {
  const { st } = useDualTexts();
  const userAmountText = useUserAmountText();
  const style = useStyle(styles);
  const { product_id } = product;
  // The key contains both the page and the product, so that the histories of two products don't
  // share cached rows. Each response is reshaped to `rows` and `next`, where `next` is the token
  // for requesting the following page.
  const records = usePagedList({
    key: ['earnDual', 'managed', 'records', pageName, product_id],
    queryFn: (page_token = '') =>
      managedPages[pageName]
        .records(product_id, page_token)
        .pipe(map(({ records: rows, next_token: next }) => ({ rows, next }))),
  });
  return (
    <View>
      <Text role="heading" style={[style.title, style.inset]}>
        {st('dual_managed_records')}
      </Text>
      <PagedRows pages={records} emptyState={st('dual_managed_records_none')}>
        {({ create_time, coin, amount }) => (
          <RecordCard
            key={`${create_time} ${amount}`}
            title={st('fund_purchase_finish')}
            time={create_time}
            value={<Text style={style.amount}>{userAmountText(amount, coin)}</Text>}
          />
        )}
      </PagedRows>
    </View>
  );
};

const Detail = ({ pageName, product }: Props) => {
  const { st, nameOf, rate } = useDualTexts();
  const style = useStyle(styles);
  const userAmountText = useUserAmountText();
  // The lock belongs to this product id, and both buttons follow it: while a change is running,
  // "Redeem" is disabled and "Invest" shows that it is loading.
  const isBusy = useBusy(earnLockKey(product.product_id));
  // Products without redemption end by themselves, so they have no switch for reinvesting.
  const { canRedeem } = managedPages[pageName];
  const { base, currency, coin, amount, apr } = product;
  // The sheet's code is imported on demand. It receives the product as it was when this component
  // last rendered before the tap.
  const openMoneySheet = (action: 'invest' | 'redeem') =>
    openLazySheet(() => import('./ManagedMoneySheet'), { pageName, product, action });
  // The footer is outside the scroll view, so the buttons stay in place while the history scrolls.
  // `Number` makes amounts such as "0" and "0.00" equal: nothing can be redeemed, and "Invest"
  // alone fills the row. With "25" and `canRedeem`, two buttons of equal width share it.
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <View style={style.part}>
          <View style={style.pair}>
            <DualProductCoinIcon base={base} quote={currency} imageSize={32} />
            <Text role="heading" style={style.title}>{`${nameOf(base)}/${nameOf(currency)}`}</Text>
          </View>
          <MainFigure caption={st('dual_managed_yours')} figure={userAmountText(amount, coin)}>
            {st('dual_rate_yearly', { rate: rate(apr) })}
          </MainFigure>
          {canRedeem && <DualAutoItem coin1={nameOf(base)} coin2={nameOf(currency)} />}
        </View>
        <Records pageName={pageName} product={product} />
      </ScrollView>
      <PageFooter style={style.foot}>
        {canRedeem && Number(amount) !== 0 && (
          <VButton
            text={st('redeem')}
            disabled={isBusy}
            onPress={() => openMoneySheet('redeem')}
            style={style.button}
          />
        )}
        <VButton
          type={VButtonType.primary}
          // Despite its id, this text is "Invest".
          text={st('sr_condition_tip_detail')}
          disabled={!isOpenForInvestment(product)}
          loading={isBusy}
          onPress={() => openMoneySheet('invest')}
          style={style.button}
        />
      </PageFooter>
    </>
  );
};

const Content = ({
  pageName,
  routeParams,
}: {
  pageName: ManagedPageName;
  /**
   * Partial, as either value can be missing: without `product` there is nothing to show before the
   * list has loaded, and without a matching `product_id` nothing after that.
   */
  routeParams: Partial<StackParams[ManagedPageName]>;
}) => {
  const { st } = useDualTexts();
  const { product: initialProduct, product_id } = routeParams;
  const productsQuery = useQuery(managedProducts(managedPages[pageName].kind));
  const { data } = productsQuery;
  // Searched again on each render, so a new amount or rate in the list replaces the old one.
  const currentProduct = data?.products.find((product) => product.product_id === product_id);
  // Until the products are loaded, the page shows the one from the list that the user came from.
  const product = data ? currentProduct : initialProduct;
  // Once there is data, `initialProduct` no longer counts: if the list lacks the id, the details
  // give way to the message below. Before that, a loading state or error appears only if the route
  // brought no product.
  if (product) return <Detail pageName={pageName} product={product} />;
  // Without permission, only products that the user has invested in are listed.
  const missingText = data?.isPermitted === false ? 'dual_managed_forbidden' : 'dual_product_no_found';
  // The text is passed only with loaded data. Otherwise it is undefined, as a product can't be
  // called missing before the list is known.
  return <PageLoadingOrError query={productsQuery} text={data && st(missingText)} />;
};

/** A product whose dual investments the exchange or a third party selects, with the user's investment and its history. */
export default function ManagedDetailPage() {
  const { st } = useDualTexts();
  const { name, params } = useRoute<RouteProp<StackParams, ManagedPageName>>();
  // React Navigation leaves `params` undefined if a page is opened without any.
  const routeParams: Partial<typeof params> = params ?? {};
  return (
    <SignedInPage title={st('dual_managed_page')}>
      <Content pageName={name} routeParams={routeParams} />
    </SignedInPage>
  );
}

/**
 * `content` has no horizontal padding, so that the rows of the history can span the full width.
 * `part` and `inset` add the 16 where it is needed.
 */
const styles = createStyles((t) => ({
  content: { gap: 24, paddingVertical: 16 },
  part: { gap: 16, paddingHorizontal: 16 },
  pair: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  inset: { paddingHorizontal: 16 },
  auto: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  words: { flex: 1, gap: 4 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  amount: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  button: { flex: 1, paddingHorizontal: 8 },
  foot: { flexDirection: 'row', gap: 12 },
}));
