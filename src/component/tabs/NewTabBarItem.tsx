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

/** A pill-shaped tab. */
export const NewTabBarItem = ({ tabKey, title, onSelect, selected, style, onLayout, ...text }: ItemProps) => {
  const ownStyle = useStyle(styles);
  return (
    <TouchableOpacity
      role="tab"
      aria-selected={selected}
      activeOpacity={1}
      // In `ChoicePills`, taps count from 12 px above to 4 px below the tab: its scroll view clips the rest.
      hitSlop={{ top: 12, bottom: 9 }}
      onLayout={onLayout}
      onPress={() => onSelect?.(tabKey)}
      style={[ownStyle.pill, selected && ownStyle.selected, style]}
    >
      <Text
        maxFontSizeMultiplier={1.2}
        {...text}
        style={[ownStyle.title, selected && ownStyle.selectedTitle]}
      >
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
  // In the dark theme, white text on a white background would be unreadable.
  selectedTitle: { color: t.isDark ? '#121317' : t.whiteFont },
}));
