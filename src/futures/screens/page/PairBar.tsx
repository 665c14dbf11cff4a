import CandlestickChart from 'lucide-react-native/icons/chart-candlestick';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Settings from 'lucide-react-native/icons/settings-2';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TagView } from '@/component/text/TagView';
import { usePropTradingType } from '@/futures/open/useInvestmentSource';
import { DemoTag } from '@/futures/screens/components/DemoTag';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { futuresMenuOf } from '@/market/tags/futuresMenuOf';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { changeColor } from '@/market/views/pair/changeColor';
import { marketKindOf } from '@/market/views/pair/marketKinds';
import { openPair } from '@/market/views/pair/openPair';
import { PairName } from '@/market/views/pair/PairName';
import { report } from '@/network/report/analytics';
import { presentTradeMorePanel } from './presentTradeMorePanel';

/** The tab of the pair picker that contains the pair. */
const pickerTabOf = (symbol: ExchangeSymbol) => {
  if (USStocksTokenUtils.isUSStocksTokenFuture(symbol)) return 'FUTURE_US_STOCK_TOKEN';
  // The traded coin is also the margin, as for Bitcoin with a margin in BTC.
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return 'FUTURE_COIN_STANDARD';
  // Another coin is the margin, as for "ETH.PERP/BTC".
  if (isCMOrCoinByCoinSymbol(symbol.symbol)) return 'FUTURE_COINCOIN';
  return 'FUTURE_PERPETUAL_USDT';
};

/** The name of the pair, which opens the pair picker, with its daily change and the buttons for the chart and the settings. */
export const PairBar = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const theme = useTheme();
  const { accent } = theme;
  // Bitcoin with a margin in BTC is traded as "USDT.PERP/BTC", but displayed as BTC/USDT.
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const change = useDisplayedTicker(symbol)?.changePercent;
  // Prop traders trade with funds of the exchange. Undefined for all other users.
  const propTradingType = usePropTradingType(useHasFuturesAccount());
  return (
    <View style={style.bar}>
      <View role="heading" aria-level={1} style={style.heading}>
        <TouchableOpacity
          aria-label={`${st('futures_page_choose')}: ${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}`}
          onPress={() => {
            startTiming();
            // Only `symbolPicker` lists the pairs for prop trading. "PREP" is the id of this page.
            if (propTradingType)
              navigate('symbolPicker', {
                pickFutures: true,
                enableMaxLeverage: true,
                from: 'PREP',
                type: propTradingType,
                tab: pickerTabOf(symbol),
              });
            else
              navigate('DynamicSymbolPicker', {
                menuType: 'perp_main',
                enableMaxLeverage: true,
                secondMenuId: futuresMenuOf(symbol),
                from: 'PREP',
              });
          }}
          style={style.pair}
        >
          <View style={style.names}>
            <PairName
              coin={displayedPair.baseDisplay}
              quote={displayedPair.quoteDisplay}
              coinStyle={style.name}
            />
            <View style={style.tags}>
              {marketKindOf(symbol) === 'coinMargined' && <TagView>{st('picker_coin_m')}</TagView>}
              <DemoTag {...symbol} />
            </View>
          </View>
          <ChevronDown size={16} color={accent} />
        </TouchableOpacity>
      </View>
      <Text style={[style.change, { color: changeColor(change, theme) }]}>
        {change === undefined
          ? '--'
          : num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' })}
      </Text>
      <TouchableOpacity
        aria-label={st('futures_page_chart')}
        onPress={() => {
          report('trade_kline_click');
          openPair(symbol);
        }}
        style={[style.icon, style.first]}
      >
        <CandlestickChart size={20} color={accent} />
      </TouchableOpacity>
      <TouchableOpacity
        aria-label={st('futures_more')}
        onPress={() => presentTradeMorePanel(symbol)}
        style={style.icon}
      >
        <Settings size={20} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles(() => ({
  // The smaller end padding aligns the last icon with the page.
  bar: { paddingStart: 16, paddingEnd: 4, minHeight: 48, flexDirection: 'row', alignItems: 'center' },
  name: { ...font.title },
  change: { marginStart: 8, ...font.body, fontVariant: ['tabular-nums'] },
  heading: { flexShrink: 1 },
  pair: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  names: { flexShrink: 1, alignItems: 'flex-start' },
  tags: { flexDirection: 'row', gap: 4 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  first: { marginStart: 'auto' },
}));
