import type { ReactNode } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { MenuButton } from '@/component/choice/MenuButton';

export interface FilterItem {
  title: string;
  /** Unique within the bar. */
  key: string;
  /** Opens the selection of the filter's value. */
  onSelect?: () => void;
}

interface Props {
  filterItems: readonly FilterItem[];
  /** Shown at the end of the bar. */
  extraView?: ReactNode;
}

/** Filter buttons of an order list. They wrap if they don't fit on one line. */
export const FilterBarView = ({ filterItems, extraView }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.bar}>
      <View style={style.items}>
        {filterItems.map(({ key, title, onSelect }) => (
          <MenuButton key={key} text={title} onPress={() => onSelect?.()} />
        ))}
      </View>
      {extraView}
    </View>
  );
};

const styles = createStyles(() => ({
  bar: { minHeight: 37, flexDirection: 'row', alignItems: 'center', gap: 8, marginHorizontal: 16 },
  items: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
}));
