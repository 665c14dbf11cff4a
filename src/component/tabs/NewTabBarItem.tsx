import { type StyleProp, Text, type TextProps, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Constants } from '@/platform/build/constants';

interface ItemProps extends Omit<TextProps, 'style'> {
  tabKey: string;
  title: string;
  onSelect?: (key: string) => void;
  selected: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A tab in the shape of a pill. */
export const NewTabBarItem = ({ tabKey, title, onSelect, selected, style, onLayout, ...text }: ItemProps) => {
  const own = useStyle(styles);
  return (
    <TouchableOpacity
      role="tab"
      aria-selected={selected}
      activeOpacity={1}
      // What scrolls cuts off the room below.
      hitSlop={{ top: 12, bottom: 9 }}
      onLayout={onLayout}
      onPress={() => onSelect?.(tabKey)}
      style={[own.pill, selected && own.selected, style]}
    >
      <Text maxFontSizeMultiplier={1.2} {...text} style={[own.title, selected && own.selectedTitle]}>
        {title}
      </Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  pill: {
    height: 28,
    justifyContent: 'center',
    paddingHorizontal: 10,
    borderRadius: 14,
    borderWidth: 0.5,
    borderColor: t.frame,
  },
  selected: { borderColor: t.accent, backgroundColor: t.accent },
  title: { ...font.label, fontWeight: Constants.bold_600, color: t.secondary },
  // White on white ink can't be read in the dark theme.
  selectedTitle: { color: t.isDark ? '#121317' : t.whiteFont },
}));
