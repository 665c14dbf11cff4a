import type { ReactElement, ReactNode } from 'react';
import { View } from 'react-native';
import { MenuPills } from '@/market/screens/picker/dynamic/MenuPills';
import type { MenuEntry } from '@/market/screens/picker/dynamic/menuTabs';
import { DynamicTickerPageView, type TickerListProps } from './DynamicTickerPageView';

interface Props extends TickerListProps {
  entries: readonly MenuEntry[];
  /** The entry whose pairs are shown. */
  chosen: MenuEntry;
  onChoose: (id: string) => void;
  /** Shown above the pairs. */
  above?: ReactElement;
  /** Replaces the list of pairs. */
  children?: ReactNode;
}

/** List of pairs with tabs for the entries of a market. */
export const DynamicSwitchableTickerPage = ({ entries, chosen, onChoose, children, ...list }: Props) => (
  <View style={{ flex: 1 }}>
    <MenuPills {...{ entries, chosen, onChoose }} />
    {children ?? (
      <DynamicTickerPageView {...list} key={chosen.id} menuId={chosen.id} symbols={chosen.symbols} />
    )}
  </View>
);
