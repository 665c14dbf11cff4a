import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { View } from 'react-native';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { CreateBotCache } from '@/bot/create/CreateBotCache';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useEffectOnce } from '@/component/hooks/timing';
import { lazyView } from '@/component/loading/lazyView';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { openPair } from '@/market/views/pair/openPair';
import { PairName } from '@/market/views/pair/PairName';
import { PriceText } from '@/market/views/pair/PriceText';

const chartHeight = 210;
const { View: Chart } = lazyView(
  async () => {
    const [{ PairChart }] = await Promise.all([
      import('@/market/screens/coin/chart/PairChart'),
      loadTexts('market'),
    ]);
    return PairChart;
  },
  { name: 'chart', fallback: <View style={{ height: chartHeight }} /> },
);

const { View: DemoTag } = lazyView(
  async () => {
    const [{ DemoTag: Tag }] = await Promise.all([
      import('@/futures/screens/components/DemoTag'),
      loadTexts('futures'),
    ]);
    return Tag;
  },
  { name: 'demo tag' },
);

interface Props {
  symbol: ExchangeSymbol;
  /** Opens the selection of another pair. Without it, the pair is fixed. */
  onPick?: () => void;
  /** The candlestick chart is visible. */
  hasCandles: boolean;
  onCandles: (isShown: boolean) => void;
}

/** State of the chart above the form. It is stored for the next bots. */
export const useCandles = () => {
  const [hasCandles, setVisible] = useState(false);
  useEffectOnce(() => {
    // If the stored state can't be read, the chart stays hidden.
    const subscription = CreateBotCache.getKlineExpansion().subscribe({ next: setVisible, error: () => {} });
    return () => subscription.unsubscribe();
  });
  const onCandles = (isShown: boolean) => {
    setVisible(isShown);
    CreateBotCache.setKlineExpansion(isShown);
  };
  return { hasCandles, onCandles };
};

/** Header of a form with the pair and its price, and an optional chart. */
export const CreateBotHeader = ({ symbol, onPick, hasCandles, onCandles }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { accent, action } = useTheme();
  const { coin, quote } = displayCoinsOf(symbol);
  // Coin-margined futures are traded as dollars priced in the coin, but displayed as the coin priced in dollars. `PriceText`
  // needs the displayed pair for its decimals. `Chart` and `useDisplayedTicker` expect the traded pair and convert its prices.
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  return (
    <View>
      <View style={style.bar}>
        <TouchableOpacity role="button" disabled={!onPick} onPress={onPick} style={style.pair}>
          <PairName coin={coin} quote={quote} coinStyle={style.name} />
          {isVirtualSymbol(symbol.symbol) && <DemoTag {...symbol} />}
          {onPick && <ChevronDown size={20} color={accent} />}
        </TouchableOpacity>
        <TouchableOpacity role="link" hitSlop={12} onPress={() => openPair(symbol)}>
          <PriceText symbol={displayedPair} ticker={useDisplayedTicker(symbol)} />
        </TouchableOpacity>
        <TouchableOpacity
          role="button"
          aria-label={st('word_chart')}
          aria-expanded={hasCandles}
          onPress={() => onCandles(!hasCandles)}
          style={style.chart}
        >
          <ChartCandlestick size={20} color={hasCandles ? action : accent} />
        </TouchableOpacity>
      </View>
      {hasCandles && <Chart symbol={symbol} chartHeight={chartHeight} />}
    </View>
  );
};

const styles = createStyles(() => ({
  bar: { minHeight: 48, paddingStart: 16, flexDirection: 'row', alignItems: 'center' },
  pair: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: { ...font.large, fontWeight: '600' },
  chart: { width: 52, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
