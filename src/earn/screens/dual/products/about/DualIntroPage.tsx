/*
 * Shows what a dual investment is by filling texts, a payout comparison, a price chart and a
 * timeline with the numbers of one product. The default export takes the product from the route
 * parameters or loads it through the linked id, and shows loading, error or not-found text until
 * there is one. Only then is the explaining part mounted, so that part can rely on a complete
 * product. From there the user can go on to the quiz or to the purchase of the same product.
 */
import type { ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { LinkButton } from '@/component/form/LinkButton';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { investedCoinOf } from '@/earn/dual/figures';
import { calculateDCFMReturn } from '@/earn/dual/orders/payouts';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { linkedProduct } from '@/earn/dual/products/productId';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { PayoutComparison } from '@/earn/screens/dual/PayoutComparison';
import { openDualPurchase } from '@/earn/screens/dual/products/openers';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';
import { DualCoinFMPolyline } from './DualCoinFMPolyline';
import { ParagraphDate } from './ParagraphDate';

/**
 * Wraps its children under a title with the heading role, so screen readers can jump between the
 * parts of the long page.
 */
const Section = ({ title, children }: { title: string; children: ReactNode }) => {
  const style = useStyle(styles);
  return (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      {children}
    </View>
  );
};

/** Example amount that makes the numbers easy to read. */
const exampleAmountOf = (coin: string) => (coin.startsWith('USD') ? '1000' : '1');

/**
 * Needs a loaded product, as it reads the fields without checks. Everything except the current
 * price is derived from that product while rendering, so a different product changes all texts and
 * numbers together.
 */
const Introduction = ({ product }: { product: DualProduct }) => {
  const { st, num, description, date, nameOf, amountText, rate, daysLeft } = useDualTexts();
  const style = useStyle(styles);
  const { base, quote, strike, dual_type, expire_time, annualizedValue } = product;
  // Undefined as long as no index price is known. The page doesn't wait for it: the comparison
  // gets the undefined price and the other parts don't need it.
  const price = useDualIndexPrice(base, quote)?.index;
  // Invests the base coin, which is sold if the price is above the strike price at the end.
  const isSale = dual_type === DualCoinType.base;
  // The coin depends on the type of the product, and it decides the example amount as well as the
  // unit shown in the heading of the outcomes.
  const { coin } = investedCoinOf(product, dual_type);
  // A coin whose name starts with "USD" gives '1000', while BTC gives '1'. The heading and the
  // payout calculation both use this value, so the displayed results belong to the displayed
  // amount.
  const exampleAmount = exampleAmountOf(coin);
  const end = date(expire_time);
  // Shared by the answer about losses and the timeline text for the end. Here `price` is the
  // strike price, not the current index price above.
  const textParams = { coin: nameOf(base), price: num(strike), date: end };
  // The translated questions are also the React keys of their sections, so two entries must not
  // have the same text.
  const questions = [
    { q: st('dual_intro_loss'), a: st(isSale ? 'dual_intro_loss_sell' : 'dual_intro_loss_buy', textParams) },
    { q: st('dual_intro_leave'), a: st('dual_intro_leave_answer') },
  ];
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <View style={style.head}>
          <Text style={style.rate}>{rate(annualizedValue)}</Text>
          <Text style={style.text}>{st('dual_intro_rate', { days: daysLeft(expire_time) })}</Text>
        </View>
        <Text style={style.text}>{description(product)}</Text>
        <Section title={st('dual_intro_outcomes', { amount: amountText(exampleAmount, coin) })}>
          <PayoutComparison
            type={dual_type}
            strike={strike}
            // The payouts `below` and `above` the strike price.
            {...calculateDCFMReturn(exampleAmount, product)}
            price={price}
          />
        </Section>
        <Section title={st('dual_intro_price')}>
          <DualCoinFMPolyline product={product} />
        </Section>
        <Section title={st('dual_intro_course')}>
          <ParagraphDate
            lineArray={[
              { title: st('dual_intro_today'), description: st('dual_intro_today_text') },
              { title: end, description: st('dual_intro_end_text', textParams) },
              { title: st('dual_intro_after'), description: st('dual_intro_after_text') },
            ]}
          />
        </Section>
        {questions.map(({ q, a }) => (
          <Section key={q} title={q}>
            <Text style={style.text}>{a}</Text>
          </Section>
        ))}
        <LinkButton text={st('dual_exam_title')} onPress={() => navigate('DualInvestExam')} />
      </ScrollView>
      <PageFooter>
        <PrimaryButton
          // This text reads "Invest".
          title={st('sr_condition_tip_detail')}
          onPress={() => openDualPurchase(product)}
        />
      </PageFooter>
    </>
  );
};

/** Explains dual investments with an actual product as the example. */
export default function DualIntroPage() {
  // Must stay above the other steps without conditions: the hooks run in the same order whether
  // the product was passed, is loading or can't be found.
  const { st, title } = useDualTexts();
  // The page can be opened without parameters. The id is then an empty string and no product is
  // passed along.
  const { product_id = '', product: initialProduct } = useParams('DualIntroPage') ?? {};
  const linkedQuery = linkedProduct(product_id);
  // A hook can't be skipped, so the query is set up even if there is nothing to load, and
  // `enabled` decides whether it runs. That takes a usable link and no product in the parameters.
  const productQuery = useQuery({
    // Without a valid link, a placeholder that is never sent.
    ...(linkedQuery ?? {
      key: ['earnDual', 'linked', product_id],
      // Satisfies the type of the query. `enabled` is false whenever this function is used,
      // because both depend on `linkedQuery` being undefined.
      queryFn: () => Promise.resolve(undefined),
    }),
    enabled: linkedQuery !== undefined && !initialProduct,
  });
  const { data } = productQuery;
  // A product from the parameters wins and is shown at once. Otherwise this is undefined until the
  // query has data.
  const product = initialProduct ?? data;
  // The title is general until the product is known. Without a product, a failed query passes no
  // `text`, so that an error isn't presented as a product that doesn't exist.
  return (
    <SignedInPage title={product ? title(product) : st('dual_intro_title')}>
      {product ? (
        <Introduction product={product} />
      ) : (
        <PageLoadingOrError
          query={productQuery}
          text={productQuery.error ? undefined : st('dual_product_no_found')}
        />
      )}
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 24, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  head: { gap: 4 },
  rate: {
    ...font.figure,
    fontWeight: '600',
    color: t.increase,
    fontVariant: ['tabular-nums'],
  },
  section: { gap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
}));
