import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { MenuButton } from '@/component/choice/MenuButton';

export interface FilterItem {
  title: string;
  /** Unique in its bar. */
  key: string;
  onSelect?: () => void;
}

interface Props {
  filterItems: readonly FilterItem[];
  /** Stands at the end of the bar. */
  extraView?: ReactNode;
}

/** The filters of a list of orders, each as a button that opens its choices. They scroll where there is no room for all. */
export const FilterBarView = ({ filterItems, extraView }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.bar}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={style.items}>
        {filterItems.map(({ key, title, onSelect }) => (
          <MenuButton key={key} text={title} onPress={() => onSelect?.()} />
        ))}
      </ScrollView>
      {extraView}
    </View>
  );
};

const styles = createStyles(() => ({
  bar: { minHeight: 37, flexDirection: 'row', alignItems: 'center', gap: 8, marginHorizontal: 16 },
  items: { alignItems: 'center', gap: 8 },
}));
