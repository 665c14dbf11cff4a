/*
 * Shows the minimum payout, if the route has one, and below it three suggestions for using the
 * money. Each suggestion loads its own data, so a slow or failed request affects only its own row.
 * The price row is hidden until a coin is chosen, while the other two are there from the start and
 * show their rates once known. A tap reports an event and then leaves for another page.
 */
import { StackActions, useNavigation } from '@react-navigation/native';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ChartNoAxesCombined from 'lucide-react-native/icons/chart-no-axes-combined';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { Page } from '@/component/page/Page';
import { IconRow } from '@/component/row/IconRow';
import { hotProducts } from '@/earn/dual/dualQueries';
import { DualCoinType } from '@/earn/dual/terms';
import { earnKinds } from '@/earn/products/earnKinds';
import { earnProduct } from '@/earn/products/productQueries';
import { StakingModuleTag } from '@/earn/terms';
import { percentText } from '@/earn/views/percentText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { report } from '@/network/report/analytics';
import { changeSpotPageSymbol } from '@/order/tradePage';

/**
 * Merges this route into the shared `RouteParams` type, which gives `useParams('FSAResultPage')`
 * its types.
 */
declare module '@/base/route/params' {
  interface RouteParams {
    /** `amount` is the minimum payout, as a decimal string. */
    FSAResultPage: { productId: string; amount?: string };
  }
}

const rowStyle = { paddingHorizontal: 16 };

/** Candidates for "buy the dip". */
const coins = ['BTC', 'ETH', 'SOL'].map((base) => ({ base, quote: 'USDT' }));

/** Suggests the coin that has fallen most today. */
const BuyTheDip = () => {
  const st = useStr();
  const num = useNum();
  const theme = useTheme();
  // Prices are requested only while the page is active.
  const tickers = useTickerBatch({ symbols: coins, isActive: usePageActive(), interval: 1000 });
  // The suggestion doesn't change afterwards, so that a tap never buys another coin.
  const [suggestedCoin, setSuggestedCoin] = useState<string>();
  // Ascending order puts the biggest loss first: of -2%, -5% and 1%, it picks -5%. If all coins
  // have risen, it is the one that has risen least.
  const mostFallen = [...tickers.values()].toSorted((a, b) => a.changePercent - b.changePercent)[0];
  // Setting state during rendering makes React render again at once. The check for `suggestedCoin`
  // ends this after one round. Waiting for the tickers of all candidates matters because the
  // choice is final: with only some of them, the wrong coin could be fixed.
  if (!suggestedCoin && mostFallen && tickers.size === coins.length) setSuggestedCoin(mostFallen.base);
  // Looks the chosen coin up again in the latest tickers, so its price and change stay current
  // although the choice is fixed.
  const suggestion = [...tickers.values()].find(({ base }) => base === suggestedCoin);
  if (!suggestion) return null;
  const { base, quote, latest, changePercent } = suggestion;
  const buy = () => {
    report('fsa_result_spot');
    // Also opens the spot page.
    changeSpotPageSymbol({ base, quote }, 'BUY');
  };
  return (
    <IconRow
      icon={ChartNoAxesCombined}
      title={st('fsa.spot.buy.the.dip')}
      text={
        <>
          {`${SymbolDataProvider.getCoinDisplay(base)} ${num(latest, { coin: quote })} `}
          <Text style={{ color: changePercent < 0 ? theme.decrease : theme.increase }}>
            {num(changePercent, { style: 'percent', precision: 2, pad: true, sign: 'always' })}
          </Text>
        </>
      }
      onPress={buy}
      style={rowStyle}
    />
  );
};

/** Suggests a dual investment. */
const DualInvestment = () => {
  const st = useStr();
  const num = useNum();
  const navigation = useNavigation();
  const { data: sections = [] } = useQuery(hotProducts);
  const hotProductList = sections.flatMap(({ products = [] }) => products);
  const rates = hotProductList.map((eachProduct) => Number(eachProduct.annualizedValue));
  // Without products, `Math.min()` and `Math.max()` would return infinite values, so dashes are
  // shown instead. A single product gives a range with the same rate at both ends.
  const range = rates.length
    ? [Math.min(...rates), Math.max(...rates)].map((rate) => percentText(rate, num)).join(' ~ ')
    : '--';
  const open = () => {
    report('fsa_result_dual');
    // The payout is in USD, so products for buying are preferred.
    const product =
      hotProductList.find(({ dual_type }) => dual_type === DualCoinType.currency) ?? hotProductList[0];
    // Before the products have loaded, or if there are none, a tap is reported but opens nothing.
    if (!product) return;
    const { product_id } = product;
    // Replaces this page instead of covering it, so going back from the product doesn't lead here
    // again.
    navigation.dispatch(StackActions.replace('DualIntroPage', { product_id, product }));
  };
  return (
    <IconRow
      icon={ArrowLeftRight}
      title={st('fsa.invest.dual')}
      text={`${st('fsa.invest.apy')}: ${range}`}
      onPress={open}
      style={rowStyle}
    />
  );
};

const tag = StakingModuleTag.fsArbitrageV2;

/** Initial amount for investing in the portfolio again. Undefined if it is below the minimum. */
const rolloverAmount = (total: Numeric = 0, minAmount: Numeric = 0): string | undefined => {
  // The check for more than zero is needed in addition to the minimum, which defaults to 0 and
  // would let an empty payout through. With a minimum of 50, a payout of 20 gives undefined and
  // one of 50 gives "50". `toFixed` without an argument avoids exponents such as "1e-7" for tiny
  // amounts.
  const amount = new SafeDecimal(total).toDecimalPlaces(8);
  return amount.greaterThan(0) && amount.greaterThanOrEqualTo(minAmount) ? amount.toFixed() : undefined;
};

/**
 * Opens after the user has taken money out of a portfolio, which is an earn product that spreads it over several others. Suggests
 * what to do with the money: buy a coin, invest in the portfolio again, or in a dual investment.
 */
export default function FSAResultPage() {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const { productId = '', amount } = useParams('FSAResultPage') ?? {};
  // The product supplies the coin, the rate and the minimum. The page doesn't wait for it: the
  // payout appears without a coin until then.
  const { data: product } = useQuery(earnProduct(tag, productId));
  const rate = product && earnKinds[tag].yearlyRate(product);
  // If the product hasn't loaded yet, the minimum counts as 0, so any positive payout is passed on
  // as the initial amount.
  const rollOver = () => {
    report('fsa_result_change');
    navigation.dispatch(
      StackActions.replace('FSACompositeProductInvestPage', {
        productId,
        amount: rolloverAmount(amount, product?.min_amount),
      }),
    );
  };
  return (
    <Page title={st('earn_result_title')}>
      {amount !== undefined && (
        <View style={style.head}>
          <Text style={style.line}>{st('earn_leave_back_least')}</Text>
          <Text style={style.amount}>
            {num(amount, { precision: 8, coin: product && SymbolDataProvider.getCoinDisplay(product.coin) })}
          </Text>
        </View>
      )}
      <BuyTheDip />
      <IconRow
        icon={RefreshCw}
        title={st('fsa.rollover.customizable')}
        text={`${st('fsa.rollover.apy')}: ${percentText(rate, num)}`}
        onPress={rollOver}
        style={rowStyle}
      />
      <DualInvestment />
    </Page>
  );
}

const styles = createStyles((t) => ({
  head: { gap: 4, padding: 16, alignItems: 'center' },
  amount: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  line: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
