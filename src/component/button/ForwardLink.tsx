import { type StyleProp, Text, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardArrow } from '@/component/icon/arrows';
import { TouchableOpacity } from './TouchableOpacity';

interface Props {
  text: string;
  /** Less important than what stands beside it. */
  isQuiet?: boolean;
  role?: 'button' | 'link';
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A way on from within a page: a few words, and an arrow right behind them. */
export const ForwardLink = ({ text, isQuiet = false, role, onPress, style }: Props) => {
  const own = useStyle(styles);
  const look = isQuiet ? own.quiet : own.text;
  return (
    <TouchableOpacity role={role} onPress={onPress} style={[own.link, style]}>
      <Text style={look}>{text}</Text>
      <ForwardArrow size={16} color={look.color} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  // Beside a title it leaves room for both, however large their letters.
  link: { flexShrink: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  quiet: { flexShrink: 1, ...font.body, color: t.secondary },
}));
