/*
 * Renders the trading tab for one meme coin: a bar with the coin's name and shortcuts, a chart,
 * and the trade form, all in one scroll view. The coin is not a prop but comes from
 * `MemeConfigContext`, so the page needs that provider above it. The coin picker writes its result
 * back through the same context, which renders the page again with the new coin. The form and its
 * texts are fetched on demand, while the bar and chart don't wait for them.
 */
import Bot from 'lucide-react-native/icons/bot';
import CandlestickChart from 'lucide-react-native/icons/chart-candlestick';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useContext } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { LoadingView } from '@/component/loading/LoadingView';
import { FormScroll } from '@/component/page/FormScroll';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { MemeConfigContext } from '@/market/meme/useMemeTradeSymbol';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { ChangeBadge } from '@/market/views/pair/ChangeBadge';
import { openPair } from '@/market/views/pair/openPair';
import { PairName } from '@/market/views/pair/PairName';
import { useGotoOnChainGrid } from '@/market/views/pair/useGotoOnChainGrid';
import type { CustomOrderSide } from '@/order/terms';
import { FavouriteStar } from './FavouriteStar';
import { ChartPositionMenu, MemeChart } from './MemeChart';

/** Loaded on demand, as it belongs to another area. */
const { View: MemeTrade } = lazyView(
  async () => {
    // Both requests start together and both must finish before the form is returned, so it doesn't
    // render without its `spot` texts. If either request fails, the whole load fails.
    const [trade] = await Promise.all([import('@/spot/screens/quickTrade/MemeTrade'), loadTexts('spot')]);
    return trade.MemeTrade;
  },
  { name: 'memeTrade', fallback: <LoadingView />, Problem: LoadErrorButton },
);

/**
 * Gets the coin as a prop, so it needs no check for a missing one. The picker receives the
 * context's setter, so a pick changes the selection shared with the chart and form, not state of
 * this bar.
 */
const CoinBar = ({ symbol, isActive }: { symbol: ExchangeSymbol; isActive: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // "Snarlow" is the servers' name of the meme coin market.
  const { changeSnarlowSymbol: selectPair } = useContext(MemeConfigContext);
  // Can be undefined. The badge then gets no change, and the rest of the bar is rendered as usual.
  const ticker = useDisplayedTicker(symbol);
  const openGrid = useGotoOnChainGrid();
  return (
    <View style={style.bar}>
      <TouchableOpacity
        aria-label={st('meme_choose')}
        onPress={() =>
          navigate('DynamicSymbolPicker', { menuType: 'spot_meme', onSymbolPickResult: selectPair })
        }
        style={style.coin}
      >
        <PairName coin={symbol.baseDisplay} quote={symbol.quoteDisplay} />
        <ChevronDown size={16} color={accent} />
      </TouchableOpacity>
      <FavouriteStar symbol={symbol} />
      <View style={style.space} />
      <ChangeBadge pairKey={symbol.symbol} change={ticker?.changePercent} isLive={isActive} />
      <TouchableOpacity
        aria-label={st('meme_grid')}
        onPress={() => openGrid({ symbolInfo: symbol })}
        style={style.iconButton}
      >
        <Bot size={20} color={accent} />
      </TouchableOpacity>
      <TouchableOpacity
        aria-label={st('word_chart')}
        onPress={() => openPair(symbol)}
        style={style.iconButton}
      >
        <CandlestickChart size={20} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

interface Props {
  isActive: boolean;
  side?: CustomOrderSide;
  /** Changes each time the page is opened for a trade, which resets the form. */
  opening: number;
}

/** Page with one meme coin, its chart and the forms for trading it. */
export const MemeTradePage = ({ isActive, side, opening }: Props) => {
  const style = useStyle(styles);
  // Input must wait while another pair may still replace this one.
  const { symbolInfo: symbol, isPairUndecided } = useContext(MemeConfigContext);
  // Everything below needs a coin, so the whole page waits here. `isPairUndecided` holds back only
  // the form. This return must stay below the hooks, which have to run in the same order on each
  // render.
  if (!symbol) return <LoadingView />;
  // `MemeChart` is only rendered at the position that the user has selected for it.
  return (
    <FormScroll contentContainerStyle={style.page}>
      <CoinBar symbol={symbol} isActive={isActive} />
      <ChartPositionMenu />
      <MemeChart symbol={symbol} position="top" />
      {isPairUndecided ? (
        <LoadingView />
      ) : (
        <MemeTrade key={opening} symbol={symbol} isActive={isActive} side={side} />
      )}
      <MemeChart symbol={symbol} position="bottom" />
    </FormScroll>
  );
};

/**
 * An icon of 20 in a button of 44 has 12 of empty space on each side, which the end margin of -12
 * cancels. Neighbouring icons are thus 12 - 12 + 4 + 12 = 16 apart, and the last one lines up with
 * the page's padding.
 */
const styles = createStyles(() => ({
  page: { padding: 16, paddingTop: 0, gap: 12 },
  bar: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 4 },
  coin: { flexShrink: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  space: { flex: 1 },
  iconButton: { width: 44, height: 44, marginEnd: -12, alignItems: 'center', justifyContent: 'center' },
}));
