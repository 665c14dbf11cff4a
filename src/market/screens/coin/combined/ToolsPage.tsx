/*
 * Presents the combined charts as a card with two buttons, followed by a shortcut to the selected
 * pair and a short list of charts. The buttons open the sheet with the saved charts or the
 * selection of two coins. That sheet receives the same `createChart` function, so both ways of
 * creating a chart behave alike. Rows in the list navigate straight to the `CombinedMarket` page
 * with their pair as `symbol`.
 */
import { Text, useWindowDimensions, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { Page } from '@/component/page/Page';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { type CombinedPair, useSavedCharts } from '@/market/chart/combinedCharts';
import { exchangeSymbolInfo } from '@/market/selection/selectedSymbols';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { openPair } from '@/market/views/pair/openPair';
import { ChartRow } from './ChartRow';
import { CombineKlineShow } from './CombineKlineShow';

/** Lets the user select two coins. `{}`: the argument is required, but its content isn't used. */
const createChart = () => CombineKlineShow({ navigate }, {}).subscribe();
/** Suggestions for users without charts. */
const suggestions: readonly CombinedPair[] = [
  { base: 'ETH', quote: 'BTC' },
  { base: 'SOL', quote: 'ETH' },
  { base: 'BNB', quote: 'BTC' },
  { base: 'SOL', quote: 'BTC' },
];
/** All of the user's charts are in the sheet that `showOwnCharts` opens. */
const maxShown = 5;

/** The user's latest combined charts, or suggestions. Each shows the price of one coin in another. */
const Charts = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { symbolMap } = useSymbolAll();
  const ownCharts = useSavedCharts();
  // A combined price is the ratio of two prices in USDT, so each coin needs its own USDT pair.
  // SOL/ETH, for example, requires SOL/USDT and ETH/USDT, not a traded SOL/ETH.
  const isTraded = (coin: string) => symbolMap.has(`${coin}/USDT`);
  // A single saved chart is enough to replace all suggestions. Of seven saved charts, the first
  // five are shown, so the order of `useSavedCharts` decides which ones. Saved charts aren't
  // checked for USDT pairs here, as `CombinedMarketPage` handles coins without one.
  const visibleCharts = ownCharts.length
    ? ownCharts.slice(0, maxShown)
    : suggestions.filter(({ base, quote }) => isTraded(base) && isTraded(quote));
  // Only suggestions can run out, for example while `symbolMap` is still empty. The heading is
  // then left out, too. This return has to stay below the hooks, which React must call in the same
  // order each time.
  if (!visibleCharts.length) return null;
  return (
    <View style={style.charts}>
      <Text role="heading" style={style.heading}>
        {st(ownCharts.length ? 'tools_mine' : 'tools_usual')}
      </Text>
      {visibleCharts.map((pair) => (
        <ChartRow
          key={`${pair.base}/${pair.quote}`}
          pair={pair}
          onPress={() => navigate('CombinedMarket', { symbol: pair })}
        />
      ))}
    </View>
  );
};

/**
 * The import is inside a function, so the sheet's module isn't requested until `openLazySheet`
 * calls it. `onCreate` serves the sheet's button for users without charts.
 */
const showOwnCharts = () => openLazySheet(() => import('./MyCharts'), { onCreate: createChart });

/** Page with additional tools for analysing the market. */
export default function ToolsPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Can be empty, in which case the shortcut to the pair's own page is left out.
  const pair = useSlice(exchangeSymbolInfo);
  // All sizes and offsets of the icons derive from this width, so they scale together. In a window
  // 400 wide, it is 120, and an icon measures 50.4. The BTC icon starts 37.8 from the end, so it
  // covers 12.6 of the ETH icon, which is drawn before it.
  const width = useWindowDimensions().width * 0.3;
  // Size of an icon. Two of them fit next to the title.
  const coin = width * 0.42;
  return (
    <Page title={st('tools_title')}>
      <View style={style.card}>
        <View style={[style.icons, { width, height: width * 0.778 }]}>
          <IconCoinMarket target="ETH" size={coin} style={[style.coin, { end: 0, top: coin * 0.3 }]} />
          <IconCoinMarket target="BTC" size={coin} style={[style.coin, { end: coin * 0.75, top: 0 }]} />
        </View>
        <View style={style.texts}>
          <Text role="heading" style={style.title}>
            {st('tools_combined')}
          </Text>
          <Text style={style.text}>{st('tools_combined_text')}</Text>
        </View>
        <View style={style.buttons}>
          <TouchableOpacity onPress={showOwnCharts} style={[style.button, style.outlined]}>
            <Text style={[style.buttonText, { color: '#FFFFFF' }]}>{st('tools_mine')}</Text>
          </TouchableOpacity>
          <TouchableOpacity onPress={createChart} style={[style.button, style.filled]}>
            <Text style={[style.buttonText, { color: blue }]}>{st('tools_create')}</Text>
          </TouchableOpacity>
        </View>
      </View>
      {pair && (
        <TouchableOpacity onPress={() => openPair(pair)} style={style.more}>
          <Text style={style.moreText}>{st('tools_pair_indicators', { pair: displayNameOf(pair) })}</Text>
          <ForwardArrow size={16} color={secondary} />
        </TouchableOpacity>
      )}
      <Charts />
    </Page>
  );
}

/** The same in light and dark mode. */
const blue = '#3B63D9';

/**
 * The icons are positioned absolutely and take no space in the card, so the texts are limited to
 * 73% of its width. Their automatic bottom margin takes up the height that is left, which keeps
 * the buttons at the bottom when short texts don't fill the minimum height.
 */
const styles = createStyles((t) => ({
  card: {
    minHeight: 186,
    marginHorizontal: 12,
    marginTop: 12,
    paddingHorizontal: 18,
    paddingTop: 18,
    paddingBottom: 18,
    borderRadius: 16,
    backgroundColor: blue,
  },
  icons: { position: 'absolute', top: 6, end: 12 },
  coin: { position: 'absolute', borderWidth: 1.5, borderColor: '#FFFFFF' },
  texts: { width: '73%', marginBottom: 'auto' },
  title: { fontSize: 26, lineHeight: 36, fontWeight: 'bold', color: '#FFFFFF' },
  text: { marginTop: 2, ...font.label, color: '#FFFFFF' },
  buttons: { flexDirection: 'row', gap: 24, marginTop: 12 },
  button: { flex: 1, minHeight: 46, alignItems: 'center', justifyContent: 'center', borderRadius: 42 },
  outlined: { borderWidth: 1, borderColor: '#FFFFFF' },
  filled: { backgroundColor: '#FFFFFF' },
  buttonText: {
    paddingHorizontal: 8,
    fontSize: 15,
    lineHeight: 20,
    fontWeight: 'bold',
    textAlign: 'center',
  },
  more: {
    minHeight: 69,
    marginHorizontal: 12,
    marginTop: 12,
    padding: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    borderRadius: 16,
    backgroundColor: t.bgSub,
  },
  moreText: { flexShrink: 1, ...font.body, color: t.secondary, textAlign: 'center' },
  charts: { marginTop: 24, paddingHorizontal: 16 },
  heading: { ...font.large, fontWeight: '600', color: t.accent },
}));
