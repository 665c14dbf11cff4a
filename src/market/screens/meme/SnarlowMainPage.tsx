import Search from 'lucide-react-native/icons/search';
import { useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageHeader } from '@/component/page/PageHeader';
import { TabView } from '@/component/tabs/tabView';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { SnarlowUtils } from '@/market/meme/SnarlowUtils';
import { MemeConfigContext, useMemeTradeSymbol } from '@/market/meme/useMemeTradeSymbol';
import { LineTabBar } from '@/market/screens/tab/LineTabBar';
import { openPair } from '@/market/views/pair/openPair';
import { StreamNotice } from '@/market/views/waiting/StreamNotice';
import { SnarlowPage } from './list/SnarlowPage';
import { MemeAssets } from './MemeAssets';
import { MemeTradePage } from './MemeTradePage';
import type { SnarlowTab } from './routes';

const tabs: readonly { key: SnarlowTab; title: PlainMessageId }[] = [
  { key: 'MEME_MARKET', title: 'meme_tab_market' },
  { key: 'MEME_TRADE', title: 'meme_tab_trade' },
  { key: 'MEME_ASSETS', title: 'meme_tab_assets' },
];

const SearchButton = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity
      aria-label={st('meme.market.search.placeholder')}
      onPress={() =>
        navigate('HomeSearchPage', {
          from: 'memeMarket',
          isSnarlowSearch: true,
          hiddenHotList: true,
          placeholder: st('meme.market.search.placeholder'),
          onSelect: openPair,
        })
      }
      style={style.search}
    >
      <Search size={20} color={accent} />
    </TouchableOpacity>
  );
};

/** The market of meme coins: its lists, a quick way to trade them, and those that the user holds. */
export default function SnarlowMainPage() {
  const params = useParams('SnarlowMainPage');
  const st = useStr();
  const style = useStyle(styles);
  const isActive = usePageActive();

  // Whoever opens the page, or a row of it, says what to show.
  const [asked, setAsked] = useState<typeof params>();
  const [opening, setOpening] = useState(0);
  const [index, setIndex] = useState(0);
  if (asked !== params) {
    setAsked(params);
    const place = tabs.findIndex(({ key }) => key === params?.screen);
    if (place >= 0) setIndex(place);
    setOpening((last) => last + 1);
  }
  const config = useMemeTradeSymbol(SnarlowUtils.isSnarlow);
  const { changeSnarlowSymbol, symbolInfo } = config;
  const named = useSymbolAll().memeSymbolData.map.get(params?.symbol ?? '');
  const taken = useRef<typeof params>(undefined);
  useLayoutEffect(() => {
    // Once for each time: what the user chooses later stays.
    if (!named || taken.current === params) return;
    taken.current = params;
    changeSnarlowSymbol(named);
  }, [named, params, changeSnarlowSymbol]);

  return (
    <MemeConfigContext value={config}>
      <View style={style.page}>
        <PageHeader title={st('meme_title')} end={<SearchButton />} />
        <TabView
          lazy
          navigationState={{ index, routes: tabs.map(({ key, title }) => ({ key, title: st(title) })) }}
          onIndexChange={setIndex}
          renderTabBar={(bar) => <LineTabBar {...bar} />}
          renderScene={({ route: { key } }) => {
            const isShown = isActive && key === tabs[index]?.key;
            if (key === 'MEME_TRADE') {
              // A link to selling is about one coin: for any other one, the form begins with buying.
              const side = symbolInfo?.symbol === params?.symbol ? params?.side : undefined;
              return <MemeTradePage isActive={isShown} side={side} opening={opening} />;
            }
            if (key === 'MEME_ASSETS') return <MemeAssets isActive={isShown} />;
            return <SnarlowPage isActive={isShown} />;
          }}
        />
        <StreamNotice />
      </View>
    </MemeConfigContext>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  search: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
