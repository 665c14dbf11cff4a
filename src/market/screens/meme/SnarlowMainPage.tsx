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
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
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

/** Market of meme coins ("Snarlow" on the servers), with tabs for the lists, quick trades and the user's coins. */
export default function SnarlowMainPage() {
  const params = useParams('SnarlowMainPage');
  const st = useStr();
  const style = useStyle(styles);
  const isActive = usePageActive();

  // Links to this page can select a tab and a coin, also while the page is already open: it then gets new route parameters. The tab
  // is selected here, the coin below.
  const [lastParams, setLastParams] = useState<typeof params>();
  /** Counts the new route parameters. Each change resets the form for trades. */
  const [openingCount, setOpeningCount] = useState(0);
  const [index, setIndex] = useState(0);
  if (lastParams !== params) {
    setLastParams(params);
    const tabIndex = tabs.findIndex(({ key }) => key === params?.screen);
    if (tabIndex >= 0) setIndex(tabIndex);
    setOpeningCount((last) => last + 1);
  }
  // Without this filter, tokens of US stocks could be selected, too.
  const config = useMemeTradeSymbol(SnarlowUtils.isSnarlow);
  const { changeSnarlowSymbol } = config;
  const symbolFromParams = useSymbolAll().memeSymbolData.map.get(params?.symbol ?? '');
  /** The parameters whose coin has been selected. That can be later than the tab, as the list of coins may still be loading. */
  const appliedParams = useRef<typeof params>(undefined);
  useLayoutEffect(() => {
    // Only once for the same parameters, so that the user can select another coin afterwards.
    if (!symbolFromParams || appliedParams.current === params) return;
    appliedParams.current = params;
    changeSnarlowSymbol(symbolFromParams);
  }, [symbolFromParams, params, changeSnarlowSymbol]);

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
            const isVisible = isActive && key === tabs[index]?.key;
            if (key === 'MEME_TRADE')
              return <MemeTradePage isActive={isVisible} side={params?.side} opening={openingCount} />;
            if (key === 'MEME_ASSETS') return <MemeAssets isActive={isVisible} />;
            return <SnarlowPage isActive={isVisible} />;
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
