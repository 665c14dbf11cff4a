import { type RouteProp, useRoute } from '@react-navigation/native';
import CandlestickChart from 'lucide-react-native/icons/chart-candlestick';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Settings from 'lucide-react-native/icons/settings-2';
import { useEffect, useRef } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingView } from '@/component/view/LoadingView';
import { exchangeSymbolInfo } from '@/market/selection/selectedSymbols';
import { FuturesOrderBook } from '@/market/views/orderBook/FuturesOrderBook';
import type { TradeTabPages } from '@/trade_api/choices/tradePage';
import { SpotPanel } from '../orders/SpotPanel';
import { openSpotTradingSettings } from '../settings/SpotTradingSettings';
import { SpotOrderForm } from './SpotOrderForm';

/** Trading the chosen spot pair by hand: the form beside the book, and the open orders below. */
export default function SpotTradePage() {
  const style = useStyle(styles);
  const st = useStr();
  const { accent } = useTheme();
  const isSignedIn = useIsLogin();
  const symbol = useSlice(exchangeSymbolInfo);
  const page = useRef<ScrollView>(null);
  const { params } = useRoute<RouteProp<TradeTabPages, 'manual'>>();
  useEffect(() => {
    if (params?.scrollToPosition === 'top') page.current?.scrollTo({ y: 0, animated: false });
  }, [params]);
  if (!symbol) return <LoadingView size={24} />;
  return (
    <ScrollView
      ref={page}
      style={style.page}
      contentContainerStyle={style.content}
      keyboardShouldPersistTaps="handled"
    >
      <View style={style.bar}>
        <TouchableOpacity role="button" onPress={() => navigate('symbolPicker')} style={style.picker}>
          <Text style={style.pair}>
            {symbol.baseDisplay}/{symbol.quoteDisplay}
          </Text>
          <ChevronDown size={20} color={accent} />
        </TouchableOpacity>
        <TouchableOpacity
          aria-label={st('spot_page_chart')}
          onPress={() => navigate('CoinMarket', { symbol })}
          style={style.icon}
        >
          <CandlestickChart size={20} color={accent} />
        </TouchableOpacity>
        <TouchableOpacity
          aria-label={st('spot_page_settings')}
          onPress={openSpotTradingSettings}
          style={style.icon}
        >
          <Settings size={20} color={accent} />
        </TouchableOpacity>
      </View>
      <View style={style.columns}>
        <SpotOrderForm key={symbol.symbol} symbol={symbol} />
        <View style={style.book}>
          <FuturesOrderBook symbol={symbol} height={360} />
        </View>
      </View>
      {isSignedIn && <SpotPanel symbol={symbol} />}
    </ScrollView>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingHorizontal: 16, paddingBottom: 24, gap: 12 },
  bar: { flexDirection: 'row', alignItems: 'center' },
  picker: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  pair: { fontSize: 20, lineHeight: 28, fontWeight: '600', color: t.accent },
  columns: { flexDirection: 'row', gap: 12 },
  book: { width: '40%' },
}));
