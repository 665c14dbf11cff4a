/*
 * Draws a one-line row with a title, an optional value at its end and an arrow. The layout depends
 * on whether there is a value and on the system's font scale, which decides whether title or value
 * gives way when space is short.
 */
import { type StyleProp, Text, useWindowDimensions, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  text: string;
  /** The current value. */
  value?: string;
  /** Use "button" for sheets and "link" for pages. */
  role?: 'button' | 'link';
  /**
   * Blocks presses and dims the value and the arrow. The title keeps its colour.
   */
  disabled?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A row that opens a related page or sheet. */
export const LinkRow = ({ text, value, role = 'link', disabled = false, onPress, style }: Props) => {
  const defaultStyle = useStyle(styles);
  const { secondary, secondarySub } = useTheme();
  // With large fonts, wraps the title instead of the value, as a broken amount can be misread.
  const isLarge = useWindowDimensions().fontScale > 1.2;
  // Without a value, the title takes the free width and so pushes the arrow to the end. With one,
  // the value does this.
  return (
    <TouchableOpacity role={role} disabled={disabled} onPress={onPress} style={[defaultStyle.row, style]}>
      <Text
        style={
          value === undefined ? defaultStyle.text : [defaultStyle.title, isLarge && defaultStyle.shrinkable]
        }
      >
        {text}
      </Text>
      {value !== undefined && (
        <Text
          style={[defaultStyle.value, isLarge && defaultStyle.unbroken, disabled && defaultStyle.disabled]}
        >
          {value}
        </Text>
      )}
      <ForwardArrow size={16} color={disabled ? secondarySub : secondary} />
    </TouchableOpacity>
  );
};

/**
 * Normally the title keeps its width, up to 60% of the row, and the value wraps in the rest. Above
 * a font scale of 1.2, `shrinkable` and `unbroken` swap these roles. They must come after the
 * styles they override.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flex: 1, ...font.body, color: t.accent },
  title: { flexShrink: 0, maxWidth: '60%', ...font.body, color: t.secondary },
  value: {
    flex: 1,
    textAlign: 'right',
    ...font.body,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  shrinkable: { flexShrink: 1 },
  unbroken: { flexShrink: 0, flexBasis: 'auto', maxWidth: '60%' },
  disabled: { color: t.secondarySub },
}));
