/*
 * Shows text tabs in a row that scrolls sideways, and leaves the choice to the parent: a tap calls
 * `onShow`, and the highlight follows `shown`. The same key goes to `useScrollToTab`, along with
 * the layout of each tab.
 */
import { ScrollView, type StyleProp, Text, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useScrollToTab } from './useScrollToTab';

interface Props<Key extends string> {
  tabs: readonly { key: Key; title: string }[];
  /**
   * If this is undefined, no tab is highlighted.
   */
  shown: Key | undefined;
  onShow: (key: Key) => void;
  /**
   * Applied after the bar's own style, so it can override the flex values there.
   */
  style?: StyleProp<ViewStyle>;
}

/** Tabs for pages or for the sections of a page. They scroll if they don't all fit. */
export const PageTabs = <Key extends string>({ tabs, shown, onShow, ...otherProps }: Props<Key>) => {
  const style = useStyle(styles);
  const { scrollerProps, onTabLayout } = useScrollToTab(shown);
  return (
    <ScrollView
      {...scrollerProps}
      horizontal
      role="tablist"
      showsHorizontalScrollIndicator={false}
      style={[style.bar, otherProps.style]}
      contentContainerStyle={style.row}
    >
      {tabs.map(({ key, title }) => (
        <TouchableOpacity
          key={key}
          role="tab"
          aria-selected={key === shown}
          onLayout={onTabLayout(key)}
          onPress={() => onShow(key)}
          style={style.tab}
        >
          <Text style={[style.title, key === shown && style.shown]}>{title}</Text>
        </TouchableOpacity>
      ))}
    </ScrollView>
  );
};

/**
 * `shown` contains only the colour. It comes after `title` in the text's style, and so replaces
 * the colour but keeps the font.
 */
const styles = createStyles((t) => ({
  // Without this, a long page below would squash the tabs.
  bar: { flexGrow: 0, flexShrink: 0 },
  row: { paddingHorizontal: 8 },
  tab: { minHeight: 48, paddingHorizontal: 8, justifyContent: 'center' },
  title: { ...font.large, fontWeight: '600', color: t.secondary },
  shown: { color: t.accent },
}));
