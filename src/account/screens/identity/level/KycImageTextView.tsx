/*
 * Lays out a small icon and a text in one row, both in the accent color of the theme. Callers can
 * adjust the row, the icon box and the text separately.
 */
import type { LucideIcon } from 'lucide-react-native';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

interface Props {
  title: string;
  image: LucideIcon;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  iconStyle?: StyleProp<ViewStyle>;
}

/** One thing that an identity level asks for or gives. */
export const KycImageTextView = ({ title, image: Image, style, textStyle, iconStyle }: Props) => {
  const own = useStyle(styles);
  const { accent: ink } = useTheme();
  // The caller's styles come last in each array and therefore win over the defaults. The icon
  // itself stays at 16, even if `iconStyle` enlarges its box.
  return (
    <View style={[own.row, style]}>
      <View style={[own.icon, iconStyle]}>
        <Image size={16} color={ink} />
      </View>
      <Text style={[own.title, textStyle]}>{title}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  icon: { width: 16, height: 16 },
  title: { flexShrink: 1, fontSize: 12, lineHeight: 18, color: t.accent },
}));
