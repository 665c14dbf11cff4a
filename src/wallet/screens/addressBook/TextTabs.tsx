/*
 * Draws a row of equally wide text tabs. The selection belongs to the caller: a press only reports
 * the key of the tab, and the line moves once that key comes back as `value`.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props<Tab extends string> {
  /**
   * Text of each tab by its key. Tabs appear in the order of the keys, but JavaScript puts keys
   * such as "1" before the others.
   */
  tabs: Record<Tab, string>;
  value: Tab;
  /**
   * Also called when the selected tab is pressed again.
   */
  onChange: (tab: Tab) => void;
}

/** Text tabs with a line below the selected one. */
export const TextTabs = <Tab extends string>({ tabs, value, onChange }: Props<Tab>) => {
  const style = useStyle(styles);
  return (
    <View role="tablist" style={style.bar}>
      {(Object.entries(tabs) as [Tab, string][]).map(([tab, name]) => (
        <TouchableOpacity
          key={tab}
          role="tab"
          aria-selected={tab === value}
          onPress={() => onChange(tab)}
          style={style.tab}
        >
          <Text style={[style.name, tab === value && style.selectedName]}>{name}</Text>
          <View style={[style.line, tab === value && style.visibleLine]} />
        </TouchableOpacity>
      ))}
    </View>
  );
};

/**
 * The line takes up its height in every tab and only gets a color in the selected one, so the
 * texts don't move when the selection changes.
 */
const styles = createStyles((t) => ({
  bar: { minHeight: 50, flexDirection: 'row' },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 6, paddingHorizontal: 8 },
  name: { ...font.body, color: t.secondary, textAlign: 'center' },
  selectedName: { fontWeight: '600', color: t.accent },
  line: { width: 20, height: 3, borderRadius: 2 },
  visibleLine: { backgroundColor: t.accent },
}));
