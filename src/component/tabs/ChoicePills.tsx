/*
 * Shows the choices as pills in a row that scrolls sideways. It keeps no selection itself: a tap
 * reports the key to `onChoose`, and the pill is highlighted once the parent passes that key back
 * as `chosen`.
 */
import { ScrollView, type StyleProp, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { NewTabBarItem } from './NewTabBarItem';
import { useScrollToTab } from './useScrollToTab';

interface Props<Key extends string> {
  choices: readonly { key: Key; title: string }[];
  /**
   * If this is missing or matches no choice, no pill is highlighted.
   */
  chosen?: Key;
  /**
   * Also called if the user taps the pill that is already chosen.
   */
  onChoose: (key: Key) => void;
  style?: StyleProp<ViewStyle>;
}

/** A row of options, one of which is selected. It scrolls if they don't all fit. */
export const ChoicePills = <Key extends string>({ choices, chosen, onChoose, style }: Props<Key>) => {
  const ownStyle = useStyle(styles);
  const { scrollerProps, onTabLayout } = useScrollToTab(chosen);
  return (
    <View style={style}>
      <ScrollView
        {...scrollerProps}
        horizontal
        role="tablist"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={ownStyle.pills}
      >
        {choices.map(({ key, title }) => (
          <NewTabBarItem
            key={key}
            tabKey={key}
            title={title}
            selected={key === chosen}
            onLayout={onTabLayout(key)}
            onSelect={() => onChoose(key)}
          />
        ))}
      </ScrollView>
    </View>
  );
};

const styles = createStyles(() => ({
  pills: { gap: 8, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 8 },
}));
