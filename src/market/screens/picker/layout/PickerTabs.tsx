import { type ReactElement, useEffect, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Route, TabBarProps } from 'react-native-tab-view';
import { usePageActive } from '@/base/activity/usePageActive';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TabView } from '@/component/tabs/tabView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolSearchPage } from '@/market/screens/picker/pages/SymbolSearchPage';
import { LineTabBar } from '@/market/screens/tab/LineTabBar';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { onTyping } from '@/platform/page/onTyping';
import { FavourEditToggle } from './FavourEditToggle';
import { PickerHeader } from './PickerHeader';

export interface PickerTab {
  key: string;
  title: string;
}

interface SceneProps {
  key: string;
  /** Whether the tab is visible. */
  focus: boolean;
  /** Taps edit the favourites instead of selecting a pair. */
  favorEdit: boolean;
}

interface Props {
  tabs: readonly PickerTab[];
  index: number;
  onIndexChange: (index: number) => void;
  renderScene: (scene: SceneProps) => ReactElement;
  /** All pairs that the picker offers, for the search. */
  symbols: readonly ExchangeSymbol[];
  /** Called for search results only. The lists of `renderScene` handle their own taps. */
  onPick: (symbol: ExchangeSymbol) => void;
  /** Replaces the default indicator of the selected tab. */
  renderIndicator?: TabBarProps<Route>['renderIndicator'];
}

/** Usual width of `FavourEditToggle`. The tab bar shrinks if it needs more. */
const toggleWidth = 100;

/** Layout of all pickers: a search over all pairs, and tabs with lists. */
export const PickerTabs = (props: Props) => {
  const { tabs, index, onIndexChange, renderScene, symbols, onPick, renderIndicator } = props;
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const isActive = usePageActive();
  const [favorEdit, setFavorEdit] = useState(false);
  const [isSearching, setSearching] = useState(false);
  const canTypeToSearch = isActive && !isSearching && symbols.length > 0;
  // Typing on a keyboard opens the search.
  useEffect(() => (canTypeToSearch ? onTyping(() => setSearching(true)) : undefined), [canTypeToSearch]);
  // The catalogue is stored, so that it is only empty when the app runs for the first time.
  if (!symbols.length)
    return (
      <View style={[style.page, { paddingTop: top }]}>
        <PickerHeader />
        <MarketsPlaceholder />
      </View>
    );
  if (isSearching)
    return <SymbolSearchPage symbols={symbols} onPick={onPick} onCancel={() => setSearching(false)} />;
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <PickerHeader onSearch={() => setSearching(true)} />
      <TabView
        lazy
        navigationState={{ index, routes: tabs.map((tab): Route => tab) }}
        onIndexChange={onIndexChange}
        renderTabBar={(bar) => (
          <View style={style.bar}>
            <View style={{ flexShrink: 1, width: width - toggleWidth }}>
              <LineTabBar {...bar} lineWidth={8} {...(renderIndicator && { renderIndicator })} />
            </View>
            <FavourEditToggle favorEdit={favorEdit} onChange={setFavorEdit} />
          </View>
        )}
        renderScene={({ route }) =>
          renderScene({ key: route.key, focus: isActive && route.key === tabs[index]?.key, favorEdit })
        }
      />
      <StreamNotice />
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  bar: { height: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
}));
