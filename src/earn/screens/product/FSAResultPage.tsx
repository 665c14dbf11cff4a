import { type RouteProp, StackActions, useNavigation, useRoute } from '@react-navigation/native';
import type { LucideIcon } from 'lucide-react-native';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ChartNoAxesCombined from 'lucide-react-native/icons/chart-no-axes-combined';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate, type StackParams } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { Page } from '@/component/view/Page';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { useQuery } from '@/network/query/useQuery';
import { report } from '@/network/report/analytics';
import { changeSpotPageSymbol } from '@/trade_api/choices/tradePage';
import { hotProducts } from '../../dual/questions';
import { earnKinds } from '../../products/earnKinds';
import { earnProduct } from '../../products/questions';
import { StakingModuleTag } from '../../terms';
import { percentText } from '../../views/percentText';
import { rolloverAmount } from './rolloverAmount';

declare module '@/base/route/params' {
  interface RouteParams {
    /** `amount`: what has come back, as a decimal text. */
    FSAResultPage: { productId: string; amount?: string };
  }
}

interface WayProps {
  icon: LucideIcon;
  title: string;
  children: ReactNode;
  onPress: () => void;
}

const Way = ({ icon: Icon, title, children, onPress }: WayProps) => {
  const style = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  return (
    <TouchableOpacity role="button" onPress={onPress} style={style.way}>
      <View style={style.picture}>
        <Icon size={20} color={accent} />
      </View>
      <View style={style.words}>
        <Text style={style.title}>{title}</Text>
        <Text style={style.line}>{children}</Text>
      </View>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
  );
};

const coins = ['BTC', 'ETH', 'SOL'].map((base) => ({ base, quote: 'USDT' }));

/** The coin that has fallen most today. */
const BuyTheDip = () => {
  const { $st, $num } = useTranslators();
  const theme = useTheme();
  const tickers = useTickerBatch({ symbols: coins, isActive: usePageActive(), interval: 1000 });
  const dip = [...tickers.values()].toSorted((a, b) => a.changePercent - b.changePercent)[0];
  if (!dip) return null;
  const { base, quote, latest, changePercent } = dip;
  const buy = () => {
    report('fsa_result_spot');
    changeSpotPageSymbol({ base, quote });
  };
  return (
    <Way icon={ChartNoAxesCombined} title={$st('fsa.spot.buy.the.dip')} onPress={buy}>
      {`${SymbolDataProvider.getCoinDisplay(base)} ${$num(latest, { coin: quote })} `}
      <Text style={{ color: changePercent < 0 ? theme.decrease : theme.increase }}>
        {$num(changePercent, { style: 'percent', precision: 2, pad: true, sign: 'always' })}
      </Text>
    </Way>
  );
};

/** Buying or selling at a price of one's own, which pays for the waiting. */
const DualInvestment = () => {
  const { $st, $num } = useTranslators();
  const { data: sections = [] } = useQuery(hotProducts);
  const rates = sections.flatMap(({ products = [] }) => products.map((one) => Number(one.annualizedValue)));
  const open = () => {
    report('fsa_result_dual');
    navigate('main', { screen: 'ARBITRAGE', params: { screen: 'dual_investment' } });
  };
  return (
    <Way icon={ArrowLeftRight} title={$st('fsa.invest.dual')} onPress={open}>
      {`${$st('fsa.invest.apy')}: `}
      {rates.length
        ? [Math.min(...rates), Math.max(...rates)].map((rate) => percentText(rate, $num)).join(' ~ ')
        : '--'}
    </Way>
  );
};

const tag = StakingModuleTag.fsArbitrageV2;

/** What can be done next with money that has come back from a composite product. */
export default function FSAResultPage() {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const { params } = useRoute<RouteProp<StackParams, 'FSAResultPage'>>();
  const { productId, amount } = params;
  const { data: product } = useQuery(earnProduct(tag, productId));
  const rate = product && earnKinds[tag].yearlyRate(product);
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
    <Page title={$st('earn_result_title')}>
      {amount !== undefined && (
        <View style={style.head}>
          <Text style={style.line}>{$st('earn_result_back')}</Text>
          <Text style={style.amount}>{$num(amount, { precision: 8, coin: product?.coin })}</Text>
        </View>
      )}
      <BuyTheDip />
      <Way icon={RefreshCw} title={$st('fsa.rollover.customizable')} onPress={rollOver}>
        {`${$st('fsa.rollover.apy')}: `}
        {percentText(rate, $num)}
      </Way>
      <DualInvestment />
    </Page>
  );
}

const styles = createStyles((t) => ({
  head: { gap: 4, padding: 16, alignItems: 'center' },
  amount: {
    fontSize: 28,
    lineHeight: 36,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  way: { minHeight: 72, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 },
  picture: {
    width: 40,
    height: 40,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  words: { flex: 1, gap: 2 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  line: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
