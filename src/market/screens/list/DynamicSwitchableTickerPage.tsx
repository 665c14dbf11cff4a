import type { ReactElement, ReactNode } from 'react';
import { View } from 'react-native';
import { MenuPills } from '@/market/screens/picker/dynamic/MenuPills';
import type { MenuEntry } from '@/market/screens/picker/dynamic/menuTabs';
import { DynamicTickerPageView, type TickerListProps } from './DynamicTickerPageView';

interface Props extends TickerListProps {
  entries: readonly MenuEntry[];
  /** The entry whose pairs are listed. */
  chosen: MenuEntry;
  onChoose: (id: string) => void;
  /** Above the pairs of the chosen entry. */
  above?: ReactElement;
  /** In the place of these pairs. */
  children?: ReactNode;
}

/** The entries of a market side by side, over the pairs of the chosen one. */
export const DynamicSwitchableTickerPage = ({ entries, chosen, onChoose, children, ...list }: Props) => (
  <View style={{ flex: 1 }}>
    <MenuPills {...{ entries, chosen, onChoose }} />
    {children ?? (
      <DynamicTickerPageView {...list} key={chosen.id} menuId={chosen.id} symbols={chosen.symbols} />
    )}
  </View>
);
