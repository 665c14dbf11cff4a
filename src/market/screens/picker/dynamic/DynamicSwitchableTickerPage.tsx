import { useState } from 'react';
import { View } from 'react-native';
import { PairList, type PairListProps } from '@/market/screens/picker/list/PairList';
import { MenuPills } from './MenuPills';
import type { MenuEntry } from './menuTabs';

interface Props extends PairListProps {
  entries: readonly MenuEntry[];
  /** Id of the initial entry. Defaults to the first one. */
  firstId?: string;
}

/** List of pairs with tabs for the entries of a menu. */
export const DynamicSwitchableTickerPage = ({ entries, firstId, ...list }: Props) => {
  const [chosen, setChosen] = useState(firstId);
  const entry = entries.find(({ id }) => id === chosen) ?? entries[0];
  if (!entry) return null;
  return (
    <View style={{ flex: 1 }}>
      <MenuPills entries={entries} chosen={entry} onChoose={setChosen} />
      <PairList {...list} key={entry.id} pageKey={entry.id} pairs={entry.symbols} />
    </View>
  );
};
