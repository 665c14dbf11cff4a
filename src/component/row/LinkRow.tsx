import { type StyleProp, Text, useWindowDimensions, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  text: string;
  /** How it stands now. */
  value?: string;
  /** A sheet is opened by a button, a page by a link. */
  role?: 'button' | 'link';
  disabled?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Leads on from a page or a sheet to what belongs to it: records, say, or a choice. */
export const LinkRow = ({ text, value, role = 'link', disabled = false, onPress, style }: Props) => {
  const own = useStyle(styles);
  const { secondary, secondarySub } = useTheme();
  // In large letters the title gives way: a broken amount reads as another one.
  const isLarge = useWindowDimensions().fontScale > 1.2;
  return (
    <TouchableOpacity role={role} disabled={disabled} onPress={onPress} style={[own.row, style]}>
      <Text style={value === undefined ? own.text : [own.title, isLarge && own.yielding]}>{text}</Text>
      {value !== undefined && (
        <Text style={[own.value, isLarge && own.whole, disabled && own.disabled]}>{value}</Text>
      )}
      <ForwardArrow size={16} color={disabled ? secondarySub : secondary} />
    </TouchableOpacity>
  );
};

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
  yielding: { flexShrink: 1 },
  whole: { flexShrink: 0, flexBasis: 'auto', maxWidth: '60%' },
  disabled: { color: t.secondarySub },
}));
