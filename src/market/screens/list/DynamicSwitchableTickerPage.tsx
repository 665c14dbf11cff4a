import type { ReactElement, ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { NewTabBarItem } from '@/component/tabs/NewTabBarItem';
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
export const DynamicSwitchableTickerPage = ({ entries, chosen, onChoose, children, ...list }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      <View>
        <ScrollView
          horizontal
          role="tablist"
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={style.pills}
        >
          {entries.map(({ id, title }) => (
            <NewTabBarItem
              key={id}
              tabKey={id}
              title={title ? st(title) : id}
              selected={id === chosen.id}
              onSelect={onChoose}
            />
          ))}
        </ScrollView>
      </View>
      {children ?? (
        <DynamicTickerPageView {...list} key={chosen.id} menuId={chosen.id} symbols={chosen.symbols} />
      )}
    </View>
  );
};

const styles = createStyles(() => ({
  page: { flex: 1 },
  pills: { gap: 8, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 4 },
}));
