/*
 * Draws a text with a small down arrow as one touch target. It holds no state and knows nothing of
 * the menu: the caller opens it in onPress and passes the text to show.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  text: string;
  onPress: () => void;
  /**
   * Merged after the built-in button style, so the caller's values win.
   */
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  /**
   * Applies to the view around the arrow, not to the icon, whose size and colour are fixed.
   */
  triangleStyle?: StyleProp<ViewStyle>;
}

/** A small button that opens a menu. */
export const MenuButton = ({ text, onPress, style, textStyle, triangleStyle }: Props) => {
  const ownStyle = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity hitSlop={10} onPress={onPress} style={[ownStyle.button, style]}>
      <Text style={[ownStyle.text, textStyle]}>{text}</Text>
      <View style={triangleStyle}>
        <ChevronDown size={12} color={secondary} />
      </View>
    </TouchableOpacity>
  );
};

/**
 * The hitSlop of 10 on each side makes the touch area at least 28 + 20 = 48 high.
 */
const styles = createStyles((t) => ({
  button: {
    minHeight: 28,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 10,
    borderRadius: corner.tag,
    backgroundColor: t.fill,
  },
  text: { fontSize: 12, color: t.accent },
}));
