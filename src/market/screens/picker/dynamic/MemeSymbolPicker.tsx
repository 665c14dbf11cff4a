import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { type MemeSymbolListType, memeTabs } from '@/market/screens/meme/list/memeTabs';
import { PairList, type PairListProps } from '@/market/screens/picker/list/PairList';
import { useBatchCoinEncyclopedia } from '@/market/tags/useBatchCoinEncyclopedia';
import type { MenuEntry } from './menuTabs';

/** Those of the meme market. The favourites have a tab of their own. */
const lists = [
  'SNAR_LOW_RANK',
  'SNAR_LOW_MARKET_CAP',
  'SNAR_LOW_LATEST',
] as const satisfies MemeSymbolListType[];

interface Props extends PairListProps {
  /** As the exchange arranges the coins. */
  entries: readonly MenuEntry[];
}

/** Chooses a meme coin from the lists that their market has, and from those that hold a part of them. */
export const MemeSymbolPicker = ({ entries, ...props }: Props) => {
  const st = useStr();
  const { symbols } = useSymbolDataV2().memeSymbolData;
  const parts = entries.filter((entry) => entry.symbols.length < symbols.length);
  const [chosen, choose] = useState<string>(lists[0]);
  const list = lists.find((key) => key === chosen);
  const isLatest = list === 'SNAR_LOW_LATEST';
  const { data: coins } = useBatchCoinEncyclopedia({
    baseList: symbols.map(({ base }) => base),
    isActive: props.focus,
  });
  return (
    <View style={{ flex: 1 }}>
      <ChoicePills
        choices={[
          ...lists.map((key) => ({ key, title: st(memeTabs[key].title) })),
          ...parts.map(({ id, title }) => ({ key: id, title: title ? st(title) : id })),
        ]}
        chosen={chosen}
        onChoose={choose}
      />
      <PairList
        {...props}
        key={chosen}
        pageKey={chosen}
        pairs={parts.find(({ id }) => id === chosen)?.symbols ?? symbols}
        firstSorting={list && memeTabs[list]}
        showOnlineAt={isLatest}
        coins={isLatest ? undefined : coins}
      />
    </View>
  );
};
