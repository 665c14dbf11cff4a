import { useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import type { MarketList } from '@/market/screens/list/marketLists';
import { MemeSymbolListType, memeTabs } from '@/market/screens/meme/list/memeTabs';
import { LinearGradientTabBarIndicator } from '@/market/screens/picker/layout/LinearGradientTabBarIndicator';
import { PickerTabs } from '@/market/screens/picker/layout/PickerTabs';
import { ItemList } from '@/market/screens/picker/list/ItemList';
import { PairList } from '@/market/screens/picker/list/PairList';
import { useBatchCoinEncyclopedia } from '@/market/tags/useBatchCoinEncyclopedia';

const standardLists = Object.values(MemeSymbolListType);

interface Props {
  /** Lists of the server's menu. */
  lists: readonly MarketList[];
  onPick: (symbol: ExchangeSymbol) => void;
}

/** Page for selecting a meme coin. Has the standard lists, and tabs for those of the server's menu. */
export const MemeSymbolPicker = ({ lists, onPick }: Props) => {
  const st = useStr();
  const { symbols } = useSymbolDataV2().memeSymbolData;
  // Lists with all pairs would repeat the standard ones.
  const subsets = lists.filter((list) => list.symbols.length < symbols.length);
  const [index, setIndex] = useState(0);
  const { data: coins } = useBatchCoinEncyclopedia({
    baseList: symbols.map(({ base }) => base),
    isActive: usePageActive(),
  });
  return (
    <PickerTabs
      tabs={[
        ...standardLists.map((key) => ({ key, title: st(memeTabs[key].title) })),
        ...subsets.map(({ id, title }) => ({ key: id, title: title ? st(title) : id })),
      ]}
      index={index}
      onIndexChange={setIndex}
      symbols={symbols}
      onPick={onPick}
      renderIndicator={({ getTabWidth, navigationState, position }) => (
        <LinearGradientTabBarIndicator paddingLeft={10} {...{ getTabWidth, navigationState, position }} />
      )}
      renderScene={({ key, ...scene }) => {
        // The user's favourites.
        if (key === 'SNAR_LOW_PICKS') return <ItemList {...scene} pageKey={key} onItemClick={onPick} />;
        const list = standardLists.find((name) => name === key);
        const isLatest = list === 'SNAR_LOW_LATEST';
        return (
          <PairList
            {...scene}
            pageKey={key}
            // The standard lists contain all pairs, and differ in their sorting.
            pairs={subsets.find(({ id }) => id === key)?.symbols ?? symbols}
            firstSorting={list && memeTabs[list]}
            showOnlineAt={isLatest}
            // With `coins`, the list shows their market capitalization instead of the volume.
            coins={isLatest ? undefined : coins}
            onItemClick={onPick}
          />
        );
      }}
    />
  );
};
