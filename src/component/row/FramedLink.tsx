/*
 * Draws a bordered row that can be pressed as a whole, with an optional icon, a title, an optional
 * second line and an arrow. It keeps no state: the caller supplies the contents and decides in
 * `onPress` what happens.
 */
import type { LucideIcon } from 'lucide-react-native';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  icon?: LucideIcon;
  title: string;
  /**
   * Left out only if undefined: an empty string still takes up a line.
   */
  text?: string;
  onPress: () => void;
  /**
   * Comes after the default style, so it can replace the border or padding.
   */
  style?: StyleProp<ViewStyle>;
}

/** A link in its own frame. */
export const FramedLink = ({ icon: Icon, title, text, onPress, style }: Props) => {
  const defaultStyle = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={[defaultStyle.row, style]}>
      {Icon && <Icon size={24} strokeWidth={1.75} color={accent} />}
      <View style={defaultStyle.texts}>
        <Text style={defaultStyle.title}>{title}</Text>
        {text !== undefined && <Text style={defaultStyle.text}>{text}</Text>}
      </View>
      <ForwardArrow size={20} color={secondarySub} />
    </TouchableOpacity>
  );
};

/**
 * `texts` takes the free width, which keeps the arrow at the end and makes long titles wrap. The
 * row then grows beyond its minimum height.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
  },
  texts: { flex: 1 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
