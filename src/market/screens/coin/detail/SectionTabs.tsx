/*
 * Draws a horizontally scrolling row of tabs. It keeps no state of its own: a tap hands the tab's
 * key to `onSelect`, and the highlight moves once the parent renders again with that key as
 * `selected`.
 */
import { ScrollView, Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props<Key extends string> {
  tabs: { key: Key; title: string }[];
  selected: Key;
  onSelect: (key: Key) => void;
}

/** The names of a section's views, of which one is shown. */
export const SectionTabs = <Key extends string>({ tabs, selected, onSelect }: Props<Key>) => {
  const style = useStyle(styles);
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      role="tablist"
      style={style.place}
      contentContainerStyle={style.row}
    >
      {tabs.map(({ key, title }) => (
        <TouchableOpacity
          key={key}
          role="tab"
          aria-selected={key === selected}
          onPress={() => onSelect(key)}
          style={style.tab}
        >
          <Text style={[style.title, key === selected && style.selected]}>{title}</Text>
        </TouchableOpacity>
      ))}
    </ScrollView>
  );
};

/**
 * The margin of -16 widens the scroll view on both sides, and the padding of 16 moves the first
 * title back to where it would start without either. Scrolled titles thus run through the margin
 * instead of being cut off before it.
 */
const styles = createStyles((t) => ({
  place: { flexGrow: 0, marginHorizontal: -16 },
  row: { minHeight: 48, columnGap: 24, paddingHorizontal: 16 },
  tab: { minHeight: 48, justifyContent: 'center' },
  title: { ...font.large, color: t.secondary },
  selected: { fontWeight: '600', color: t.accent },
}));
