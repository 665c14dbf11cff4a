/*
 * Renders a text and an arrow as one pressable, in an accent or a quieter look. The chosen text
 * style also supplies the arrow's colour, so a new colour in the styles below reaches both.
 */
import { type StyleProp, Text, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardArrow } from '@/component/icon/arrows';
import { TouchableOpacity } from './TouchableOpacity';

interface Props {
  text: string;
  /** Less prominent. */
  isSubtle?: boolean;
  /**
   * If left out, `TouchableOpacity` falls back to 'button'. With 'link', it also adds `pressKeys`.
   */
  role?: 'button' | 'link';
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A text link with an arrow. */
export const ForwardLink = ({ text, isSubtle = false, role, onPress, style }: Props) => {
  const defaultStyle = useStyle(styles);
  const textStyle = isSubtle ? defaultStyle.subtleText : defaultStyle.text;
  return (
    <TouchableOpacity role={role} onPress={onPress} style={[defaultStyle.link, style]}>
      <Text style={textStyle}>{text}</Text>
      <ForwardArrow size={16} color={textStyle.color} />
    </TouchableOpacity>
  );
};

/**
 * The link and its text can both shrink, so a long text wraps instead of pushing the arrow out of
 * the row.
 */
const styles = createStyles((t) => ({
  // Leaves space for a title next to it, also with large fonts.
  link: { flexShrink: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  subtleText: { flexShrink: 1, ...font.body, color: t.secondary },
}));
