import { useIsFocused } from '@react-navigation/native';
import CandlestickChart from 'lucide-react-native/icons/chart-candlestick';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingView } from '@/component/view/LoadingView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useShownTicker } from '@/market/ticker/useShownTicker';
import { FuturesOrderBook } from '@/market/views/orderBook/FuturesOrderBook';
import { ChangeBadge } from '@/market/views/pair/ChangeBadge';
import { PairName } from '@/market/views/pair/PairName';
import { useSelectFutureSymbol } from '../../views/selectedSymbols';
import { OrderForm } from '../order/OrderForm';
import { tellMoved } from '../positions/onScreen';
import { PositionsPanel } from '../positions/PositionsPanel';
import { ChartSection } from './ChartSection';

interface ShownPair {
  symbol: ExchangeSymbol;
  isActive: boolean;
}

const PairBar = ({ symbol, isActive }: ShownPair) => {
  const style = useStyle(styles);
  const st = useStr();
  const { accent } = useTheme();
  const ticker = useShownTicker(symbol);
  return (
    <View style={style.bar}>
      <TouchableOpacity
        aria-label={st('futures_page_choose')}
        onPress={() => navigate('symbolPicker', { pickFutures: true })}
        style={style.pair}
      >
        <PairName coin={symbol.baseDisplay} quote={symbol.quoteDisplay} />
        <ChevronDown size={16} color={accent} />
      </TouchableOpacity>
      <ChangeBadge pair={symbol.symbol} change={ticker?.changePercent} isLive={isActive} />
      <TouchableOpacity
        aria-label={st('futures_page_chart')}
        onPress={() => navigate('CoinMarket', { symbol })}
        style={style.chart}
      >
        <CandlestickChart size={20} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

/** The futures page of the trade tab: the form beside the book. */
export default function FuturesTradePage() {
  const isActive = useIsFocused();
  const style = useStyle(styles);
  const symbol = useSelectFutureSymbol();
  const [height, setHeight] = useState(400);
  if (!symbol) return <LoadingView />;
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={100}
      onScroll={tellMoved}
      onContentSizeChange={tellMoved}
      contentContainerStyle={style.page}
    >
      <PairBar symbol={symbol} isActive={isActive} />
      <ChartSection symbol={symbol} />
      <View style={style.columns}>
        <View style={style.form} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
          <OrderForm key={symbol.symbol} symbol={symbol} />
        </View>
        <View style={style.book}>
          <FuturesOrderBook symbol={symbol} height={height} />
        </View>
      </View>
      <PositionsPanel symbol={symbol.symbol} isActive={isActive} />
    </ScrollView>
  );
}

const styles = createStyles((t) => ({
  page: { flexGrow: 1, gap: 8, paddingBottom: 24, backgroundColor: t.bg },
  bar: { paddingHorizontal: 16, minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 8 },
  pair: { flexShrink: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  chart: { marginStart: 'auto', width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  columns: { paddingHorizontal: 16, flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  form: { flex: 3, minWidth: 0 },
  book: { flex: 2, minWidth: 0 },
}));
